#pragma once

#include "drafting/Standoff.h"

namespace host {

// Takes drawings from one plane to another, whoever changes it: the user turns, inverts or lays their view elsewhere or
// sends them to another one, or the view goes with its support. What they hold on stays, and they keep their places
// relative to that.
class Passage {
public:
  // Before the change.
  explicit Passage(const Features& drawings);

  // After it. In a parallel plane they stay where they are in space, and also from behind a row is read in its order;
  // in any other, they are as far from what they hold on as before, to the side on which that is free there.
  void Arrive();
  // After it, when the view has gone with its support: what has gone along is where it was in the view.
  void ArriveWithSupport();

private:
  struct Hold {
    explicit Hold(const Feature& drawing);

    QORMathPoint2D point;
    double depth = 0;
    QORMathVector2D outward;           // off its geometry
    std::optional<Standoff> standoff;  // to that; none on another drawing
  };
  struct Passenger {
    Feature* drawing;
    QORMathPlane plane;
    Hold hold;  // by the link that says where it belongs, else where its arrow ends
    bool isReadWithMaster;
  };

  void Land(const Passenger& each, bool withSupport);
  static QORMathPoint2D PointNow(const Passenger& each, const QORMathPlane& plane);
  // For what doesn't stay where it is in space: it stands as far from what it holds on as before.
  static void StandOff(Feature& drawing, const QORMathPoint2D& point, const Hold& former);
  static void KeepToHold(const Passenger& each, const QORMathPlane& plane, bool withSupport);

  std::vector<Passenger> passengers_;  // masters before those that stand on them
};

// The same plane with the other normal and the same up.
QORMathPlane SeenFromBehind(const QORMathPlane& plane);
// The user lays the view elsewhere, with its drawings and its sketch. If it looks another way then, dimensions that the
// program has placed stand as if they were made there.
void LayView(Feature& draftingView, const QORMathPlane& plane);

}  // namespace host
