#include "annotation/Relinking.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "annotation/OwnSizes.h"
#include "annotation/RoomOnGeometry.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/Standoff.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TargetOfLink.h"
#include "drafting/TextStore.h"
#include "geometry/Shape.h"
#include "model/Archive.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// A link that comes back to a face finds its place there again, and its drawing takes back the step aside.
constexpr Attribute<int> LeftFace{"LeftFace"};
constexpr Attribute<QORMathPoint> LeftPoint{"LeftPoint"};
constexpr Attribute<bool> WasClicked{"WasClicked"};
constexpr Attribute<QORMathVector2D> SteppedAside{"SteppedAside"};
const UndeclaredKeys ofLinks{&LeftFace, &LeftPoint, &WasClicked, &SteppedAside};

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

Features LinksToGeometryOf(const Feature& drawing) {
  Features links = AllLinksOf(drawing);
  std::erase_if(links, [](const Feature* link) { return !Feature::Of(link->Get(LinkTarget), TTRSType); });
  return links;
}

// The one on which the link has held before; null when that isn't among them.
Feature* FaceLeftBy(const Feature& link, Feature& ttrs) {
  for (Feature* face : RGEsOf(ttrs))
    if (std::cmp_equal(link.Get(LeftFace), face->Number())) return face;
  return nullptr;
}

bool HasFace(Feature& ttrs, const Feature* face) { return std::ranges::count(RGEsOf(ttrs), face) > 0; }

// The support may have lost or gained other faces only. A click on that one tells a new place there.
bool StaysOnFace(const Feature& link, Feature& support, const std::optional<QORMathPoint>& clicked) {
  Feature* face = FaceHeldBy(link);
  return face && HasFace(support, face) && !(clicked && HoldsPoint(*face, *clicked));
}

// Links that leave one surface for what has taken its place.
struct Party {
  Feature *left, *heir;
  Features links;
  bool isClicked = false;
};

using HoldsOfLinks = std::map<const Feature*, Hold>;

Features SurfacesOf(Feature& ttrs) { return ttrs.Get(ttrs::Composite) ? ttrs.Get(TTRSComponents) : Features{&ttrs}; }

Features Without(Features surfaces, const Features& others) {
  std::erase_if(surfaces, [&](Feature* each) { return std::ranges::count(others, each) > 0; });
  return surfaces;
}

// Where several surfaces go over to several, each has its own heir.
Party PartyFrom(const Feature* face, Feature& former, Feature& support) {
  const Features before = SurfacesOf(former), now = SurfacesOf(support);
  const Features left = Without(before, now), come = Without(now, before);
  const auto isOwn = [&](Feature* surface) { return HasFace(*surface, face); };
  const std::size_t own = std::ranges::find_if(left, isOwn) - left.begin();
  const bool hasHeir = before.size() > 1 && now.size() > 1 && own < std::min(left.size(), come.size());
  return hasHeir ? PartyFrom(face, *left[own], *come[own]) : Party{&former, &support};
}

std::vector<Party> PartiesOf(const Features& links, Feature* former, Feature& support) {
  std::vector<Party> parties;
  for (Feature* link : links) {
    Party party = PartyFrom(FaceHeldBy(*link), former ? *former : *link->Get(LinkTarget), support);
    if (Feature* face = FaceLeftBy(*link, support)) party.heir = face;
    const auto same = std::ranges::find(parties, party.heir, &Party::heir);
    (same != parties.end() ? *same : parties.emplace_back(party)).links.push_back(link);
  }
  return parties;
}

// Takes places on the former geometry to its heir.
class Move {
public:
  Move(const Hold& from, Feature& heir, const std::optional<QORMathPoint>& clicked, const QORMathPlane& view)
      : from_(from), heir_(heir), shapes_(ShapesOf(heir)) {
    const auto isThere = [&](const Shape& shape) { return shape.Holds(*clicked); };
    const bool isClicked = clicked && std::ranges::any_of(shapes_, isThere);
    to_ = HoldAt(shapes_, isClicked ? *clicked : ClearOnMaterial(heir, HoldLike(shapes_, from).point, view));
  }

  // At the same distance from where the first one holds, to that side where the geometry is. Where that ends before,
  // well within it.
  Hold operator()(const QORMathPoint& point) const {
    const QORMathVector way = TurnedOver(point - from_.point, from_.outward, to_.outward);
    const auto missed = [&](const QORMathPoint& wanted) { return HoldAt(shapes_, wanted).point.DistanceTo(wanted); };
    const QORMathPoint ahead = to_.point + way, back = to_.point - way;
    const QORMathPoint wanted = missed(back) < missed(ahead) - QORFunctionEpsg() ? back : ahead;
    const Hold hold = HoldAt(shapes_, wanted);
    return QORIsNoLength(missed(wanted)) ? hold : HoldAt(shapes_, WithinFace(heir_, hold.point));
  }

private:
  Hold from_, to_;
  Feature& heir_;
  std::vector<Shape> shapes_;
};

