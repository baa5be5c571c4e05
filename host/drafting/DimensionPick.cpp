/*
 * Tells which part of a dimension a pick has hit, and where on its line. The tests run from the
 * value to the ends and then to the line itself, and the first that holds decides.
 */
#include "drafting/Dimension.h"
#include "drafting/DraftingStore.h"
#include "drafting/Styles.h"
#include "geometry/ProductStore.h"
#include "math/Segment.h"
#include "model/Path.h"

using namespace host;

namespace {

// Measures along the two sides that leave corner 0, so a turned box works too. A point on the
// border is inside.
bool IsInside(const DrawingBox& box, const QORMathPoint2D& point) {
  const auto isBetween = [&](const QORMathPoint2D& from, const QORMathPoint2D& to) {
    return (point - from) * (to - from) >= 0 && (point - to) * (from - to) >= 0;
  };
  return isBetween(box[0], box[1]) && isBetween(box[0], box[2]);
}

}  // namespace

// A pick without a hit point, as in the tree, counts as one on the middle of the line.
HRESULT QORDrwAnnotationServices::GetParameterOnSelectDimension(QORPathElement* path, int& part, int& place) {
  const QORIDrwDimDimension_var dimension = path ? path->Find<QORIDrwDimDimension>() : nullptr;
  const QORIDrwDimLine_var line = Ask(dimension, &QORIDrwDimDimension::GetDimensionLine);
  QORMathPoint2D points[3];
  if (!line || FAILED(line->GetPoints(points))) return E_FAIL;
  part = Line;
  place = 1;
  if (!path->GetHitPoint()) return S_OK;

  const Feature& drawing = *DrawingBehind(dimension);
  // The inverse placement takes the hit point back into the drawing's own space before it is
  // projected.
  const QORMathPoint2D hit = PlaneOfDrawing(drawing).To2D(PlacementOf(*path).Inverse() * *path->GetHitPoint());
  // With a text size of 3.5, a hit up to 1.75 from an end counts as that end.
  const double reach = drawing.Get(TextSize) / 2;
  if (IsInside(BoxOfDrawing(drawing), hit))
    part = Value;
  else if (hit.DistanceTo(points[0]) <= reach)
    place = 2;
  else if (hit.DistanceTo(points[2]) <= reach)
    place = 3;
  else if (Segment2D{points[0], points[1]}.DistanceTo(hit) > reach &&
           Segment2D{points[1], points[2]}.DistanceTo(hit) > reach)
    part = ExtensionLine;
  return S_OK;
}
