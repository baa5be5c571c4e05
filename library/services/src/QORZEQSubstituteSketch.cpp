/*
 * Draws simple points, lines and circles into the sketch of a view, in place of elements as they
 * appear in its plane. The drawing methods choose a shape from the element's class, its geometry
 * and whether its axis is seen end on. They pass it through the helpers for lines, round shapes
 * and traces to the three functions that edit the sketch of `view_`. Space is brought into sketch
 * coordinates with `plane_`, so both members must belong to the same view. Null means that nothing
 * was drawn.
 */
#include "QORZEQSubstituteSketch.h"

#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionUIServices.h"
#include "geometry/Sketch.h"
#include "ttrs/Respecification.h"

namespace {

using Supports = QORZEQDimensionSupports;

constexpr double MarkSize = 1;
// Compared with the sine of an angle, so it allows about 0.06 degrees.
constexpr double EndOnWithin = 0.001;

std::optional<QORMathLine> TraceOf(const QORMathGeometry& geometry, const QORMathPlane& in) {
  // A plane parallel to the view's has no single line in common with it and so gives no trace.
  QORMathPlane plane;
  QORMathLine trace;
  return SUCCEEDED(geometry.FillPlane(plane)) && plane.Intersect(in, trace) == 1 ? std::optional(trace) : std::nullopt;
}

// 0 for what has no size.
double RespecifiedRadiusOf(QORITTRS* ttrs) {
  double size = 0;
  // The size is a diameter: 10 gives a radius of 5. It stays 0 if it can't be read.
  QORITTRSCanonicityRespec_var(ttrs)->GetValue(QORITTRSCanonicityRespec::Size, &size);
  return IsFeatureOfSize(ttrs) && size > QORFunctionEpsg() ? size / 2 : 0;
}

bool IsInserted(QORBaseUnknown* element) {
  constexpr const char* LateTypes[] = {"InsPoint",    "InsLine", "InsCircle", "InsSphere",
                                       "InsCylinder", "InsCone", "InsPlane"};
  return element && std::ranges::any_of(LateTypes, [&](const char* type) { return element->IsAKindOf(type); });
}

}  // namespace

QORBaseUnknown_var QORZEQSubstituteSketch::DrawMark(QORIRGE* rge, const QORMathPoint2D& point, int mode) const {
  // The circle is tested first, so it wins when both flags are set.
  if (mode & QORZEQDimensionUIServices::SubstituteCircle) return CreateArcOfCircleInSketch(point, MarkSize);
  const std::optional<QORMathGeometry> geometry = Supports::GeometryOf(rge);
  if (mode & QORZEQDimensionUIServices::AxisLike) {
    QORMathLine axis;
    // The sine is near 0 for an axis along the normal and for one against it, so both count as end
    // on. An axis that can't be determined is drawn as a short line.
    const bool endOn = geometry && SUCCEEDED(geometry->FillLine(axis)) &&
                       std::sin(axis.GetDirection().GetAngleTo(plane_.GetNormal())) < EndOnWithin;
    return endOn ? CreateArcOfCircleInSketch(point, MarkSize)
                 : CreateLineInSketch(point, point + QORMathVector2D(MarkSize, 0));
  }
  const auto trace = geometry ? TraceOf(*geometry, plane_) : std::nullopt;
  return trace ? DrawAcross(point, plane_.To2D(trace->GetDirection())) : CreatePointInSketch(point);
}

QORBaseUnknown_var QORZEQSubstituteSketch::DrawRespecified(QORITTRS* ttrs) const {
  const std::optional<QORMathGeometry> geometry = Supports::GeometryOf(ttrs);
  const QORMmrTTRSClass code = ClassOf(ttrs);
  // Relies on the order of the class codes: whatever comes after the planar class is not drawn.
  if (!geometry || code > QORClassPlanar) return nullptr;
  if (code == QORClassPlanar) return DrawTrace(*geometry);

  const double radius = RespecifiedRadiusOf(ttrs);
  QORMathLine axis;
  // Without an axis, as for a sphere, or looking along it, the element appears round. DrawRound
  // makes a point of it when the radius is 0.
  if (FAILED(geometry->FillLine(axis)) || IsSeenEndOn(axis.GetDirection()))
    return DrawRound(Supports::OriginOf(*geometry), radius);
  // The product is upright to the axis and lies in the view plane. It would vanish for an axis
  // along the normal, which is why that case has to be dealt with before. A radius of 5 gives a
  // line of length 10 across the axis.
  const QORMathVector across = (axis.GetDirection() ^ plane_.GetNormal()).Normalized();
  return radius > 0 ? DrawAcross(plane_.To2D(axis.GetOrigin()), plane_.To2D(across * radius)) : nullptr;
}

