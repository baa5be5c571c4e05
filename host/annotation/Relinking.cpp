#include "annotation/Relinking.h"

#include <algorithm>
#include <array>

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "annotation/OwnSizes.h"
#include "drafting/ArrowEnds.h"
#include "drafting/Clearance.h"
#include "drafting/Hook.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TargetOfLink.h"
#include "drafting/TextStore.h"
#include "geometry/Shape.h"
#include "model/Archive.h"
#include "model/Attempt.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// A link that comes back to a support finds its place there again, and its drawing takes back the step aside.
constexpr Attribute<int> LeftSupport{"LeftSupport"};
constexpr Attribute<QORMathPoint> LeftPoint{"LeftPoint"};
constexpr Attribute<bool> WasClicked{"WasClicked"};
constexpr Attribute<QORMathVector2D> SteppedAside{"SteppedAside"};
const UndeclaredKeys ofLinks{&LeftSupport, &LeftPoint, &WasClicked, &SteppedAside};

bool LiesWithin(Feature& ttrs, Feature& whole) {
  const Features own = RGEsOf(ttrs), all = RGEsOf(whole);
  return &ttrs == &whole ||
         (!own.empty() && std::ranges::all_of(own, [&](Feature* rge) { return std::ranges::count(all, rge) > 0; }));
}

Features LinksLeftBehind(const Feature& annotation, Feature* former) {
  Features links = AllLinksOf(*annotation.Get(Drawing));
  std::erase_if(links, [&](const Feature* link) {
    Feature* target = Feature::Of(link->Get(LinkTarget), TTRSType);
    if (!target || (former && !LiesWithin(*target, *former))) return true;
    if (target == former) return former == MainSupportOf(annotation);
    return std::ranges::any_of(annotation.Items(Supports), [&](Feature* each) { return LiesWithin(*target, *each); });
  });
  return links;
}

// Where something holds on geometry, and the way off that: none on a curve.
struct Hold {
  QORMathPoint point;
  QORMathVector outward;
};

Hold HoldAt(const std::vector<Shape>& shapes, const QORMathPoint& point) {
  const Shape* shape = NearestOf(shapes, point);
  if (!shape) return {point};
  const QORMathPoint held = shape->NearestWithin(point);
  return {held, shape->Dimension() == 2 ? shape->OutwardAt(held) : QORMathVector()};
}

std::vector<Shape> FormerShapesOf(Feature& ttrs) {
  std::vector<Shape> shapes;
  for (const Feature* rge : RGEsOf(ttrs)) std::ranges::copy(LastShapesOf(*rge), std::back_inserter(shapes));
  return shapes;
}

Hold FormerHoldAt(Feature& ttrs, const QORMathPoint& point) {
  return {point, HoldAt(FormerShapesOf(ttrs), point).outward};
}

// On the same side of what is round. On a face that is reached only near its rim, where it might mean the next one, in
// the middle.
Hold HoldLike(const std::vector<Shape>& shapes, const Hold& former) {
  const Shape* shape = NearestOf(shapes, former.point);
  if (!shape) return former;
  const QORMathPoint nearest = shape->Nearest(former.point);
  if (shape->HasAxis() && shape->Dimension() == 2) {
    const double place = shape->Axis().GetParameter(former.point);
    const bool isBeside = place > ClearOfEdge && place < shape->length - ClearOfEdge;
    const QORMathPoint onAxis = isBeside ? shape->Axis().Project(nearest) : shape->Centre();
    return HoldAt(shapes, onAxis + former.outward * (shape->hollow ? -1 : 1));
  }
  const QORMathPoint further = nearest + (nearest - shape->Centre()).Normalized() * ClearOfEdge;
  const bool isOpposite = shape->Direction().IsParallel(former.outward);
  return HoldAt(shapes, shape->Holds(isOpposite ? nearest : further) ? nearest : shape->PointOn());
}

