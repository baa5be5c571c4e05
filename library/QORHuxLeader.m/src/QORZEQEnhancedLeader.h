#pragma once

#include <optional>
#include <vector>

#include "annotation/View.h"

class QORPathElement;

// Brings an annotation into a plane in which a new leader really reaches its end, when the environment asks for that.
class QORZEQEnhancedLeader {
public:
  enum NewView { AsFound, FacingViewer };

  // The catalogue has the question and the warning.
  QORZEQEnhancedLeader(QORBaseUnknown* annotation, const char* catalogue, NewView newView)
      : annotation_(annotation), catalogue_(catalogue), newView_(newView) {}

  // The end in the annotation's plane, which may be another one by then. Nothing when there is no such plane, the user
  // declines, or the annotation can't go there; the caller takes back what has changed.
  std::optional<QORMathPoint2D> Reach(const QORMathPoint& end, const QORPathElement& picked);

private:
  struct Home {
    QORMathPlane plane;
    QORIZEQView_var view;  // parallel to the plane; empty when the set has none
  };

  bool MoveIntoPlaneOf(const QORMathPoint& end, const QORPathElement& picked);
  std::optional<Home> FindEnhancedLeaderPlane(const QORMathPoint& end, const QORPathElement& picked) const;
  std::optional<QORMathPlane> GetPickedPlane(const QORPathElement& picked) const;
  std::optional<QORMathPlane> PlaneThroughEnds(const QORMathPoint& end, QORMathPlane withoutLeaders) const;
  std::vector<QORMathPoint> LeaderEnds() const;
  bool HoldsLeaderEnds(const QORMathPlane& plane) const;
  QORMathPlane OwnPlane() const;
  bool AskEnhancedLeader(const char* key, int style) const;
  bool MoveTo(Home home);

  const QORIZEQDrawable_var annotation_;
  const char* const catalogue_;
  const NewView newView_;
};
