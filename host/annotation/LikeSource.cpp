#include "annotation/LikeSource.h"

#include <algorithm>
#include <tuple>

#include "annotation/AnnotationStore.h"
#include "annotation/Guide.h"
#include "annotation/Hold.h"
#include "drafting/GuidingLink.h"
#include "drafting/LeaderStore.h"
#include "drafting/SymbolOnSurface.h"
#include "ttrs/TTRSGeometry.h"

namespace host::zeq {
namespace {

QORMathVector Across(const QORMathVector& way, const QORMathVector& direction) {
  return way - direction * (way * direction);
}

// Copies of annotations that have gone to another geometry together. They lie there round the middle as their sources
// do round theirs; when the first copy stays where it is, the others lie round that.
class Picture {
public:
  Picture(std::span<const Pasted> group, bool firstStays)
      : group_(group),
        formerShapes_(FormerShapesOf(*GuideOf(*group.front().source)->Get(LinkTarget))),
        shapes_(ShapesOf(*GuideOf(*group.front().copy)->Get(LinkTarget))),
        from_(HoldOf(*group.front().source)),
        to_(HoldAt(shapes_, HeldPointInSpace(*GuideOf(*group.front().copy)))) {
    if (!firstStays) {
      from_.point = MiddleBeside(formerShapes_, *group.front().source, from_);
      to_ = OnSameSide(to_);
    }
    const double former = RadiusAt(formerShapes_, from_.point), radius = RadiusAt(shapes_, to_.point);
    if (former > 0 && radius > 0) growth_ = radius / former;
    std::vector<Hold> middles{to_};
    // The first copy has avoided a hole in the middle, round which there may be room for all.
    if (!firstStays) middles.push_back(HoldAt(shapes_, MiddleBeside(shapes_, *group.front().copy, to_)));
    FindRoomRound(middles);
  }

  void Show() const {
    for (const auto& [copy, source] : group_) {
      Feature &guide = *GuideOf(*copy), &drawing = *copy->Get(Drawing);
      const Hold former = HoldOf(*source);
      const QORMathVector way = WayTo(former.point), wayWithin = WithinEdge(way, former.point);
      const Hold hold = HoldAt(shapes_, to_.point + wayWithin);
      const QORMathPlane plane = PlaneOfDrawing(drawing);
      const bool stays = QORIsNoLength(way.Norm());
      HoldAllAt(*copy, guide, stays ? hold.point : ClearInSight(*guide.Get(LinkTarget), hold.point, plane));
      // The text keeps its place beside the others, though the arrow may have less room.
      const QORMathPoint2D beside = HeldPointOf(guide) + plane.To2D(way - wayWithin);
      const Standoff stand = StandoffOf(*source->Get(Drawing), *GuideOf(*source), former);
      const QORMathPoint2D position = stand.PositionAt(drawing, beside, WaySeenIn(plane, hold.outward));
      MoveDrawing(drawing, position - drawing.Get(DrawingPosition));
      TurnWithTarget(drawing);
    }
  }

private:
  void FindRoomRound(const std::vector<Hold>& middles) {
    std::pair<Hold, double> best;
    double least = QORMathInfinite;
    for (const Hold& middle : middles)
      for (const double side : {1, -1}) {
        std::tie(to_, side_) = std::pair(middle, side);
        const double missed = Missed();
        if (missed > least - QORFunctionEpsg()) continue;
        least = missed;
        best = {to_, side_};
      }
    std::tie(to_, side_) = best;
  }

  static Hold HoldOf(const Feature& source) {
    const Feature& guide = *GuideOf(source);
    return FormerHoldAt(*guide.Get(LinkTarget), HeldPointInSpace(guide));
  }

  static const Shape* WallAt(const std::vector<Shape>& shapes, const QORMathPoint& point) {
    const Shape* shape = NearestOf(shapes, point);
    return shape && shape->IsRoundWall() ? shape : nullptr;
  }

  static double RadiusAt(const std::vector<Shape>& shapes, const QORMathPoint& point) {
    const Shape* wall = WallAt(shapes, point);
    return wall ? wall->Axis().Project(point).DistanceTo(point) : 0;
  }

  // The middle of the geometry, as deep in the view and as far out as the hold.
  static QORMathPoint MiddleBeside(const std::vector<Shape>& shapes, const Feature& annotation, const Hold& hold) {
    const Shape* shape = NearestOf(shapes, hold.point);
    if (!shape) return hold.point;
    const QORMathVector normal = PlaneOfDrawing(*annotation.Get(Drawing)).GetNormal();
    return hold.point + Across(Across(shape->Centre() - hold.point, normal), hold.outward);
  }