// With a leader the drawing keeps its distance from the arrow. Null without links.
Feature* GuideAmong(const Features& links, const Feature& drawing) {
  const auto ofLeader = std::ranges::find_if(links, [&](const Feature* link) { return link->Father() != &drawing; });
  return ofLeader != links.end() ? *ofLeader : links.empty() ? nullptr : links.front();
}

Features LinksToGeometryOf(const Feature& drawing) {
  Features links = AllLinksOf(drawing);
  std::erase_if(links, [](const Feature* link) { return !Feature::Of(link->Get(LinkTarget), TTRSType); });
  return links;
}

// By which a drawing holds on geometry; null for a dimension, and for one that stands on another annotation.
Feature* GuideOf(const Feature& annotation) {
  const Feature* drawing = annotation.Is(AnnotationType) ? annotation.Get(Drawing) : nullptr;
  return drawing && !LinkToMaster(*drawing) ? GuideAmong(AllLinksOf(*drawing), *drawing) : nullptr;
}

QORMathPoint PlaceInSpace(const Feature& link) { return PlaneOfDrawing(DrawingAbove(link)).To3D(HeldPointOf(link)); }

bool ComesBack(const Feature& link, const Feature& support) {
  return std::cmp_equal(link.Get(LeftSupport), support.Number());
}

// Takes places on the former geometry to the support.
class Move {
public:
  Move(const Hold& from, Feature& support, const std::optional<QORMathPoint>& clicked, const QORMathPlane& view)
      : from_(from), support_(support), shapes_(ShapesOf(support)) {
    const auto isThere = [&](const Shape& shape) { return shape.Holds(*clicked); };
    const bool isClicked = clicked && std::ranges::any_of(shapes_, isThere);
    to_ = HoldAt(shapes_, isClicked ? *clicked : ClearOnMaterial(support, HoldLike(shapes_, from).point, view));
  }

  // At the same distance from where the first one holds, to that side where the geometry is. Where that ends before,
  // well within it.
  Hold operator()(const QORMathPoint& point) const {
    const QORMathVector way = TurnedOver(point - from_.point, from_.outward, to_.outward);
    const auto missed = [&](const QORMathPoint& wanted) { return HoldAt(shapes_, wanted).point.DistanceTo(wanted); };
    const QORMathPoint ahead = to_.point + way, back = to_.point - way;
    const QORMathPoint wanted = missed(back) < missed(ahead) - QORFunctionEpsg() ? back : ahead;
    const Hold hold = HoldAt(shapes_, wanted);
    return QORIsNoLength(missed(wanted)) ? hold : HoldAt(shapes_, WithinFace(support_, hold.point));
  }

private:
  Hold from_, to_;
  Feature& support_;
  std::vector<Shape> shapes_;
};

// Also when it has gone already.
std::optional<QORMathPoint> PlaceOn(const Feature& former, const Feature* annotation) {
  const Feature* drawing = annotation ? annotation->Get(Drawing) : nullptr;
  for (const Feature* link : drawing ? AllLinksOf(*drawing) : Features()) {
    if (link->Get(LinkTarget) == &former) return PlaceInSpace(*link);
    if (std::cmp_equal(link->Get(LeftSupport), former.Number())) return link->Get(LeftPoint);
  }
  return std::nullopt;
}

// Whoever made the annotation may have left its leaders free. One that ends on the former geometry goes along too.
void LinkFreeLeaders(const Feature& drawing, Feature& former) {
  const std::vector<Shape> shapes = FormerShapesOf(former);
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  for (Feature* leader : AllLeadersOf(drawing)) {
    const auto points = leader->Get(LeaderPoints);
    const QORMathPoint2D end = points.front();
    const QORMathPoint2D held = plane.To2D(HoldAt(shapes, plane.To3D(end)).point);
    if (LinkOf(*leader) || shapes.empty() || !QORIsNoLength(held.DistanceTo(end))) continue;
    MakeLink(*leader, PositionLinkType, former, QORAnchorOwnPoint);
    // It would go to another surface where the one that it points at is lost.
    leader->Set(LeaderPoints, points);
  }
}

