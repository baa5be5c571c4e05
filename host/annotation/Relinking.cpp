#include "annotation/Relinking.h"

#include <algorithm>
#include <map>

#include "annotation/AnnotationStore.h"
#include "annotation/CountedFeatures.h"
#include "annotation/Guide.h"
#include "annotation/Hold.h"
#include "drafting/Drawing.h"
#include "drafting/LeaderStore.h"
#include "drafting/LinkTargetInView.h"
#include "drafting/Masters.h"
#include "drafting/Standoff.h"
#include "geometry/Shape.h"
#include "model/Archive.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// What a link notes of the face that it leaves. When the link comes back to that face, it finds its place there again.
constexpr Attribute<int> LeftFace{"LeftFace"};
constexpr Attribute<QORMathPoint> LeftPoint{"LeftPoint"};
constexpr Attribute<bool> WasClicked{"WasClicked"};
const UndeclaredKeys ofLinks{&LeftFace, &LeftPoint, &WasClicked};

bool HasOnlyFacesOf(Feature& ttrs, Feature& whole) {
  const Features own = RGEsOf(ttrs), all = RGEsOf(whole);
  return &ttrs == &whole ||
         (!own.empty() && std::ranges::all_of(own, [&](Feature* rge) { return std::ranges::count(all, rge) > 0; }));
}

Features LinksLeftBehind(const Feature& annotation, Feature* former) {
  Features links = AllLinksOf(*annotation.Get(Drawing));
  std::erase_if(links, [&](const Feature* link) {
    Feature* target = Feature::Of(link->Get(LinkTarget), TTRSType);
    if (!target || (former && !HasOnlyFacesOf(*target, *former))) return true;
    if (target == former) return former == MainSupportOf(annotation);
    return std::ranges::any_of(annotation.Items(Supports),
                               [&](Feature* each) { return HasOnlyFacesOf(*target, *each); });
  });
  return links;
}

// The face of the TTRS on which the link has held before; null when there is none.
Feature* FaceLeftBy(const Feature& link, Feature& ttrs) {
  for (Feature* face : RGEsOf(ttrs))
    if (std::cmp_equal(link.Get(LeftFace), face->Number())) return face;
  return nullptr;
}

bool HasFace(Feature& ttrs, const Feature* face) { return std::ranges::count(RGEsOf(ttrs), face) > 0; }

// Whether the face of the link still belongs to the support. A click on that face tells a new place there.
bool StaysOnFace(const Feature& link, Feature& support, const std::optional<QORMathPoint>& clicked) {
  Feature* face = FaceHeldBy(link);
  return face && HasFace(support, face) && !(clicked && HoldsPoint(*face, *clicked));
}

// Links that leave one surface together, for the heir that has taken the place of that surface.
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
    to_ = isClicked ? HoldAt(shapes_, *clicked) : HoldLike(heir, from, view);
  }

  // The place on the heir is as far from the hold of the first link as the point was, on the side where the heir
  // extends. Where the heir ends before that distance, the place lies well within its face.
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

// Where the annotation holds on the former geometry or, when its link has gone from there already, has held.
std::optional<QORMathPoint> PlaceOn(Feature& former, const Feature* annotation) {
  const Feature* drawing = annotation ? annotation->Get(Drawing) : nullptr;
  for (const Feature* link : drawing ? AllLinksOf(*drawing) : Features()) {
    if (HasFace(former, FaceHeldBy(*link))) return HeldPointInSpace(*link);
    if (FaceLeftBy(*link, former)) return link->Get(LeftPoint);
  }
  return std::nullopt;
}

// A leader without a link that ends on the former geometry gets a link, so that the leader goes along.
void LinkFreeLeaders(const Feature& drawing, Feature& former) {
  const std::vector<Shape> shapes = FormerShapesOf(former);
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  for (Feature* leader : AllLeadersOf(drawing)) {
    const auto points = leader->Get(LeaderPoints);
    const QORMathPoint2D end = points.front();
    const QORMathPoint2D held = plane.To2D(HoldAt(shapes, plane.To3D(end)).point);
    if (LinkOf(*leader) || shapes.empty() || !QORIsNoLength(held.DistanceTo(end))) continue;
    MakeLink(*leader, PositionLinkType, former, QORAnchorOwnPoint);
    // Where the surface at which the arrow points is lost, the new link has taken the arrow to another surface.
    leader->Set(LeaderPoints, points);
  }
}

// When the support has only lost faces, the arrows to the lost faces go, as long as another arrow points at the
// support.
void RemoveArrowsWithoutFace(const Feature& drawing, Feature& former, Feature& support) {
  if (!HasOnlyFacesOf(support, former)) return;
  Features arrows = AllLeadersOf(drawing);
  const auto pointsAt = [](Feature& ttrs) {
    return [&](const Feature* arrow) { return LinkOf(*arrow) && HasFace(ttrs, FaceHeldBy(*LinkOf(*arrow))); };
  };
  if (std::ranges::none_of(arrows, pointsAt(support))) return;
  for (Feature* arrow : arrows)
    if (pointsAt(former)(arrow) && !pointsAt(support)(arrow) && arrow->Items(LeadersOf).empty()) arrow->Remove();
}

