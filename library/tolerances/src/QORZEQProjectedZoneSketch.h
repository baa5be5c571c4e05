#pragma once

#include <array>
#include <optional>

#include "QORZEQAttributes.h"
#include "annotation/Set.h"
#include "geometry/Sketch.h"

// The picture of a tolerance's projected zone in the sketch of a view, with a dimension for its length and one for its
// position. Under ASME and ANSI the zone is a line, elsewhere a rectangle. All of it is kept by the tolerance.
class QORZEQProjectedZoneSketch {
public:
  explicit QORZEQProjectedZoneSketch(QORIZEQ* tolerance) : tolerance_(tolerance), attributes_(tolerance) {}
  // For annotations that a set has taken over from one of another standard.
  static void Translate(QORIXOVSet* source, QORIXOVSet* target);

  // The zone can be drawn only in a plane along which it runs.
  bool FitsView() const;
  // Brings the picture to the present length and position. It is made anew when a part of it is missing.
  void Draw() const;
  void DeleteZoneGeometry() const;

private:
  // In the order of the length dimension's elements. Side B is the one that is measured; a line has no other.
  enum Side { SideB, SideA, Far, Near };
  // Where the zone lies in a sketch.
  struct Layout {
    QORMathPoint2D start;  // beside the origin, on the prolongation of side B
    // Side B leads from corner 0 to 1, the far line on to 2, side A to 3, and the near line back.
    std::array<QORMathPoint2D, 4> corners;
  };
  using Sides = std::vector<QORI2DCurve_var>;

  bool IsOneLine() const;
  // The sketch has all that belongs to a zone under the standard of its set.
  bool IsWhole() const;
  std::optional<Layout> LayoutIn(QORIView* view) const;
  Sides ReadZoneElements() const;

  void BuildZoneGeometry() const;
  // Side B may be there already.
  static Sides DrawSides(QORISketch* sketch, const Layout& layout, bool oneLine, const QORI2DCurve_var& sideB = {});
  bool TakeStandardOn() const;
  void MoveZoneGeometry(const Sides& sides) const;
  QORIZEQ_var CreateZoneDimension(const char* attribute, const QORListValQORBaseUnknown_var& measured) const;
  void MarkAsZoneLength(QORIZEQ* dimension) const;

  const QORIZEQ_var tolerance_;
  const QORZEQAttributes attributes_;
};