// Unless its plane meets the new geometry anyway.
void BringIntoPlane(Feature& annotation, const Feature& guide, const QORMathPoint& point) {
  const QORMathPlane plane = PlaneOfDrawing(*annotation.Get(Drawing));
  const double shift = plane.DepthOf(point);
  if (std::abs(shift) <= QORFunctionEpsg() || PositionMasterOf(annotation) ||
      HoldsPoint(*guide.Get(LinkTarget), plane.Project(point)))
    return;
  QORIZEQDrawable_var(&annotation)->SetDepth(annotation.Get(Depth) + shift);
}

void GoTo(Feature& link, Feature& support) {
  const Feature* left = link.Get(LinkTarget);
  link.Set(LeftPoint, PlaceInSpace(link));
  link.Set(WasClicked, HoldsWhereClicked(link));
  link.Set(LeftSupport, left ? left->Number() : 0);
  link.Set(LinkTarget, &support);
}

// As if the user had clicked there.
void KeepWhereHeld(const Feature& guide) {
  if (const TargetOfLink target(guide); target.Resolves()) NoteClick(DrawingAbove(guide), target.Held().point);
}

Standoff StandoffOf(const Feature& drawing, const Feature& guide, const Hold& hold) {
  return {drawing, HeldPointOf(guide) + guide.Get(SteppedAside), WaySeenIn(PlaneOfDrawing(drawing), hold.outward)};
}

QORMathVector2D MakeRoom(Feature& drawing, const QORMathVector2D& outward) {
  if (MakeRoomOnTarget(drawing, outward)) return {};
  LeadArrowsClear(drawing);
  const Feature* guide = GuidingLinkOf(drawing);
  return host::StepAside(drawing, WaysAroundHook(drawing, guide ? WayOffTarget(*guide) : outward));
}

void StandLike(Feature& drawing, Feature& guide, const Standoff& former, const Hold& hold, bool comesBack) {
  const QORMathVector2D outward = WaySeenIn(PlaneOfDrawing(drawing), hold.outward);
  MoveDrawing(drawing, former.PositionAt(drawing, HeldPointOf(guide), outward) - drawing.Get(DrawingPosition));
  StandOnTarget(drawing);
  const bool isFree = comesBack && !CoversText(drawing);
  guide.Set(SteppedAside, isFree ? QORMathVector2D() : MakeRoom(drawing, outward));
}

// All its links keep their distances.
void HoldAllAt(Feature& annotation, const Feature& guide, const QORMathPoint& point) {
  BringIntoPlane(annotation, guide, point);
  Feature& drawing = *annotation.Get(Drawing);
  const QORMathVector2D way = PlaneOfDrawing(drawing).To2D(point) - HeldPointOf(guide);
  MoveDrawing(drawing, way);
  for (Feature* link : AllLinksOf(drawing)) HoldLinkAt(*link, HeldPointOf(*link) + way);
}

// A text that tells a size of the feature it stands on tells that of its new one.
void TellOwnSizes(const Feature& text, Feature& former, Feature& support) {
  for (Feature* link : LinksOfText(text)) {
    const Feature* parameter = ParameterOf(*link);
    const LinkKey* own = parameter ? KeyOfOwnSize(former, *parameter) : nullptr;
    if (Feature* size = own ? OwnSize(support, *own) : nullptr) ShowInstead(*link, *size);
  }
}

// A flange goes on beyond its shaft.
QORMathPoint2D OppositeOnFace(const Feature& link) {
  const std::vector<Shape> shapes = ShapesOf(*link.Get(LinkTarget));
  const QORMathPoint point = PlaceInSpace(link);
  const Shape* face = NearestOf(shapes, point);
  const bool isFlat = face && face->Is(Shape::Kind::Plane);
  return PlaneOfDrawing(DrawingAbove(link)).To2D(isFlat ? point + (face->Centre() - point) * 2 : point);
}

