#include "services/SetCopy.h"

#include <algorithm>

#include "annotation/DeviationStore.h"
#include "annotation/ExtractionViews.h"
#include "annotation/ViewPlanes.h"
#include "constructed/ConstructedStore.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/SizePlace.h"
#include "geometry/SketchConstraints.h"
#include "geometry/SketchStore.h"
#include "geometry/ThreadStore.h"
#include "model/Document.h"
#include "parameters/Parameter.h"
#include "parameters/ParameterStore.h"
#include "ttrs/Respecification.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A link holds a place in the axes of its target, and the like of the target has other axes: there the copied drawing
// holds where the drawing has been put.
void HoldStill(Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) {
    KeepAngle(drawing);
    RememberFigure(drawing);
  }
  for (Feature* link : AllLinksOf(drawing)) HoldLinkAt(*link, HeldPointOf(*link));
}

// The top of one step may lie where the other part has the top of another step, which has other sizes: such faces don't
// tell which features are alike.
bool IsEndOfStep(const Feature& element) { return element.Name() == "top" || element.Name() == "bottom"; }

// True for a split face: its pieces are compared one by one.
bool HaveLikeAxes(const Feature& element, const Feature& other) {
  const std::optional<Shape> one = ShapeOf(&element), two = ShapeOf(&other);
  const auto differ = [](const QORMathVector& a, const QORMathVector& b) { return (a - b).Norm() > QORFunctionEpsg(); };
  return !one || !two ||
         !(differ(one->frame.GetFirstDirection(), two->frame.GetFirstDirection()) ||
           differ(one->frame.GetSecondDirection(), two->frame.GetSecondDirection()));
}

// The way from where the motion takes the surface of a TTRS to the surface of its like, which may lie elsewhere in a
// part of another size. Only the way across the surface counts.
QORMathVector WayToLike(Feature& ttrs, Feature& like, const Motion& motion) {
  const std::vector<Shape> originals = ShapesOf(ttrs), likes = ShapesOf(like);
  if (originals.empty() || likes.empty()) return {};
  const QORMathPoint expected = motion(originals.front().Origin());
  const Shape& shape = likes.front();
  return (shape.HasAxis()                ? shape.Axis().Project(expected)
          : shape.Is(Shape::Kind::Plane) ? shape.Nearest(expected)
                                         : shape.Origin()) -
         expected;
}

}  // namespace

void SetCopy::PlaceView(const Feature& source, Feature& copy) const {
  Feature& draftingView = *copy.Get(zeq::DraftingView);
  draftingView.Set(DraftingPlane, motion_(zeq::PlaneOfView(source)));
  WatchNewView(draftingView);
}

Feature& SetCopy::CopyDrawing(const Feature& drawing, Feature& view) {
  if (Feature* known = Feature::Of(likes_[&drawing])) return *known;
  Feature& copy = Copy(drawing);
  view.Get(zeq::DraftingView)->Append(DrawingsOfView, &copy);
  return copy;
}

bool SetCopy::CopyLinksOfMember(const Feature& source, Feature& copy) {
  const bool isBare = source.Is(DrawingType);
  const bool isWhole = isBare || CopyLinks(source, copy);
  const bool isMoved = motion_.mirror || !motion_.move.IsIdentity();
  if (isMoved && copy.Is(zeq::ExtractionViewType)) zeq::SettleCopiedExtractionView(copy);
  const Feature* drawing = isBare ? &source : source.Get(zeq::Drawing);
  if (!isWhole || !drawing || !copy.Get(zeq::Drawing)) return isWhole;
  if (!CopyLinks(*drawing, *copy.Get(zeq::Drawing))) return false;
  if (drawing->Is(DimensionDrawingType) && !motion_.mirror) MeasureLike(*copy.Get(zeq::Drawing), *drawing);
  if (!FollowsGeometry(*copy.Get(zeq::Drawing))) HoldStill(*copy.Get(zeq::Drawing));
  return true;
}

// Whether all geometry of the copied drawing has the axes of its original. The next update then takes the drawing to
// where the geometry lies now, as in a part that has changed.
bool SetCopy::FollowsGeometry(const Feature& drawing) const {
  Features targets;
  for (const Feature* link : AllLinksOf(drawing)) targets.push_back(link->Get(LinkTarget));
  if (drawing.Is(DimensionDrawingType))
    for (const Feature* end : EndsOf(drawing)) targets.push_back(end->Get(dimend::Element));
  return std::ranges::all_of(targets, [this](Feature* each) { return !each || HasAxesOfOriginal(*each); });
}

bool SetCopy::HasAxesOfOriginal(Feature& like) const {
  if (const Feature* constructed = like.Ancestor(ConstructedType)) {
    Feature* source = constructed->Get(constructed::Source);
    return source && HasAxesOfOriginal(*source);
  }
  if (!like.Is(TTRSType)) return !motion_.mirror && !turned_.contains(&like);
  return std::ranges::all_of(RGEsOf(like), [this](const Feature* each) {
    return each->Get(RGEElement) && HasAxesOfOriginal(*each->Get(RGEElement));
  });
}

// A mirror keeps sight and up, and so turns the second direction round.
void SetCopy::SettleCapture(Feature& copy) const {
  copy.Set(zeq::Current, false);
  if (!copy.Get(zeq::StoredViewpoint)) return;
  const QORMathPlane moved = motion_(copy.Get(zeq::ViewpointPlane));
  copy.Set(zeq::ViewpointPlane,
           {moved.GetOrigin(), moved.GetFirstDirection(), moved.GetSecondDirection() * (motion_.mirror ? -1 : 1)});
}

