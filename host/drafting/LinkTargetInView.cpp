#include "drafting/LinkTargetInView.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/Drawing.h"
#include "drafting/GuidingLink.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TextPlace.h"
#include "math/Segment.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The point of the shape that is seen along the sight. Of a shape that runs along the sight, the middle is taken.
QORMathPoint MiddleAlong(const Shape& shape, const QORMathLine& sight) {
  const QORMathPoint seen = shape.SeenAlong(sight);
  const auto [first, last] = std::ranges::minmax(
      shape.Boundary() | std::views::transform([&](const QORMathPoint& each) { return sight.GetParameter(each); }));
  const QORMathPoint middle = seen + sight.GetDirection() * ((first + last) / 2 - sight.GetParameter(seen));
  return shape.Holds(middle) ? middle : seen;
}

const Shape& SeenFirst(const std::vector<Shape>& shapes, const QORMathLine& sight) {
  return *std::ranges::min_element(shapes, [&](const Shape& one, const Shape& other) {
    return IsSeenNearer(sight, one.SeenAlong(sight), other.SeenAlong(sight));
  });
}

// A place on the box of a drawing, as shares of its width and height: so it stays there when the text grows.
QORMathPoint2D PointInBox(const DrawingBox& box, const QORMathVector& place) {
  return box[0] + (box[1] - box[0]) * place.x + (box[2] - box[0]) * place.y;
}

QORMathVector PlaceInBox(const DrawingBox& box, const QORMathPoint2D& point) {
  const QORMathVector2D width = box[1] - box[0], height = box[2] - box[0], way = point - box[0];
  return {way * width / (width * width), way * height / (height * height), 0};
}

QORMathVector OnOutlineOf(const DrawingBox& box, const QORMathPoint2D& point) {
  const QORMathPoint2D corners[] = {box[0], box[1], box[3], box[2], box[0]};
  Points2D onSides;
  for (int side = 0; side < 4; ++side) onSides.push_back(Segment2D{corners[side], corners[side + 1]}.Nearest(point));
  return PlaceInBox(box, std::ranges::min(onSides, {}, [&](const auto& each) { return each.DistanceTo(point); }));
}

// The nearest of the box's corners, the middles of its sides and its centre.
QORMathVector MarkedPlaceIn(const DrawingBox& box, const QORMathPoint2D& point) {
  const QORMathVector place = PlaceInBox(box, point);
  const auto nearest = [](double share) { return std::round(std::clamp(share, 0.0, 1.0) * 2) / 2; };
  return {nearest(place.x), nearest(place.y), 0};
}

Features FacesOfTarget(const Feature& link) {
  Feature* ttrs = Feature::Of(link.Get(LinkTarget), TTRSType);
  return ttrs ? RGEsOf(*ttrs) : Features();
}

}  // namespace

LinkTargetInView::LinkTargetInView(const Feature& link)
    : format_(FormatWhenPlaced(DrawingAbove(link))),
      link_(link),
      feature_(link.Get(LinkTarget)),
      drawing_(DrawingBehind(feature_)),
      plane_(PlaneOfDrawing(DrawingAbove(link))) {
  if (drawing_ || !feature_ || !feature_->Is(TTRSType)) return;
  member_ = FaceHeldBy(link);
  shapes_ = member_ ? Referent::Of(*member_).Shapes() : ShapesOf(*feature_);
  if (member_) facesBeside_ = Referent::Of(*member_).FacesBeside();
  if (!shapes_.empty()) axes_ = member_ ? *AxesOf(*member_) : shapes_.front().frame;
}

bool LinkTargetInView::Resolves() const { return drawing_ || !shapes_.empty(); }

std::optional<QORMathPoint2D> LinkTargetInView::CentreSeenAt(const HeldPoint& held) const {
  const Shape* shape = NearestOf(shapes_, held.point);
  const bool isSeen = shape && shape->IsRoundAbout() && shape->Direction().IsParallel(plane_.GetNormal());
  return isSeen ? std::optional(plane_.To2D(shape->Centre())) : std::nullopt;
}

QORMathVector LinkTargetInView::PlaceAt(const QORMathPoint2D& point) const {
  const auto met = StandsOnTarget(link_) ? FootholdInPlane(*feature_, plane_, plane_.To3D(point)) : std::nullopt;
  const QORMathLine sight(plane_.To3D(point), plane_.GetNormal());
  if (!drawing_) return PlaceOf(met ? *met : MiddleAlong(SeenFirst(shapes_, sight), sight));
  if (HoldsOnLine(link_)) return PlaceOnLine(InTarget(point));
  const DrawingBox box = BoxOfDrawing(*drawing_);
  if (IsOfLeader(link_)) return OnOutlineOf(box, InTarget(point));
  const QORMathVector place = MarkedPlaceIn(box, InTarget(point) - BesideLine());
  return HasSteppedAside() ? QORMathVector(place.y, 1 - place.x, 0) : place;
}