// Of what is round.
Points2D OnOtherOutline(const Feature& link) {
  const std::vector<Shape> shapes = ShapesOf(*link.Get(LinkTarget));
  const QORMathPoint point = PlaceInSpace(link);
  const Shape* wall = NearestOf(shapes, point);
  if (!wall || !wall->IsRoundWall()) return {};
  return {PlaneOfDrawing(DrawingAbove(link)).To2D(point + (wall->Axis().Project(point) - point) * 2)};
}

// First further off, where its leader crosses no other. In line with a size, that is away from the part.
void StepAsideOnMaster(Feature& drawing, const Feature& link) {
  FollowLinks(drawing);
  const bool isInLine = StandsInLine(drawing);
  if (isInLine ? IsClear(drawing, PartInView(drawing)) : !CoversText(drawing)) return;
  const std::vector<Way> inLine = isInLine ? WaysInLine(drawing) : std::vector<Way>();
  const QORMathVector2D off = isInLine ? inLine.back().direction : drawing.Get(DrawingPosition) - HeldPointOf(link);
  std::vector<Way> ways = WaysBeside(off.Norm() > QORFunctionEpsg() ? off : QORMathVector2D(0, -1));
  std::swap(ways[0], ways[1]);
  ways.insert(ways.begin(), inLine.begin(), inLine.end());
  host::StepAside(drawing, ways);
  HoldBesideMaster(drawing);
}

// Looks for a place for an arrow along its geometry, first where it is, then opposite.
class RoomOnGeometry {
public:
  RoomOnGeometry(Feature& drawing, Feature& guide)
      : drawing_(drawing),
        guide_(guide),
        standsOnSurface_(StandsOnSurface(drawing)),
        stand_(drawing, HeldPointOf(guide), WayOffTarget(guide)),
        along_(WaysBeside(WayOffTarget(guide)).front().direction),
        starts_{HeldPointOf(guide), OppositeOnFace(guide)},
        otherOutline_(OnOtherOutline(guide)) {}

  void Find() {
    if (!FindsPlace(starts_) && !FindsPlace(otherOutline_)) GoTo(farOff_.value_or(starts_.front()));
  }

private:
  static constexpr double Distances[] = {0, 7, -7, 14, -14, 21, -21};

  bool FindsPlace(std::span<const QORMathPoint2D> starts) { return FindsClearPlace(starts) || FindsPlaceForArrow(); }

  bool FindsClearPlace(std::span<const QORMathPoint2D> starts) {
    for (const QORMathPoint2D& start : starts)
      for (std::size_t each = 0; each < std::size(Distances); ++each) {
        if (!SlidesTo(start, Distances[each])) continue;
        if (IsClear(drawing_) && PointsClearly(drawing_)) return true;
        reached_[each].push_back(start + along_ * Distances[each]);
      }
    return false;
  }

  // There its frame gives way, and the arrow goes only as far as it must.
  bool FindsPlaceForArrow() {
    for (const Points2D& places : reached_) {
      std::vector<double> ways;
      for (const QORMathPoint2D& place : places) ways.push_back(WayAsideAt(place));
      const auto shortest = std::ranges::min_element(ways);
      if (shortest == ways.end() || *shortest == QORMathInfinite) continue;
      const QORMathPoint2D& place = places[shortest - ways.begin()];
      if (*shortest <= Nearby) return GoTo(place);
      if (!farOff_) farOff_ = place;
    }
    return false;
  }

  double WayAsideAt(const QORMathPoint2D& place) {
    const QORAttempt trial;
    if (!GoTo(place) || HasArrowInText(drawing_)) return QORMathInfinite;
    const double way = MakeRoom(drawing_, WayOffTarget(guide_)).Norm();
    const bool isClear = IsClear(drawing_) && (standsOnSurface_ || PointsClearly(drawing_));
    return isClear ? way : QORMathInfinite;
  }

