/*
 * Draws the projected zone of a tolerance into the sketch of its view, with one dimension for the
 * zone's length and one for its position. Where the tolerance follows ASME the zone is a single
 * line, elsewhere a rectangle of four sides. Draw either moves what is there, fits the sides to
 * another standard or builds everything anew, and LayoutIn computes the places for all three. The
 * tolerance's attributes hold the two points and the two dimensions; the sides are found only
 * through the elements of the length dimension.
 */
#include "QORZEQProjectedZoneSketch.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQProjTolZoneFrame.h"
#include "QORZEQZoneDimensions.h"
#include "annotation/ToleranceZones.h"
#include "drafting/DimensionLook.h"
#include "drafting/Text.h"
#include "model/Attempt.h"
#include "services/LeaderServices.h"
#include "services/Placement.h"

namespace {

// The position is measured from the first point, level with the origin, to the second, where the
// zone begins.
constexpr const char *StartPoint = "Extremity1", *EndPoint = "Extremity2";
constexpr const char *LengthDimension = "Dimension1", *PositionDimension = "Dimension2";
constexpr int TextAfterValue = 1;

QORIView_var ViewOf(const QORIZEQDrawable_var& annotation) {
  return Ask(annotation, &QORIZEQDrawable::GetDraftingView);
}

}  // namespace

void QORZEQProjectedZoneSketch::Translate(QORIXOVSet* source, QORIXOVSet* target) {
  if (!target || QORZEQStandardOf(source) == QORZEQStandardOf(target)) return;
  // A zone that is whole under the target's standard already has the right number of sides and is
  // passed over.
  for (const QORIZEQ_var annotation : ItemsOf(Ask(target, &QORIXOVSet::GetAnnotationList)))
    if (const QORZEQProjectedZoneSketch zone(annotation); Is<QORIZEQProjectedZone>(annotation) && !zone.IsWhole())
      zone.Draw();
  QORISpecObject_var(target)->Update();
}

void QORZEQProjectedZoneSketch::Draw() const {
  if (!attributes_.GetObject("ProjTolZoneReference")) return;
  // The gentlest way comes first. Moving keeps the geometry, TakeStandardOn keeps the dimensions
  // and one side, and only if that fails is everything deleted and built again.
  if (IsWhole()) {
    MoveZoneGeometry(ReadZoneElements());
  } else if (!TakeStandardOn()) {
    DeleteZoneGeometry();
    BuildZoneGeometry();
  }
}

bool QORZEQProjectedZoneSketch::IsWhole() const {
  // The number of sides is judged by the present standard, so a rectangle stops being whole once
  // its tolerance follows ASME. The length dimension needs no check of its own, since without it
  // no sides are found.
  return std::ssize(ReadZoneElements()) == (IsOneLine() ? 1 : 4) && attributes_.GetObject(PositionDimension) &&
         attributes_.GetObject(StartPoint) && attributes_.GetObject(EndPoint);
}

void QORZEQProjectedZoneSketch::DeleteZoneGeometry() const {
  const auto deletion = QORService<QORIZEQPlacement>();
  if (!deletion) return;
  // The sides go first, because they can be read only while the length dimension exists.
  for (const QORI2DCurve_var& side : ReadZoneElements()) deletion->Delete(side);
  for (const char* attribute : {StartPoint, EndPoint, LengthDimension, PositionDimension})
    deletion->Delete(attributes_.GetObject(attribute));
}

// Where it lies

bool QORZEQProjectedZoneSketch::FitsView() const {
  const QORIZEQProjectedZone_var zone = tolerance_;
  QORMathPlane plane;
  QORMathPoint origin;
  QORMathVector direction;
  // The zone's direction must lie in the view plane, at a right angle to its normal. Seen along
  // the direction, the zone would have no length to draw.
  return zone && SUCCEEDED(QORIZEQDrawable_var(tolerance_)->GetPlane(&plane)) &&
         SUCCEEDED(zone->GetOriginAndDirection(&origin, &direction)) && plane.GetNormal().IsOrthogonal(direction);
}

bool QORZEQProjectedZoneSketch::IsOneLine() const { return QORZEQFollowsAsme(tolerance_); }