void KeepOnFace(Feature& link, Feature& support) {
  const Feature* face = FaceHeldBy(link);
  link.Set(LinkTarget, &support);
  HoldOnFace(link, face);
}

void GoTo(Feature& link, Feature& support) {
  const Feature* face = FaceHeldBy(link);
  link.Set(LeftPoint, HeldPointInSpace(link));
  link.Set(WasClicked, link.Get(PutByClick));
  link.Set(LeftFace, face ? face->Number() : 0);
  link.Set(LinkTarget, &support);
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

void Arrive(const Party& party, const HoldsOfLinks& holds, Feature& drawing) {
  for (Feature* link : party.links) HoldLinkAt(*link, PlaneOfDrawing(drawing).To2D(holds.at(link).point), party.heir);
  if (party.isClicked) NoteClick(drawing, holds.at(GuideAmong(party.links, drawing)).point);
}

Features FacesHeldBy(const Features& links) {
  Features faces;
  for (const Feature* link : links) faces.push_back(FaceHeldBy(*link));
  return faces;
}

// Where arrows to different surfaces have come to the same surface, only the first arrow stays.
void KeepArrowPerSurface(const Features& links, const Features& formerFaces) {
  const Features faces = FacesHeldBy(links);
  std::vector<std::size_t> arrows;
  for (std::size_t each = 0; each < links.size(); ++each) {
    Feature& arrow = *links[each]->Father();
    if (!arrow.Is(LeaderType) || !arrow.Items(LeadersOf).empty() || !formerFaces[each]) continue;
    const auto isSame = [&](std::size_t other) {
      return faces[each] == faces[other] && formerFaces[each] != formerFaces[other];
    };
    if (std::ranges::any_of(arrows, isSame))
      arrow.Remove();
    else
      arrows.push_back(each);
  }
}

}  // namespace

bool RelinkToSupport(Feature& annotation, Feature* former, const Arrival& arrival) {
  Feature* support = MainSupportOf(annotation);
  Feature* drawing = annotation.Get(Drawing);
  if (!support || !drawing) return support;
  if (former && former != support) {
    LinkFreeLeaders(*drawing, *former);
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
  const Features formerFaces = FacesHeldBy(links);
  HoldsOfLinks holds;
  for (const Feature* link : staying) holds[link] = HoldAt(ShapesOf(*FaceHeldBy(*link)), HeldPointInSpace(*link));
  std::vector<Party> parties = PartiesOf(going, former, *support);
  for (Party& party : parties) FindHolds(holds, party, *drawing, arrival);

  // All links get their new target before the first one holds there: none may follow to a place that it has noted on
  // the former geometry.
  for (Feature* link : staying) KeepOnFace(*link, *support);
  for (Feature* link : going) GoTo(*link, *support);
  for (const Party& party : parties) Arrive(party, holds, *drawing);
  KeepArrowPerSurface(links, formerFaces);
  const Hold& hold = holds[&guide];
  if (!stays && !LinkToMaster(*drawing)) StandLike(*drawing, guide, stand, hold, comesBack);
  BringIntoPlane(annotation, guide, hold.point);
  drawing->Announce(Change::Modified);
  return true;
}

void PointLikeSource(const Feature& copy, const Feature& source) {
  const Feature& drawing = *copy.Get(Drawing);
  const Features links = LinksToGeometryOf(drawing), formerLinks = LinksToGeometryOf(*source.Get(Drawing));
  if (links.size() != formerLinks.size()) return;
  // The one arrow to a slot as a whole comes from outside, which may be another side of the copy's slot than of the
  // source's.
  if (drawing.Items(LeadersOf).size() == 1 && MeansOneFeature(copy, *TypicalMemberOf(MainSupportOf(copy)))) return;
  for (std::size_t each = 0; each < links.size(); ++each) {
    Feature &former = *formerLinks[each]->Get(LinkTarget), &support = *links[each]->Get(LinkTarget);
    Feature* face = FaceHeldBy(*formerLinks[each]);
    Feature& heir = HasFace(support, face) ? *face : *PartyFrom(face, former, support).heir;
    if (HasFace(heir, FaceHeldBy(*links[each]))) continue;
    const LinkTargetInView target(*formerLinks[each]);
    const QORMathPoint held = target.Resolves() ? target.Held().point : HeldPointInSpace(*formerLinks[each]);
    const Hold from = FormerHoldAt(former, held);
    const Move move(from, heir, {}, PlaneOfDrawing(drawing));
    HoldLinkAt(*links[each], PlaneOfDrawing(drawing).To2D(move(from.point).point), &heir);
  }
  KeepArrowPerSurface(links, FacesHeldBy(formerLinks));
}

}  // namespace host::zeq