  // Near the rim it might mean the next face.
  bool SlidesTo(const QORMathPoint2D& start, double distance) {
    const double further = distance + std::copysign(ClearOfEdge, distance);
    return (distance == 0 || GoTo(start + along_ * further)) && GoTo(start + along_ * distance);
  }

  // False beyond its rim: there the geometry is reached only askew.
  bool GoTo(const QORMathPoint2D& point) {
    HoldLinkAt(guide_, point);
    const QORMathPoint2D held = HeldPointOf(guide_);
    const QORMathVector2D outward = WayOffTarget(guide_);
    MoveDrawing(drawing_, stand_.PositionAt(drawing_, held, outward) - drawing_.Get(DrawingPosition));
    return QORIsNoLength((point - held) * outward.Turned(QORPI / 2));
  }

  Feature& drawing_;
  Feature& guide_;
  const bool standsOnSurface_;  // it may get an arrow later, which finds its own place
  const Standoff stand_;
  const QORMathVector2D along_;
  const std::array<QORMathPoint2D, 2> starts_;
  std::array<Points2D, std::size(Distances)> reached_;  // but not clear
  const Points2D otherOutline_;
  std::optional<QORMathPoint2D> farOff_;  // where its arrow could end, with its frame far off
};

QORMathVector Across(const QORMathVector& way, const QORMathVector& direction) {
  return way - direction * (way * direction);
}

// Copies of annotations on one geometry, which lie there on another one as their sources do round its middle or, when
// that stays, round the first one.
class Picture {
public:
  Picture(std::span<const Pasted> group, bool firstStays)
      : group_(group),
        formerShapes_(FormerShapesOf(*GuideOf(*group.front().source)->Get(LinkTarget))),
        shapes_(ShapesOf(*GuideOf(*group.front().copy)->Get(LinkTarget))),
        from_(HoldOf(*group.front().source)),
        to_(HoldAt(shapes_, PlaceInSpace(*GuideOf(*group.front().copy)))) {
    if (!firstStays) {
      from_.point = MiddleBeside(from_.point);
      to_ = OnSameSide(to_);
    }
    const double former = RadiusAt(formerShapes_, from_.point), radius = RadiusAt(shapes_, to_.point);
    if (former > 0 && radius > 0) growth_ = radius / former;
    const double missed = Missed();
    side_ = -1;
    if (Missed() > missed - QORFunctionEpsg()) side_ = 1;
  }

  void Show() const {
    for (const auto& [copy, source] : group_) {
      Feature &guide = *GuideOf(*copy), &drawing = *copy->Get(Drawing);
      const Hold former = HoldOf(*source);
      const QORMathVector way = WayTo(former.point), wayWithin = WithinEdge(way, former.point);
      const Hold hold = HoldAt(shapes_, to_.point + wayWithin);
      const QORMathPlane plane = PlaneOfDrawing(drawing);
      const bool stays = QORIsNoLength(way.Norm());
      HoldAllAt(*copy, guide, stays ? hold.point : ClearOnMaterial(*guide.Get(LinkTarget), hold.point, plane));
      // Its text stays in the picture, though the arrow may have less room.
      const QORMathPoint2D beside = HeldPointOf(guide) + plane.To2D(way - wayWithin);
      const Standoff stand = StandoffOf(*source->Get(Drawing), *GuideOf(*source), former);
      const QORMathPoint2D position = stand.PositionAt(drawing, beside, WaySeenIn(plane, hold.outward));
      MoveDrawing(drawing, position - drawing.Get(DrawingPosition));
      StandOnTarget(drawing);
    }
  }

private:
  static Hold HoldOf(const Feature& source) {
    const Feature& guide = *GuideOf(source);
    return FormerHoldAt(*guide.Get(LinkTarget), PlaceInSpace(guide));
  }

  static const Shape* WallAt(const std::vector<Shape>& shapes, const QORMathPoint& point) {
    const Shape* shape = NearestOf(shapes, point);
    return shape && shape->IsRoundWall() ? shape : nullptr;
  }