std::optional<QORZEQProjectedZoneSketch::Layout> QORZEQProjectedZoneSketch::LayoutIn(QORIView* view) const {
  const QORIZEQProjectedZone_var zone = tolerance_;
  const QORIGenerSpec_var definition = Ask(view, &QORIView::GetGeometry);
  const auto services = QORService<QORIZEQLeaderServices>();
  QORMathPlane plane;
  QORMathPoint origin;
  QORMathVector direction;
  // The width stays 0 for a single line. across then vanishes and the line runs on the axis
  // itself, not half a width beside it.
  double position = 0, length = 0, width = 0;
  if (!zone || !definition || !services || FAILED(definition->GetPlane(&plane)) ||
      FAILED(zone->GetOriginAndDirection(&origin, &direction)) || FAILED(zone->GetPosition(&position)) ||
      FAILED(zone->GetLength(&length)) || (!IsOneLine() && FAILED(services->GetZoneWidth(tolerance_, width))))
    return std::nullopt;

  // With origin (0, 0), direction (1, 0), width 4, position 2 and length 10, across is (0, 4) and
  // start is (0, -2). The corners are (2, -2), (12, -2), (12, 2) and (2, 2): once round the
  // rectangle, an order on which DrawSides and MoveZoneGeometry depend.
  const QORMathVector2D along = plane.To2D(direction).Normalized();
  const QORMathVector2D across = QORMathVector2D(-along.y, along.x) * width;
  const QORMathPoint2D start = plane.To2D(origin) - across * 0.5;
  const QORMathPoint2D near = start + along * position, far = near + along * length;
  return Layout{start, {near, far, far + across, near + across}};
}

QORZEQProjectedZoneSketch::Sides QORZEQProjectedZoneSketch::ReadZoneElements() const {
  const auto elements = ItemsOf(Ask(attributes_.GetObject(LengthDimension), &QORIZEQDimensionElements::GetElements));
  return {elements.begin(), elements.end()};
}

// Drawing it

void QORZEQProjectedZoneSketch::BuildZoneGeometry() const {
  const QORIView_var view = ViewOf(tolerance_);
  const std::optional<Layout> layout = LayoutIn(view);
  const QORISketch_var sketch = layout ? Ask(view, &QORIView::GetSketch) : nullptr;
  const QORSketchEdition edition(sketch);
  if (!edition) return;

  // KeepIf is reached only when both dimensions exist; a return before it leaves the attempt
  // unkept.
  QORAttempt attempt;
  QORI2DPoint_var start, end;
  edition->CreatePoint(layout->start, start.Out());
  edition->CreatePoint(layout->corners[0], end.Out());
  const Sides sides = DrawSides(sketch, *layout, IsOneLine());
  const QORIZEQ_var length = sides.empty() ? nullptr : CreateZoneDimension(LengthDimension, {sides[SideB]});
  const QORIZEQ_var position = length ? CreateZoneDimension(PositionDimension, {start, end}) : nullptr;
  if (!position) return;

  attributes_.SetObject(StartPoint, start);
  attributes_.SetObject(EndPoint, end);
  // The sides enter in the order of DrawSides, side B first, since ReadZoneElements gets them back
  // from here and MoveZoneGeometry goes by their index.
  for (const QORI2DCurve_var& side : sides) QORZEQProjTolZoneFrame::AddElementToDimension(length, side);
  for (const QORI2DPoint_var& point : {start, end}) QORZEQProjTolZoneFrame::AddElementToDimension(position, point);
  MarkAsZoneLength(length);
  attempt.KeepIf(S_OK);
}

// None for a zone without length or width.
QORZEQProjectedZoneSketch::Sides QORZEQProjectedZoneSketch::DrawSides(QORISketch* sketch, const Layout& layout,
                                                                      bool oneLine, const QORI2DCurve_var& sideB) {
  const QORI2DWFFactory_var lines = sketch;
  Sides ring(oneLine ? 1 : 4);
  ring[0] = sideB;
  for (std::size_t each = sideB ? 1 : 0; each < ring.size(); ++each)
    if (FAILED(lines->CreateLine(layout.corners[each], layout.corners[(each + 1) % 4], ring[each].Out()))) return {};

  // Asking for an end makes the point by which the line is moved later.
  if (oneLine)
    return Ask(ring[0], &QORI2DCurve::GetStartPoint) && Ask(ring[0], &QORI2DCurve::GetEndPoint) ? ring : Sides();
  // Each side takes the start point of the next one as its end. Neighbours thus share a point at
  // the corner, and the right angles keep the shape a rectangle.
  for (std::size_t each = 0; each < ring.size(); ++each) {
    const QORI2DCurve_var& next = ring[(each + 1) % ring.size()];
    ring[each]->SetEndPoint(Ask(next, &QORI2DCurve::GetStartPoint));
    QORI2DConstraintFactory_var(sketch)->CreateConstraint(ring[each], next, QORI2DConstraintFactory::RightAngle);
  }
  // From the order round the ring to that of the Side indices: the two sides along the axis, B and
  // A, then the two across it.
  return {ring[0], ring[2], ring[1], ring[3]};
}

