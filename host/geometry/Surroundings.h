#pragma once

// What is seen of a face, and what hides the rest.

#include "geometry/Body.h"

namespace host {

// A part that stands near a face in a product.
struct OtherPart {
  bool StandsBefore(const QORMathLine& sight, const Shape* outlined = nullptr) const;

  Body outline;
  QORMathPoint centre;  // of the sphere round it
  double radius;
  QORMathTransformation toPart;  // to the coordinates of its bodies
  const Bodies& bodies;
};

// What may hide places of a face.
struct Surroundings {
  bool AreEmpty() const { return bodies.empty() && !HaveDistant(); }
  bool HaveDistant() const { return !before.empty() || !parts.empty(); }
  bool Hide(const Shape& face, const QORMathPoint& point) const;
  // The point lies on the face and is in sight.
  bool Show(const Shape& face, const QORMathPoint& point) const;
  bool ShowAnyOf(const Shape& face) const;
  // Whether something hides the point that doesn't touch the face.
  bool HideFromAfar(const Shape& face, const QORMathPoint& point) const;
  // Of a wall that is seen end on, the front end is what shows: a keyway that is open there seems to be all that lies
  // behind it, too. What goes all round the wall, such as a chamfer, leaves the next of it in sight.
  QORMathPoint FrontOf(const Shape& face, const QORMathPoint& point) const;

  const Bodies& bodies;  // of its own part, on the face
  Bodies before = {};    // further ahead, where the view looks straight at it; on it, where it looks along it
  std::vector<OtherPart> parts = {};
  QORMathVector sight = {};  // from the face to the viewer
};

// Whether its own part and the others leave any of the face in sight of who looks from that side. Where a free form
// ends isn't known: that counts as seen.
bool IsSeenFrom(const Shape& face, const Bodies& onFace, const Bodies& ofPart, const std::vector<OtherPart>& others,
                const QORMathVector& side);
// Whether only the outline of the face is seen, and the part goes on before that, beyond a gap: as with a flange behind
// an equal one, or a hole behind one that is as large or larger. The outline is read as that of what stands before.
bool IsInLineBehind(const Shape& face, const Bodies& ofPart, const QORMathVector& side);
// Whether an equal hole or shaft of another part stands before the face, on the same axis: the face would pass for
// that.
bool IsBehindTwin(const Shape& face, const std::vector<OtherPart>& others, const QORMathVector& side);
// Up to that slope, what is nearly square to the sight counts as square to it.
inline constexpr double NearlyAcross = 0.1;
// Whether any of it faces who looks from that side, or is seen end on up to that slope. What hides it doesn't count.
bool IsTurnedTowards(const Shape& shape, const QORMathVector& side, double slope = QORFunctionEpsg());

}  // namespace host