  static double RadiusAt(const std::vector<Shape>& shapes, const QORMathPoint& point) {
    const Shape* wall = WallAt(shapes, point);
    return wall ? wall->Axis().Project(point).DistanceTo(point) : 0;
  }

  // Of the former geometry, as deep in the view and as far out.
  QORMathPoint MiddleBeside(const QORMathPoint& point) const {
    const Shape* shape = NearestOf(formerShapes_, point);
    if (!shape) return point;
    const QORMathVector normal = PlaneOfDrawing(*group_.front().source->Get(Drawing)).GetNormal();
    return point + Across(Across(shape->Centre() - point, normal), from_.outward);
  }

  // Of what is round, if the view shows it there.
  Hold OnSameSide(const Hold& hold) const {
    const Shape* wall = WallAt(shapes_, hold.point);
    if (!wall) return hold;
    const QORMathVector normal = PlaneOfDrawing(*group_.front().copy->Get(Drawing)).GetNormal();
    const QORMathVector seen = Across(Across(from_.outward, normal), wall->Direction());
    if (seen.Norm() < QORFunctionEpsg()) return hold;
    return HoldAt(shapes_, wall->Axis().Project(hold.point) + seen * (wall->hollow ? -1 : 1));
  }

  // Round a larger wall it is longer.
  QORMathVector WayTo(const QORMathPoint& former) const {
    const QORMathVector way = TurnedOver(former - from_.point, from_.outward, to_.outward) * side_;
    const Shape* wall = WallAt(shapes_, to_.point);
    return wall ? way + Across(way, wall->Direction()) * (growth_ - 1) : way;
  }

  double Missed() const {
    double missed = 0;
    for (const Pasted& each : group_) {
      const QORMathPoint wanted = to_.point + WayTo(HoldOf(*each.source).point);
      missed += HoldAt(shapes_, wanted).point.DistanceTo(wanted);
    }
    return missed;
  }