  // On a round wall, the side on which the source holds, if the view shows that.
  Hold OnSameSide(const Hold& hold) const {
    const Shape* wall = WallAt(shapes_, hold.point);
    if (!wall) return hold;
    const QORMathVector normal = PlaneOfDrawing(*group_.front().copy->Get(Drawing)).GetNormal();
    const QORMathVector seen = Across(Across(from_.outward, normal), wall->Direction());
    if (seen.Norm() < QORFunctionEpsg()) return hold;
    return HoldAt(shapes_, wall->Axis().Project(hold.point) + seen * (wall->hollow ? -1 : 1));
  }

  // From the middle to the copy. Round a larger wall the way is longer.
  QORMathVector WayTo(const QORMathPoint& former) const {
    const QORMathVector way = TurnedOver(former - from_.point, from_.outward, to_.outward) * side_;
    const Shape* wall = WallAt(shapes_, to_.point);
    return wall ? way + Across(way, wall->Direction()) * (growth_ - 1) : way;
  }

  double Missed() const {
    double missed = 0;
    for (const Pasted& each : group_) {
      const QORMathPoint wanted = to_.point + WayTo(HoldOf(*each.source).point);
      const QORMathPoint held = HoldAt(shapes_, wanted).point;
      const QORMathPlane plane = PlaneOfDrawing(*each.copy->Get(Drawing));
      missed += InSight(*GuideOf(*each.copy)->Get(LinkTarget), held, plane).DistanceTo(wanted);
    }
    return missed;
  }

  // The way, cut short where it comes nearer to the edge than on the former geometry, and so near that the arrow
  // wouldn't tell which face it means.
  QORMathVector WithinEdge(const QORMathVector& way, const QORMathPoint& former) const {
    const Shape* wall = WallAt(shapes_, to_.point);
    const QORMathVector round = wall ? Across(way, wall->Direction()) : QORMathVector(), along = way - round;
    if (QORIsNoLength(along.Norm())) return way;
    const QORMathVector ahead = along.Normalized();
    const QORMathVector formerAhead = TurnedOver(ahead * side_, to_.outward, from_.outward);
    const double clearance = HoldAt(formerShapes_, former + formerAhead * ClearOfEdge).point.DistanceTo(former);
    const QORMathPoint edge = HoldAt(shapes_, to_.point + way + ahead * clearance).point;
    const double room = (edge - to_.point) * ahead - clearance;
    return round + ahead * std::clamp(room, 0.0, along.Norm());
  }

  const std::span<const Pasted> group_;
  const std::vector<Shape> formerShapes_, shapes_;
  Hold from_, to_;
  double growth_ = 1;  // of the radius
  double side_ = 1;    // on which there is room
};

}  // namespace

void ShowLikeSources(std::span<const Pasted> group, bool firstStays) { Picture(group, firstStays).Show(); }

bool StandLikeSource(Feature& copy, const Feature& source) {
  if (!copy.Is(AnnotationType) || !copy.Get(Drawing) || !source.Get(Drawing)) return false;
  Feature &drawing = *copy.Get(Drawing), &former = *source.Get(Drawing);
  if (!PlaneOfDrawing(drawing).GetNormal().IsParallel(PlaneOfDrawing(former).GetNormal())) return false;
  const Features links = LinksToGeometryOf(drawing), formerLinks = LinksToGeometryOf(former);
  // Two faces that meet there are two surfaces.
  const auto isThere = [](const Feature* link, const Feature* former) {
    const QORMathPoint point = HeldPointInSpace(*former);
    const QORMathVector outward = FormerHoldAt(*link->Get(LinkTarget), point).outward;
    return HoldsPoint(*link->Get(LinkTarget), point) &&
           QORIsNoLength((outward - FormerHoldAt(*former->Get(LinkTarget), point).outward).Norm());
  };
  if (!std::ranges::equal(links, formerLinks, isThere)) return false;
  Feature* guide = GuideOf(copy);
  const Feature* from = GuideOf(source);
  if (guide && from) HoldAllAt(copy, *guide, HeldPointInSpace(*from));
  for (std::size_t each = 0; each < links.size(); ++each)
    HoldLinkAt(*links[each], PlaneOfDrawing(drawing).To2D(HeldPointInSpace(*formerLinks[each])));
  if (!guide || !from) return true;
  if (HoldsWhereClicked(*from)) KeepWhereHeld(*guide);
  const Hold hold = FormerHoldAt(*from->Get(LinkTarget), HeldPointInSpace(*from));
  StandLike(drawing, *guide, StandoffOf(former, *from, hold), hold, true);
  return true;
}

}  // namespace host::zeq