// A zone from a set of another standard gets the sides that it has here. Its dimensions stay, and so does what hangs on
// them.
bool QORZEQProjectedZoneSketch::TakeStandardOn() const {
  const QORIZEQ_var length = attributes_.GetObject(LengthDimension);
  const QORISketch_var sketch = Ask(ViewOf(length), &QORIView::GetSketch);
  const std::optional<Layout> layout = LayoutIn(ViewOf(length));
  const auto deletion = QORService<QORIZEQPlacement>();
  Sides sides = ReadZoneElements();
  // Nothing has been changed yet, and false sends Draw to the full rebuild.
  if (sides.empty() || !layout || !deletion || !attributes_.GetObject(PositionDimension)) return false;

  QORAttempt attempt;
  const QORSketchEdition edition(sketch);
  // Leaves side B alone, the one on which the length dimension was created.
  for (; sides.size() > 1; sides.pop_back()) deletion->Delete(sides.back());
  // Side B has to move before the others join it: it lies on the axis as a single line, but half a
  // width beside it in a rectangle.
  MoveZoneGeometry(sides);
  if (!IsOneLine()) {
    // DrawSides gives side B the next side's start point as its end. Its own end point would be
    // left over, so it is fetched before and deleted after.
    const QORI2DPoint_var formerEnd = Ask(sides[SideB], &QORI2DCurve::GetEndPoint);
    sides = DrawSides(sketch, *layout, false, sides[SideB]);
    deletion->Delete(formerEnd);
  }
  if (sides.empty()) return false;
  // Must precede IsWhole, which counts the sides among these elements.
  QORIZEQDimensionElements_var(length)->SetElements(QORCreateQORIZEQList({sides.begin(), sides.end()}));
  MarkAsZoneLength(length);
  return SUCCEEDED(attempt.KeepIf(OkIf(IsWhole())));
}

// The zone has stayed behind when the tolerance went to a view across its axis.
void QORZEQProjectedZoneSketch::MoveZoneGeometry(const Sides& sides) const {
  const QORIView_var view = ViewOf(attributes_.GetObject(LengthDimension));
  const std::optional<Layout> layout = LayoutIn(view);
  const QORSketchEdition edition(Ask(view, &QORIView::GetSketch));
  if (!layout || !edition) return;
  const auto move = [](const QORI2DPoint_var& point, const QORMathPoint2D& place) {
    if (point) point->SetCoordinates(place);
  };
  move(attributes_.GetObject(StartPoint), layout->start);
  move(attributes_.GetObject(EndPoint), layout->corners[0]);
  // Side B goes to corners 0 and 1, side A to corners 2 and 3. The sides across the axis share
  // these points and follow. The loop ends early for a single line and for side B alone, as
  // TakeStandardOn passes it.
  for (const Side side : {SideB, SideA}) {
    if (side >= std::ssize(sides)) break;
    move(Ask(sides[side], &QORI2DCurve::GetStartPoint), layout->corners[2 * side]);
    move(Ask(sides[side], &QORI2DCurve::GetEndPoint), layout->corners[2 * side + 1]);
  }
}

QORIZEQ_var QORZEQProjectedZoneSketch::CreateZoneDimension(const char* attribute,
                                                           const QORListValQORBaseUnknown_var& measured) const {
  QORIZEQ_var dimension;
  if (FAILED(QORZEQDimensionUIServices().CreateDimensionOnSketchElements(
          QORZEQProlongedFeatureOf(QORZEQSupportOf(tolerance_)), &measured, ViewOf(tolerance_), nullptr, nullptr, false,
          QORZEQLinearDimension, QORZEQDistanceSubType, dimension.Out())))
    return nullptr;
  // Stored under its attribute, by which the sides and the zone's completeness are looked up
  // later.
  attributes_.SetObject(attribute, dimension);
  if (double depth = 0; SUCCEEDED(QORIZEQDrawable_var(tolerance_)->GetDepth(&depth)))
    QORIZEQDrawable_var(dimension)->SetDepth(depth);
  return dimension;
}

// The zone's length is a least one under ASME and ANSI, and elsewhere theoretically exact.
void QORZEQProjectedZoneSketch::MarkAsZoneLength(QORIZEQ* dimension) const {
  const QORIDrwDimTexts_var texts = TextsOf(QORIDrwDimDimension_var(dimension));
  texts->SetTextPair({}, {});
  QORIDrwTextProperties_var(dimension)->SetFrameType(IsOneLine() ? QORIDrwTextProperties::NoFrame
                                                                 : QORIDrwTextProperties::ZoneLengthFrame);
  constexpr const char* Least = " MIN";
  QORIDrwDimTexts::Associated associated;
  if (FAILED(texts->GetAssociatedTexts(&associated))) return;
  QORUnicodeString& after = associated[TextAfterValue];
  // Replaces only an empty text or the " MIN" set here. On leaving ASME " MIN" becomes empty,
  // while another text, say " REF", outlasts the change of standard.
  if (after.IsEmpty() || after == Least) after = IsOneLine() ? Least : "";
  texts->SetAssociatedTexts(associated);
}