  // No nearer to that than on the former geometry, or still so far off that the arrow tells which face it means.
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

bool RelinkToSupport(Feature& annotation, Feature* former, const Arrival& arrival) {
  Feature* support = MainSupportOf(annotation);
  Feature* drawing = annotation.Get(Drawing);
  if (!support || !drawing) return support;
  if (former && former != support) {
    LinkFreeLeaders(*drawing, *former);
    TellOwnSizes(*drawing, *former, *support);
  }
  const Features links = LinksLeftBehind(annotation, former);
  if (links.empty()) return true;
  Feature& guide = *GuideAmong(links, *drawing);
  const bool comesBack = ComesBack(guide, *support);
  const bool isClicked = arrival.clicked || (comesBack && guide.Get(WasClicked));
  Feature& left = *guide.Get(LinkTarget);
  const Hold before = FormerHoldAt(left, PlaceInSpace(guide));
  const Standoff stand = StandoffOf(*drawing, guide, before);

  const Hold first = FormerHoldAt(left, PlaceOn(left, arrival.leader).value_or(before.point));
  const std::vector<Shape> shapes = ShapesOf(*support);
  const Move move(first, *support, arrival.clicked, PlaneOfDrawing(*drawing));
  std::vector<Hold> holds;
  for (const Feature* link : links)
    holds.push_back(ComesBack(*link, *support) ? HoldAt(shapes, link->Get(LeftPoint)) : move(PlaceInSpace(*link)));

  // All go before one holds anew: none may follow to a place that it has noted on the former geometry.
  for (Feature* link : links) GoTo(*link, *support);
  for (std::size_t each = 0; each < links.size(); ++each)
    HoldLinkAt(*links[each], PlaneOfDrawing(*drawing).To2D(holds[each].point));
  const Hold& hold = holds[std::ranges::find(links, &guide) - links.begin()];
  if (isClicked) KeepWhereHeld(guide);
  if (!LinkToMaster(*drawing)) StandLike(*drawing, guide, stand, hold, comesBack);
  BringIntoPlane(annotation, guide, hold.point);
  drawing->Announce(Change::Modified);
  return true;
}

bool StandLikeSource(Feature& copy, const Feature& source) {
  if (!copy.Is(AnnotationType) || !copy.Get(Drawing) || !source.Get(Drawing)) return false;
  Feature& drawing = *copy.Get(Drawing);
  const Features links = LinksToGeometryOf(drawing), formerLinks = LinksToGeometryOf(*source.Get(Drawing));
  const auto isThere = [&](const Feature* link, const Feature* former) {
    return HoldsPoint(*Feature::Of(link->Get(LinkTarget)), PlaceInSpace(*former));
  };
  if (!std::ranges::equal(links, formerLinks, isThere)) return false;
  Feature* guide = GuideOf(copy);
  const Feature* from = GuideOf(source);
  if (guide && from) HoldAllAt(copy, *guide, PlaceInSpace(*from));
  for (std::size_t each = 0; each < links.size(); ++each)
    HoldLinkAt(*links[each], PlaneOfDrawing(drawing).To2D(PlaceInSpace(*formerLinks[each])));
  if (!guide || !from) return true;
  if (HoldsWhereClicked(*from)) KeepWhereHeld(*guide);
  const Hold hold = FormerHoldAt(*from->Get(LinkTarget), PlaceInSpace(*from));
  StandLike(drawing, *guide, StandoffOf(*source.Get(Drawing), *from, hold), hold, true);
  return true;
}

bool HoldsOnGeometry(const Feature& annotation) {
  const Feature* guide = GuideOf(annotation);
  return guide && Feature::Of(guide->Get(LinkTarget), TTRSType);
}

void StayWhereClicked(const Feature& annotation) {
  if (HoldsOnGeometry(annotation)) KeepWhereHeld(*GuideOf(annotation));
}

void ShowLikeSources(std::span<const Pasted> group, bool firstStays) { Picture(group, firstStays).Show(); }

void StepAside(const Feature& annotation) {
  Feature* own = annotation.Get(Drawing);
  if (const Feature* link = own ? OwnLinkToMaster(*own) : nullptr) return StepAsideOnMaster(*own, *link);
  Feature* guide = GuideOf(annotation);
  if (!guide || !guide->Get(LinkTarget)) return;
  Feature& drawing = *annotation.Get(Drawing);
  const QORMathVector2D way = MakeRoom(drawing, WayOffTarget(*guide));
  if (guide->Father() == &drawing && way.Norm() > 0) HoldLinkAt(*guide, drawing.Get(DrawingPosition));
}

void StandLikeNew(const Feature& annotation) {
  constexpr double Distance = 20;
  Feature* guide = GuideOf(annotation);
  if (!guide) return;
  Feature& drawing = *annotation.Get(Drawing);
  Feature* geometry = Feature::Of(guide->Get(LinkTarget), TTRSType);
  const bool isHole = geometry && IsSeenAsHole(*geometry, PlaneOfDrawing(drawing));
  const QORMathVector2D outward = WayOffTarget(*guide) * (isHole ? -1 : 1);
  StandAt(drawing, HeldPointOf(*guide) + outward * Distance, outward);
  FindRoomOnGeometry(annotation);
  StepAside(annotation);
}

void FindRoomOnGeometry(const Feature& annotation) {
  Feature* guide = GuideOf(annotation);
  if (guide && guide->Get(LinkTarget)) RoomOnGeometry(*annotation.Get(Drawing), *guide).Find();
}

void ClearExtensionLines(Feature& dimension) {
  for (Feature* other : OnExtensionLinesOf(dimension)) {
    const Feature *annotation = ShownBy(*other), *guide = annotation ? GuideOf(*annotation) : nullptr;
    const bool mayMoveArrow = guide && IsOfLeader(*guide) && !HoldsWhereClicked(*guide);
    if (mayMoveArrow) FindRoomOnGeometry(*annotation);
    if (!IsClear(*other)) GoElsewhere(*other);
  }
}

}  // namespace host::zeq