void SetCopy::TurnDirections(Feature& copy) const {
  using namespace zeq::statistical;
  if (!copy.Is(zeq::StatisticalType)) return;
  copy.Set(Direction, motion_(copy.Get(Direction)));
  std::vector<QORMathVector> directions = copy.Get(Directions);
  std::ranges::transform(directions, directions.begin(), motion_);
  copy.Set(Directions, directions);
}

void SetCopy::CopyRespecification(Feature& source, Feature* like) {
  using Respec = QORITTRSCanonicityRespec;
  if (!like || !Is<Respec>(&source) || Is<Respec>(like)) return;
  const QORUnicodeString name = like->Get(Alias);
  CopyValues(source, *like);
  like->Set(Alias, name);

  const QORITTRSCanonicityRespec_var respecified = like;
  const auto parameter = [&](int index) {
    QORIVbeParm_var found;
    respecified->GetParameter(index, found.Out());
    return Feature::Of(found);
  };
  const auto read = [&](int first) {
    return QORMathVector(RealOf(parameter(first)), RealOf(parameter(first + 1)), RealOf(parameter(first + 2)));
  };
  const auto write = [&](int index, const QORMathVector& vector) {
    for (const double number : {vector.x, vector.y, vector.z}) WriteReal(*parameter(index++), number);
  };
  const QORMathPoint origin = QORMathO + read(Respec::Origin) * (1 / MetresPerMillimetre);
  write(Respec::Origin, (motion_(origin) + WayToLike(source, *like, motion_) - QORMathO) * MetresPerMillimetre);
  write(Respec::Direction, motion_(read(Respec::Direction)));
  like->Update();
}

void SetCopy::PairGeometry(Feature& element, const Features& likes, bool lieElsewhere) {
  if (!likes.empty()) PairMakers(element, *likes.front());
  for (const Feature* like : likes)
    if (!lieElsewhere && !HaveLikeAxes(element, *like)) turned_.insert(like);
}

void SetCopy::PairMakers(Feature& element, Feature& like) {
  const auto pair = [&](const Feature* own, Feature* other) {
    if (own && other && &own->Type() == &other->Type() && likes_.try_emplace(own, other).second)
      PairParameters(*own, *other);
  };
  if (!IsEndOfStep(element)) pair(MakerOf(&element), MakerOf(&like));
  const std::optional<host::Thread> thread = ThreadOf(&element), likeThread = ThreadOf(&like);
  if (thread && likeThread) pair(thread->feature, likeThread->feature);
}

// Finds the like of a feature by its elements: a text may show an attribute of a feature on which no annotation stands.
void SetCopy::PairByElements(const Feature& maker) {
  for (Feature* element : maker.Get(maker::Elements))
    if (!likes_.contains(&maker)) Like(element);
}

// Pairs the constraint with the one that measures the same on the like curves.
void SetCopy::PairConstraint(const Feature& constraint) {
  Features curves = constraint.Get(constraint::Elements);
  for (Feature*& curve : curves) curve = Like(curve);
  if (curves.empty() || std::ranges::count(curves, nullptr) > 0) return;
  for (Feature* other : curves.front()->PointedAtBy(constraint::Elements))
    if (other->Get(constraint::Measures) == constraint.Get(constraint::Measures) &&
        other->Get(constraint::Elements) == curves && likes_.try_emplace(&constraint, other).second)
      PairParameters(constraint, *other);
}

void SetCopy::MakeNamesUnique(Feature& copy) const {
  if (copy.Find(Alias) && document_.FeaturesWithAlias(copy.Get(Alias)).size() > 1) Renumber(copy);
  for (Feature* owned : copy.Owned()) MakeNamesUnique(*owned);
}

Feature* SetCopy::LikeTTRS(Feature& ttrs) {
  if (ttrs.Ancestor(ConstructedType)) return Like(ttrs.Father()) ? Like(&ttrs) : nullptr;
  Feature* like = MemberCopy::LikeTTRS(ttrs);
  CopyRespecification(ttrs, like);
  return like;
}

Features SetCopy::LikeElements(Feature& element) {
  if (const Feature* constraint = element.Is(SketchConstraintType) ? &element : element.Ancestor(SketchConstraintType))
    PairConstraint(*constraint);
  else if (const Feature* maker = element.Is(MakerType) ? &element : element.Ancestor(MakerType))
    if (!element.Is(ElementType)) PairByElements(*maker);
  if (!likes_.contains(&element)) {
    if (!element.Ancestor(zeq::SetType)) return LikeInPart(element);
    if (element.Is(ConstructedType)) CopyConstructed(element);
    if (element.Is(SketchElementType)) CopySketched(element);
  }
  return likes_.contains(&element) && Like(&element) ? Features{Like(&element)} : Features();
}

// The source of the geometry may be tied to the geometry, and then the copy of the source has brought it along.
void SetCopy::CopyConstructed(Feature& geometry) {
  if (geometry.Father()->Is(ConstructedType)) return CopyConstructed(*geometry.Father());
  if (!Like(geometry.Get(constructed::Source)) || likes_.contains(&geometry)) return;
  Feature& copy = Copy(geometry);
  MakeNamesUnique(copy);
  set_.Append(zeq::Geometry, &copy);
  const bool isWhole = CopyLinks(geometry, copy);
  copy.Update();
  copy.Announce(Change::Created);
  if (!isWhole || !ShapeOf(&copy)) copy.Remove();
}

void SetCopy::CopySketched(Feature& element) {
  const Feature* view = Like(element.Ancestor(zeq::ViewType));
  if (!view) return;
  Feature& sketch = *(likes_[element.Father()] = &SketchOfView(*view->Get(zeq::DraftingView)));
  Feature& copy = Copy(element);
  sketch.Append(maker::Elements, &copy);
  CopyLinks(element, copy);
  copy.Update();
}

}  // namespace host