QORBaseUnknown_var QORZEQSubstituteSketch::DrawInserted(QORITTRS* ttrs) const {
  const QORBaseUnknown_var element = Ask(Supports::GetRGEOfTTRSSupport(ttrs), &QORIRGE::GetGeometricElement);
  const std::optional<QORMathGeometry> geometry = Supports::GeometryOf(ttrs);
  if (!geometry || !IsInserted(element)) return nullptr;
  if (ClassOf(ttrs) == QORClassPlanar) return DrawTrace(*geometry);

  const QORSphere_var sphere = element;
  const QORCircle_var circle = element;
  const QORCylinder_var cylinder = element;
  // A circle supplies its own centre; for the others the origin of the geometry serves.
  const QORMathPoint centre = circle ? circle->GetCenter() : Supports::OriginOf(*geometry);
  QORMathLine axis;
  if (FAILED(geometry->FillLine(axis))) return DrawRound(centre, sphere ? sphere->GetRadius() : 0);
  // Seen from the side, the line runs along the axis, unlike in DrawRespecified, where it crosses
  // it.
  if (!IsSeenEndOn(axis.GetDirection())) return DrawAcross(plane_.To2D(centre), plane_.To2D(axis.GetDirection()));
  // Looking along the axis, only circles and cylinders have a radius to show; a line or a cone
  // gives null.
  return circle     ? DrawRound(centre, circle->GetRadius())
         : cylinder ? DrawRound(centre, cylinder->GetRadius())
                    : nullptr;
}

QORBaseUnknown_var QORZEQSubstituteSketch::DrawAcross(const QORMathPoint2D& middle, const QORMathVector2D& half) const {
  // The vector covers half the line: middle (2, 0) and half (1, 0) give a line from (3, 0) to (1,
  // 0).
  return CreateLineInSketch(middle + half, middle - half);
}

QORBaseUnknown_var QORZEQSubstituteSketch::DrawRound(const QORMathPoint& centre, double radius) const {
  return radius > 0 ? CreateArcOfCircleInSketch(plane_.To2D(centre), radius) : CreatePointInSketch(plane_.To2D(centre));
}

QORBaseUnknown_var QORZEQSubstituteSketch::DrawTrace(const QORMathGeometry& plane) const {
  const std::optional<QORMathLine> trace = TraceOf(plane, plane_);
  if (!trace) return nullptr;
  // DrawAcross starts at the middle plus the vector, so the negated direction makes the line run
  // the way the trace does. Its middle is the point of the trace nearest to the plane's origin.
  return DrawAcross(plane_.To2D(trace->Project(Supports::OriginOf(plane))), plane_.To2D(-trace->GetDirection()));
}

QORBaseUnknown_var QORZEQSubstituteSketch::CreatePointInSketch(const QORMathPoint2D& point) const {
  QORI2DPoint_var drawn;
  if (const QORSketchEdition sketch{Ask(view_, &QORIView::GetSketch)}) sketch->CreatePoint(point, drawn.Out());
  return drawn;
}

QORBaseUnknown_var QORZEQSubstituteSketch::CreateLineInSketch(const QORMathPoint2D& from,
                                                              const QORMathPoint2D& to) const {
  QORI2DCurve_var drawn;
  if (const QORSketchEdition sketch{Ask(view_, &QORIView::GetSketch)}) sketch->CreateLine(from, to, drawn.Out());
  return drawn;
}

QORBaseUnknown_var QORZEQSubstituteSketch::CreateArcOfCircleInSketch(const QORMathPoint2D& centre, double radius,
                                                                     bool arc) const {
  QORI2DCurve_var drawn;
  if (const QORSketchEdition sketch{Ask(view_, &QORIView::GetSketch)})
    sketch->CreateArc(centre, radius, 0, arc ? 1 : 2 * QORPI, drawn.Out());
  return drawn;
}