HeldPoint LinkTargetInView::At(const QORMathVector& place) const {
  if (drawing_) return {PlaneOfDrawing(*drawing_).To3D(PointOnDrawing(place)), OutwardInBox(place)};
  if (const auto endOn = DrawingKind::Of(DrawingAbove(link_)).endOn)
    if (const auto end = endOn(*feature_)) return {*end};
  const QORMathPoint wanted = PointAt(place);
  const Shape& shape = *NearestOf(shapes_, wanted);
  const QORMathPoint point = OnMaterial(Geometry(), shape.NearestWithin(wanted), plane_);
  const QORMathVector outward =
      shape.Dimension() == 1 ? OutwardAcross(shape, facesBeside_, point, plane_.GetNormal()) : shape.OutwardAt(point);
  return {point, outward};
}

QORMathVector LinkTargetInView::PlaceAsDeepAs(const QORMathPoint& point) const {
  return PlaceOf(QORMathLine(OwnPoint(), plane_.GetNormal()).Project(point));
}

HeldPoint LinkTargetInView::Held() const { return At(link_.Get(PlaceOnTarget)); }

QORMathVector LinkTargetInView::PlaceSeenAnew() const {
  const QORMathPoint own = OwnPoint();
  const QORMathPoint point = link_.Get(PutByClick) ? own : BesideAxis(*NearestOf(shapes_, own), plane_, own);
  return PlaceOf(InSight(Geometry(), WithinFace(Geometry(), point), plane_));
}

QORMathPoint LinkTargetInView::OwnPoint() const { return PointAt(link_.Get(PlaceOnTarget)); }

bool LinkTargetInView::HoldsPoint(const QORMathPoint& point) const {
  return std::ranges::any_of(shapes_, [&](const Shape& shape) { return shape.Holds(point); });
}

QORMathPoint2D LinkTargetInView::PointOf(const HeldPoint& held) const { return plane_.To2D(held.point); }

QORMathVector2D LinkTargetInView::WayOff(const HeldPoint& held) const {
  const Shape* shape = NearestOf(shapes_, held.point);
  return shape && shape->Dimension() == 1 ? WayOffEdge(*shape, facesBeside_, held.point, plane_)
                                          : WaySeenIn(plane_, held.outward);
}

double LinkTargetInView::DepthOf(const HeldPoint& held) const {
  return DrawingAbove(link_).Father()->Get(DraftingPlane).DepthOf(held.point);
}

bool LinkTargetInView::Reaches(const QORMathPlane& plane, const HeldPoint& held) const {
  return ReachesPlane(Geometry(), plane, held.point);
}

Sight LinkTargetInView::SightOfView() const {
  const Feature& own = DrawingAbove(link_);
  // The axes of a straight edge don't tell how the part is turned about the edge.
  const bool tellsTurn = facesBeside_.empty() || shapes_.front().IsRoundAbout();
  if (!drawing_) return {plane_, tellsTurn ? axes_ : facesBeside_.front().frame};
  const bool isInLine = StandsInLine(own);
  if (drawing_->Father() != own.Father() || !(isInLine || IsOneWithMaster(own))) return {};
  const QORMathVector2D line = isInLine ? AlongLineOf(*drawing_) : QORMathVector2D();
  if (isInLine && line.Norm() == 0) return {};
  const QORMathVector2D reading = DirectionOfDrawing(*drawing_);
  const QORMathVector2D along = isInLine ? line : HasSteppedAside() ? reading.Turned(QORPI / 2) : reading;
  const QORMathVector2D first = isInLine ? WayOffLine(link_.Get(PlaceOnTarget)) : along;
  return {plane_, {plane_.GetOrigin(), plane_.To3D(first), plane_.To3D(along.Turned(QORPI / 2))}};
}

std::optional<double> LinkTargetInView::AngleAt(const HeldPoint& held) const {
  const QORMathVector2D direction =
      plane_.To2D(drawing_ ? PlaneOfDrawing(*drawing_).To3D(DirectionOfDrawing(*drawing_)) : held.outward);
  if (direction.Norm() < QORFunctionEpsg()) return std::nullopt;
  return QORMathVector2D(1, 0).GetAngleTo(direction) * QORRadianToDegree;
}

HeldPoint LinkTargetInView::Along(const QORMathPoint2D& point, const QORMathVector2D& direction) const {
  const HeldPoint nearest = At(PlaceAt(point));
  const QORMathVector2D normal = plane_.To2D(nearest.outward).Normalized();
  if (std::abs(direction * normal) < QORGetDefaultTolerance().distance) return nearest;
  return At(PlaceAt(point + direction * ((PointOf(nearest) - point) * normal / (direction * normal))));
}

QORMathPoint2D LinkTargetInView::InTarget(const QORMathPoint2D& point) const {
  return PlaneOfDrawing(*drawing_).To2D(plane_.To3D(point));
}

QORMathVector LinkTargetInView::PlaceOf(const QORMathPoint& point) const {
  const QORMathPoint2D inPlane = axes_.To2D(point);
  return {inPlane.x, inPlane.y, axes_.DepthOf(point)};
}