// Also when it has gone already.
std::optional<QORMathPoint> PlaceOn(Feature& former, const Feature* annotation) {
  const Feature* drawing = annotation ? annotation->Get(Drawing) : nullptr;
  for (const Feature* link : drawing ? AllLinksOf(*drawing) : Features()) {
    if (HasFace(former, FaceHeldBy(*link))) return HeldPointInSpace(*link);
    if (FaceLeftBy(*link, former)) return link->Get(LeftPoint);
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

// Where faces have only gone, the arrows to them go too, as long as there is another one.
void RemoveArrowsWithoutFace(const Feature& drawing, Feature& former, Feature& support) {
  if (!LiesWithin(support, former)) return;
  Features arrows = AllLeadersOf(drawing);
  const auto pointsAt = [](Feature& ttrs) {
    return [&](const Feature* arrow) { return LinkOf(*arrow) && HasFace(ttrs, FaceHeldBy(*LinkOf(*arrow))); };
  };
  if (std::ranges::none_of(arrows, pointsAt(support))) return;
  for (Feature* arrow : arrows)
    if (pointsAt(former)(arrow) && !pointsAt(support)(arrow) && arrow->Items(LeadersOf).empty()) arrow->Remove();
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

void KeepOnFace(Feature& link, Feature& support) {
  const Feature* face = FaceHeldBy(link);
  link.Set(LinkTarget, &support);
  HoldOnFace(link, face);
}

void GoTo(Feature& link, Feature& support) {
  const Feature* face = FaceHeldBy(link);
  link.Set(LeftPoint, HeldPointInSpace(link));
  link.Set(WasClicked, HoldsWhereClicked(link));
  link.Set(LeftFace, face ? face->Number() : 0);
  link.Set(LinkTarget, &support);
}

// As if the user had clicked there.
void KeepWhereHeld(const Feature& guide) {
  if (const TargetOfLink target(guide); target.Resolves()) NoteClick(DrawingAbove(guide), target.Held().point);
}

void FindHolds(HoldsOfLinks& holds, Party& party, const Feature& drawing, const Arrival& arrival) {
  const Feature& first = *GuideAmong(party.links, drawing);
  const std::optional<QORMathPoint> placeOfLeader = PlaceOn(*party.left, arrival.leader);
  const Hold from = FormerHoldAt(*party.left, placeOfLeader.value_or(HeldPointInSpace(first)));
  const std::vector<Shape> shapes = ShapesOf(*party.heir);
  const Move move(from, *party.heir, arrival.clicked, PlaneOfDrawing(drawing));
  const auto comesBack = [&](const Feature& link) { return FaceLeftBy(link, *party.heir) != nullptr; };
  for (const Feature* link : party.links)
    holds[link] = comesBack(*link) ? HoldAt(shapes, link->Get(LeftPoint)) : move(HeldPointInSpace(*link));
  party.isClicked = arrival.clicked || (comesBack(first) && first.Get(WasClicked));
}

void Arrive(const Party& party, const HoldsOfLinks& holds, const Feature& drawing) {
  for (Feature* link : party.links) HoldLinkAt(*link, PlaneOfDrawing(drawing).To2D(holds.at(link).point), party.heir);
  if (party.isClicked) KeepWhereHeld(*GuideAmong(party.links, drawing));
}

Standoff StandoffOf(const Feature& drawing, const Feature& guide, const Hold& hold) {
  return {drawing, HeldPointOf(guide) + guide.Get(SteppedAside), WaySeenIn(PlaneOfDrawing(drawing), hold.outward)};
}

void StandLike(Feature& drawing, Feature& guide, const Standoff& former, const Hold& hold, bool comesBack) {
  const QORMathVector2D outward = WaySeenIn(PlaneOfDrawing(drawing), hold.outward);
  MoveDrawing(drawing, former.PositionAt(drawing, HeldPointOf(guide), outward) - drawing.Get(DrawingPosition));
  if (StandsOnSurface(drawing)) TurnDrawingTo(drawing, former.AngleAt(outward));
  StandOnTarget(drawing);
  const bool isFree = comesBack && !CoversText(drawing);
  guide.Set(SteppedAside, isFree ? QORMathVector2D() : MakeRoom(drawing, outward, comesBack));
  if (!comesBack && !HoldsWhereClicked(guide)) KeepClearWithinFace(drawing);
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

  // Of the geometry, as deep in the view and as far out.
  static QORMathPoint MiddleBeside(const std::vector<Shape>& shapes, const Feature& annotation, const Hold& hold) {
    const Shape* shape = NearestOf(shapes, hold.point);
    if (!shape) return hold.point;
    const QORMathVector normal = PlaneOfDrawing(*annotation.Get(Drawing)).GetNormal();
    return hold.point + Across(Across(shape->Centre() - hold.point, normal), hold.outward);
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
      const QORMathPoint held = HoldAt(shapes_, wanted).point;
      const QORMathPlane plane = PlaneOfDrawing(*each.copy->Get(Drawing));
      missed += OnMaterial(*GuideOf(*each.copy)->Get(LinkTarget), held, plane).DistanceTo(wanted);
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
    RemoveArrowsWithoutFace(*drawing, *former, *support);
  }
  const Features links = LinksLeftBehind(annotation, former);
  if (links.empty()) return true;
  Feature& guide = *GuideAmong(links, *drawing);
  const bool stays = StaysOnFace(guide, *support, arrival.clicked), comesBack = FaceLeftBy(guide, *support);
  const Hold before = FormerHoldAt(*guide.Get(LinkTarget), HeldPointInSpace(guide));
  const Standoff stand = StandoffOf(*drawing, guide, before);

  Features staying, going;
  for (Feature* link : links) (StaysOnFace(*link, *support, arrival.clicked) ? staying : going).push_back(link);
  HoldsOfLinks holds;
  for (const Feature* link : staying) holds[link] = HoldAt(ShapesOf(*FaceHeldBy(*link)), HeldPointInSpace(*link));
  std::vector<Party> parties = PartiesOf(going, former, *support);
  for (Party& party : parties) FindHolds(holds, party, *drawing, arrival);

  // All go before one holds anew: none may follow to a place that it has noted on the former geometry.
  for (Feature* link : staying) KeepOnFace(*link, *support);
  for (Feature* link : going) GoTo(*link, *support);
  for (const Party& party : parties) Arrive(party, holds, *drawing);
  const Hold& hold = holds[&guide];
  const bool isFree = stays && !CoversText(*drawing);
  if (!isFree && !LinkToMaster(*drawing)) StandLike(*drawing, guide, stand, hold, comesBack);
  BringIntoPlane(annotation, guide, hold.point);
  drawing->Announce(Change::Modified);
  return true;
}

bool StandLikeSource(Feature& copy, const Feature& source) {
  if (!copy.Is(AnnotationType) || !copy.Get(Drawing) || !source.Get(Drawing)) return false;
  Feature& drawing = *copy.Get(Drawing);
  const Features links = LinksToGeometryOf(drawing), formerLinks = LinksToGeometryOf(*source.Get(Drawing));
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
  StandLike(drawing, *guide, StandoffOf(*source.Get(Drawing), *from, hold), hold, true);
  return true;
}

void PointLikeSource(const Feature& copy, const Feature& source) {
  const Feature& drawing = *copy.Get(Drawing);
  const Features links = LinksToGeometryOf(drawing), formerLinks = LinksToGeometryOf(*source.Get(Drawing));
  if (links.size() != formerLinks.size()) return;
  for (std::size_t each = 0; each < links.size(); ++each) {
    Feature &former = *formerLinks[each]->Get(LinkTarget), &support = *links[each]->Get(LinkTarget);
    Feature* face = FaceHeldBy(*formerLinks[each]);
    Feature& heir = HasFace(support, face) ? *face : *PartyFrom(face, former, support).heir;
    if (HasFace(heir, FaceHeldBy(*links[each]))) continue;
    const TargetOfLink target(*formerLinks[each]);
    const QORMathPoint held = target.Resolves() ? target.Held().point : HeldPointInSpace(*formerLinks[each]);
    const Hold from = FormerHoldAt(former, held);
    const Move move(from, heir, {}, PlaneOfDrawing(drawing));
    HoldLinkAt(*links[each], PlaneOfDrawing(drawing).To2D(move(from.point).point), &heir);
  }
}

void StayWhereClicked(const Feature& annotation) {
  if (HoldsOnGeometry(annotation)) KeepWhereHeld(*GuideOf(annotation));
}

void ShowLikeSources(std::span<const Pasted> group, bool firstStays) { Picture(group, firstStays).Show(); }

}  // namespace host::zeq