QORMathPoint LinkTargetInView::PointAt(const QORMathVector& place) const {
  return axes_.AtDepth(place.z).To3D(QORMathPoint2D(place.x, place.y));
}

QORMathPoint2D LinkTargetInView::PointOnDrawing(const QORMathVector& place) const {
  if (HoldsOnLine(link_)) return PointOnLine(place);
  const DrawingBox box = BoxOfDrawing(*drawing_);
  if (HasSteppedAside()) return PointInBox(box, {1 - place.y, place.x, 0});
  return PointInBox(box, place) + (place.x == 0.5 ? BesideLine() : QORMathVector2D());
}

// A drawing below the value of a dimension, with an arrow past the value to the end of the line, would lie on a line
// that runs upright. Beside such a line the drawing has gone round the value by a quarter turn.
bool LinkTargetInView::HasSteppedAside() const { return PointsPastValue(DrawingAbove(link_)) && IsLineUpright(); }

// An upright line would strike through a text that begins below the middle of the value: there the text begins beside
// the line.
QORMathVector2D LinkTargetInView::BesideLine() const {
  const Feature& own = DrawingAbove(link_);
  const bool beginsThere = !IsOfLeader(link_) && link_.Get(LinkAnchorCode) == QORAnchorDimensionValue &&
                           !IsCentred(own) && !PointsPastValue(own);
  return beginsThere && IsLineUpright() ? DirectionOfDrawing(*drawing_) * GapToLine : QORMathVector2D();
}

bool LinkTargetInView::IsLineUpright() const {
  const QORMathVector2D line = AlongLineOf(*drawing_);
  const Sight held = link_.Get(LastSight);
  // While the line can't be drawn, it counts as it was last seen.
  const double ahead = line.Norm() > 0 ? line * DirectionOfDrawing(*drawing_) : held.IsUnknown() ? 1 : held.right.x;
  return std::abs(ahead) < std::sqrt(0.5) - QORFunctionEpsg();
}

// While the line can't be drawn, a drawing or arrow that holds on it stays.
QORMathPoint2D LinkTargetInView::PointOnLine(const QORMathVector& place) const {
  if (!FigureOf(*drawing_)) return InTarget(HeldPointOf(link_));
  const QORMathPoint2D middle = DimensionLineOf(*drawing_)[1];
  const int anchor = link_.Get(LinkAnchorCode);
  if (anchor != QORAnchorExtensionLine && anchor != QORAnchorDimensionLineEnd) return middle;
  if (IsOfLeader(link_)) return EndOfLine(*drawing_, InTarget(DrawingAbove(link_).Get(DrawingPosition)) - middle);
  return StartOfExtension(*drawing_, WayOffLine(place));
}

// One end of the dimension line, and whether the value stands there.
QORMathVector LinkTargetInView::PlaceOnLine(const QORMathPoint2D& point) const {
  const QORMathVector2D along = AlongLineOf(*drawing_);
  const bool isFirst = (point - DimensionLineOf(*drawing_)[1]) * along < 0;
  return {isFirst ? 0.0 : 1, HasValueBeyond(*drawing_, isFirst ? -along : along) ? 1.0 : 0, 0};
}

// A drawing at one end of the line goes to the other end when the value comes there.
QORMathVector2D LinkTargetInView::WayOffLine(const QORMathVector& place) const {
  const QORMathVector2D way = AlongLineOf(*drawing_) * (place.x > 0 ? 1 : -1);
  return place.y == 0 && HasValueBeyond(*drawing_, way) ? -way : way;
}

QORMathVector LinkTargetInView::OutwardInBox(const QORMathVector& place) const {
  const auto side = [](double share) { return share < QOREpsg ? -1 : share > 1 - QOREpsg ? 1 : 0; };
  const QORMathVector2D along = DirectionOfDrawing(*drawing_);
  return PlaneOfDrawing(*drawing_).To3D(along * side(place.x) + along.Turned(QORPI / 2) * side(place.y));
}

Feature* FaceHeldBy(const Feature& link) {
  const Features faces = FacesOfTarget(link);
  const int held = link.Get(HeldFace);
  return held < std::ssize(faces) ? faces[held] : nullptr;
}

void HoldOnFace(Feature& link, const Feature* face) {
  const Features faces = FacesOfTarget(link);
  const auto held = std::ranges::find(faces, face);
  link.Set(HeldFace, held != faces.end() ? static_cast<int>(held - faces.begin()) : 0);
}

Feature* FaceSeenAlong(const QORMathLine& sight, Feature& ttrs) {
  Feature* best = nullptr;
  std::optional<QORMathPoint> point;
  for (Feature* face : RGEsOf(ttrs)) {
    const std::vector<Shape> shapes = ShapesOf(*face);
    if (shapes.empty()) continue;
    const QORMathPoint seen = SeenFirst(shapes, sight).SeenAlong(sight);
    if (point && !IsSeenNearer(sight, seen, *point)) continue;
    point = seen;
    best = face;
  }
  return best;
}

}  // namespace host
