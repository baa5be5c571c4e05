#include "drafting/Crowding.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include "component/Session.h"
#include "drafting/ArrowEnds.h"
#include "drafting/BesideParts.h"
#include "drafting/BetterPlace.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Critic.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/DimensionOrder.h"
#include "drafting/DimensionStance.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/LineOfSize.h"
#include "drafting/Masters.h"
#include "drafting/PartInView.h"
#include "drafting/RoomAtValue.h"
#include "drafting/RoomForArrow.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TextStore.h"
#include "geometry/FormerGeometry.h"
#include "geometry/ProductStore.h"
#include "model/Archive.h"
#include "model/Attempt.h"
#include "model/Settling.h"
#include "model/Watcher.h"

namespace host {
namespace {

// What of the part disturbed it already where it stood before that, as `Disturbance` bits: there it doesn't mind.
constexpr Attribute<int> DisturbedBefore{"DisturbedBefore"};
constexpr Attribute<bool> PutByHand{"PutByHand"};
const UndeclaredKeys ofCrowding{&DisturbedBefore, &PutByHand};

// By their numbers.
struct AllCarried : std::map<unsigned, QORHandle<Feature>> {};
struct AllMoved : std::map<unsigned, QORHandle<Feature>> {};
struct AllLonger : std::set<unsigned> {};  // sizes
struct AllGrownByHand : std::map<unsigned, QORHandle<Feature>> {};

// Drawings whose places another part hides, or has hidden: an undo may bring that back.
class HiddenHolds : Watcher {
public:
  void Add(Feature& drawing) { drawings_.emplace(drawing.Number(), &drawing); }
  std::map<unsigned, Feature*> All() const { return drawings_; }

private:
  void Changed(Feature&) override {}
  void Settled() override {}
  void Closing() override {
    std::erase_if(drawings_, [](const auto& each) { return each.second->IsNull(); });
  }

  std::map<unsigned, Feature*> drawings_;  // by their numbers
};

// What is one with its master goes aside with that.
Feature& GuideOf(Feature& drawing) {
  const Feature* link = StandsInLine(drawing) ? nullptr : OwnLinkToMaster(drawing);
  return link ? GuideOf(*MasterBehind(*link)) : drawing;
}

// They stay where that wouldn't be enough.
bool GetsRoomFromOthers(Feature& drawing) {
  QORAttempt attempt;
  MoveOthersAside(drawing);
  return IsClear(drawing) && HasFreeSurface(drawing) && SUCCEEDED(attempt.KeepIf(S_OK));
}

// They run where they must: what they have come upon goes elsewhere.
void ClearExtensionLines(Feature& dimension) {
  for (Feature* other : OnExtensionLinesOf(dimension)) GoElsewhere(*other);
}

void GiveWayWithLines(Feature& dimension) {
  GiveWayInOrder(dimension);
  ClearExtensionLines(dimension);
}

void GiveWay(Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return GiveWayWithLines(drawing);
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  // A symbol belongs on its surface, and gets a leader only where nothing else can go.
  const bool isSymbol = StandsOnSurface(drawing);
  const bool hasRoom = isSymbol && (SlidesNearby(drawing) || GetsRoomFromOthers(drawing));
  hasRoom ? NoteDetour(drawing, drawing.Get(DrawingPosition) - position) : GiveWayOnLink(drawing);
  if (isSymbol && !StandsOnSurface(drawing)) NoteHidden(drawing);
  TurnOffHoles(drawing);
}

bool LeadTheSameWay(const QORMathVector2D& one, const QORMathVector2D& other) {
  return one * other > 0 && std::abs(one.Normalized() * other.Normalized().Turned(QORPI / 2)) < QORFunctionEpsg();
}

// What has made room does so on the same side as before, unless it is in the way there by now, or would go where it has
// stood at first. Where its geometry has stayed, it goes no further off than before.
void GiveWayAgain(Feature& drawing, const auto& isInWay) {
  const std::optional<Detour> former = TakeFormerDetour(drawing);
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  GiveWay(drawing);
  if (!former || StandsOnSurface(drawing)) return;
  const QORMathVector2D way = drawing.Get(DrawingPosition) - position;
  if (IsFirstWayAside(drawing, way)) return;
  const bool isFurther = way.Norm() > former->way.Norm() + QORFunctionEpsg();
  const bool hasStayed = QORIsNoLength(former->to.DistanceTo(position + former->way));
  if (LeadTheSameWay(way, former->way) && !(isFurther && hasStayed)) return;
  QORAttempt attempt;
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  MoveGroup(group, former->way - way);
  NoteDetour(drawing, former->way - way);
  attempt.KeepIf(OkIf(std::ranges::none_of(group, [&](Feature* each) { return isInWay(*each); })));
}

void LeaveParts(Feature& drawing) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  StandBesideParts(drawing);
  NoteDetour(drawing, drawing.Get(DrawingPosition) - position);
}

// Where a change has lifted it off, and has left room there.
bool StandsOnSurfaceAgain(Feature& drawing) {
  if (!drawing.Is(RoughnessDrawingType) || StandsOnSurface(drawing)) return false;
  QORAttempt attempt;
  StandReadablyOnTarget(drawing);
  return StandsOnSurface(drawing) && HasFreeSurface(drawing) && IsClear(drawing) && SUCCEEDED(attempt.KeepIf(S_OK));
}

// The later ones give way: first stands what the user has put there, and then the oldest.
using Rank = std::pair<bool, unsigned>;
Rank RankOf(Feature& drawing) { return {!GuideOf(drawing).Get(PutByHand), drawing.Number()}; }

bool KeepInLines() {
  Features moved;
  for (const auto& [number, drawing] : std::exchange(InSession<AllMoved>(), {})) moved.push_back(&*drawing);
  return KeepInLineOfSize(moved);
}

// Of the sizes, those that can go further out, and those whose values it runs through.
Features NeighboursOf(const Feature& drawing, const Cover& place) {
  return DrawingsNear(drawing, place, [&](const Cover& each) {
    return !each.drawing->Is(DimensionDrawingType) || MayGoFurtherOut(*each.drawing) || RunsThrough(place, each);
  });
}

// By itself, or in line with a size: when a hole grows, its value stays, and the end of the line moves.
bool MovesWithGeometry(const Feature& drawing, const AllMoved& moved) {
  if (!StandsInLine(drawing)) return !LinkToMaster(drawing);
  return moved.contains(MasterBehind(*OwnLinkToMaster(drawing))->Number());
}

// What stands beside it may be why it had made room.
void CallBack(Feature& drawing) {
  TakeBackDetour(drawing);
  for (Feature* each : GroupOf(drawing, &HasPlaceBesideMaster)) {
    if (each != &drawing) FollowLinks(*each);
    InSession<AllCarried>().try_emplace(each->Number(), each);
  }
}

// Only what the other one touches, or with which it is read badly: whoever is asked is no reason for others to stay
// away.
void AskToGiveWay(Feature& neighbour, const Feature& other) {
  const Cover &own = CoverNow(neighbour), &place = CoverNow(other);
  const bool isDisturbed = ContactOf(place, own) != Contact::None || ComplaintsAbout(own, place) >= MostBearable;
  if (isDisturbed && !GuideOf(neighbour).Get(PutByHand))
    InSession<AllCarried>().try_emplace(neighbour.Number(), &neighbour);
}

// What has made room for one that moves with its geometry looks for its place anew, and does so again when that one is
// back. All others move with drawings, and could call each other back for ever.
void CallBackNeighbours() {
  const AllMoved& moved = InSession<AllMoved>();
  for (const auto& [number, drawing] : moved) {
    const Cover* before = CoverBefore(*drawing);
    // Back beside the value of its size, it may have another place there than before.
    if (before && HangsOnValue(*drawing) && CoversText(*drawing)) InSession<AllCarried>().try_emplace(number, drawing);
    if (!before || drawing->Is(DimensionDrawingType) || !MovesWithGeometry(*drawing, moved)) continue;
    for (Feature* neighbour : NeighboursOf(*drawing, Cover(*before)))
      if (HasMadeRoom(*neighbour) && !IsCarried(*neighbour) && !HasLostHold(*neighbour)) CallBack(*neighbour);
    // What stands in line may have followed its size before that was known to move. It has hardly a way aside.
    const bool isInLine = StandsInLine(*drawing);
    if (isInLine && !IsBackWithTarget(*OwnLinkToMaster(*drawing))) InSession<AllCarried>().try_emplace(number, drawing);
    if (!isInLine && IsCarried(*drawing)) continue;
    // Two that have moved the same way stand to each other as before, unless one has made room for the other meanwhile.
    for (Feature* neighbour : NeighboursOf(*drawing, Cover(*drawing)))
      if (!moved.contains(neighbour->Number()) || RunsThrough(CoverNow(*drawing), CoverNow(*neighbour)))
        AskToGiveWay(*neighbour, *drawing);
  }
}

// What stands beside one drawing may touch.
Contact ContactInGroup(const Cover& one, const Cover& other) {
  return RunsThrough(one, other) || RunsThrough(other, one) ? Contact::LineThroughText : Contact::None;
}

// It covers what it didn't cover before, or not as badly, and what doesn't have to give way itself. Back from where it
// has made room, it doesn't wait for others to do so.
bool HasComeInWay(Feature& drawing, const AllCarried& all, const Cover* (*coverBefore)(const Feature&) = &CoverBefore) {
  const Cover own(drawing);
  const auto neighbours = CoversNear(drawing, own);
  const Cover* before = coverBefore(drawing);
  if (!neighbours || !before) return false;
  const bool hasMadeRoom = IsBackFromDetour(GuideOf(drawing));
  const Features group = GroupOf(FirstMasterOf(drawing), &HasPlaceBesideMaster);
  return std::ranges::any_of(*neighbours, [&](const Cover* other) {
    const auto contactOf = std::ranges::count(group, other->drawing) ? &ContactInGroup : &ContactOf;
    const Contact contact = contactOf(own, *other);
    if (contact == Contact::None) return false;
    const auto asked = all.find(other->drawing->Number());
    // An arrow stays where it is: only the size can get its line off that. Nor does an extension line go elsewhere for
    // what isn't a size.
    const bool isPassed = !own.drawing->Is(DimensionDrawingType) && LiesOnExtensionLineOf(*other, own);
    const bool hasToGo = hasMadeRoom || isPassed || IsPointedAt(own, *other);
    if (!hasToGo && asked != all.end() && RankOf(*asked->second) > RankOf(drawing)) return false;
    const Cover* otherBefore = coverBefore(*other->drawing);
    return otherBefore && contact > contactOf(*before, *otherBefore);
  });
}

// What a reader has against it since this step, beside drawings that won't give way themselves, as extension lines
// can't.
double NewComplaintsAbout(Feature& drawing) {
  const Cover &own = CoverNow(drawing), *before = CoverBeforeStep(drawing);
  const Features others = DrawingsNear(drawing, own, [&](const Cover& each) { return ComplaintsAbout(own, each) > 0; });
  if (!before || others.size() > MostAsked) return 0;
  double sum = 0;
  for (Feature* other : others) {
    const Cover *now = &CoverNow(*other), *otherBefore = CoverBeforeStep(*other);
    const bool staysThere = LeadsPastArrowOf(*now, own) || StandsInLine(*other) || !HasItsTurnAfter(*other, drawing);
    if (otherBefore && staysThere)
      sum += std::max(ComplaintsAbout(own, *now) - ComplaintsAbout(*before, *otherBefore), 0.0);
  }
  return sum;
}

bool GetsBackIntoLine(Feature& drawing) {
  QORAttempt attempt;
  GiveWayOnLink(drawing);
  const bool isLegible = PointsAlongLine(drawing) && IsClear(drawing) && !CrossesLeaders(drawing);
  return isLegible && SUCCEEDED(attempt.KeepIf(S_OK));
}

// Its size may have turned, so that it no longer continues the line of that.
void StandReadablyWithSize(Feature& drawing) {
  if (!IsPutByHand(drawing) && StandsInLine(drawing) && !PointsAlongLine(drawing) && !GetsBackIntoLine(drawing))
    FindBetterPlaceWithSize(drawing);
  KeepToValue(drawing, PlaceAtValue::Uncovered);
}

// What runs where it must, as an extension line does and what stands in line with a size, may have come upon these.
Features DisturbedBy(Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return PointingAtExtensionLinesOf(drawing);
  if (!StandsInLine(drawing)) return {};
  const Cover own(drawing);
  return DrawingsNear(drawing, own, [&](const Cover& each) { return ComplaintsAbout(each, own) >= MostBearable; });
}

// As it would find its place if it were made now, if that makes it clearer.
void PointClearlyAgain(Feature& drawing) {
  const double complaints = NewComplaintsAbout(drawing);
  if (complaints < MostBearable) return;
  if (StandsInLine(drawing)) return void(IsPutByHand(drawing) || GetsBackIntoLine(drawing));
  QORAttempt attempt;
  FindRoomAnew(drawing);
  attempt.KeepIf(OkIf(NewComplaintsAbout(drawing) <= complaints - LeastRelief));
}

// Not only close by.
bool HasTextOver(const PartInView& part, const Cover& place) {
  const auto isUnder = [&](const Area& area) { return Overlap(area, place.text); };
  return std::ranges::any_of(part.holes, isUnder) ||
         std::ranges::any_of(part.edges, [&](const Segment2D& edge) { return isUnder(AreaOf(edge)); });
}

// A bit for each way in which it does: over an edge less than in a hole.
enum Disturbance { OnEdge = 1, InHole = 2, ThroughHole = 4, UnderText = 8 };

int DisturbanceBy(const PartInView& part, const Cover& place) {
  return (LiesOn(part, place) ? OnEdge : 0) | (LiesInHole(part, place) ? InHole : 0) |
         (RunsThroughHole(part, place) ? ThroughHole : 0) | (HasTextOver(part, place) ? UnderText : 0);
}

// With its hole or pin: where the size was, that would look like a strange one, and nobody can tell what disturbed it.
bool HasLeftCentre(const Cover& own, const Cover& before) {
  if (!own.drawing->Is(DimensionDrawingType) || own.arrowEnds.size() < 2 || before.arrowEnds.size() < 2) return false;
  const auto centreOf = [](const Cover& size) {
    return size.arrowEnds[0] + (size.arrowEnds[1] - size.arrowEnds[0]) * 0.5;
  };
  return !QORIsNoLength(centreOf(own).DistanceTo(centreOf(before)));
}

// Whether the part has come in the way of a drawing that the program has placed.
class PartsThatChanged {
public:
  bool HaveComeUnder(Feature& drawing) {
    const bool isLonger = IsLonger(drawing);
    const Cover* before = former_.DiffersFromNow() || isLonger ? CoverBefore(drawing) : nullptr;
    if (!(before || isLonger) || &GuideOf(drawing) != &drawing || IsPutByHand(drawing)) return false;
    const Cover own(drawing);
    // A new one has found its place with a shorter text.
    if (!before) return DisturbanceBy(now_.Under(own), own);
    if (IsAboutNoPlace(drawing)) return now_.HaveAnyUnder(own) && !before_.HaveAnyUnder(*before);
    const int now = DisturbanceBy(now_.Under(own), own);
    const int known = !now                          ? 0
                      : HasLeftCentre(own, *before) ? OnEdge | UnderText
                                                    : DisturbanceBy(before_.Under(*before), *before);
    return now & ~known & ~(IsBackFromDetour(drawing) ? drawing.Get(DisturbedBefore) : 0);
  }
  // An edge lies there now, and none did before.
  bool HaveComeToArrowOf(Feature& drawing) {
    if (!former_.DiffersFromNow() || AllLeadersOf(drawing).empty()) return false;
    const Cover &own = CoverNow(drawing), *before = CoverBefore(drawing);
    return before && HasArrowAtEdge(now_.EdgesUnderText(own), own) &&
           !HasArrowAtEdge(before_.EdgesUnderText(*before), *before);
  }
  // It is about to leave its own place, and may come back.
  void NoteDisturbance(Feature& drawing) {
    const Cover* before = former_.DiffersFromNow() && !HasMadeRoom(drawing) ? CoverBefore(drawing) : nullptr;
    if (before && !IsBackFromDetour(drawing))
      drawing.Set(DisturbedBefore, DisturbanceBy(before_.Under(*before), *before));
  }
  Features DrawingsNearby() const { return DrawingsNearChange(former_); }
  // The arrows, and the sizes that stand on walls.
  void LeadIntoSight() const {
    std::map<unsigned, Feature*> drawings = InSession<HiddenHolds>().All();
    for (Feature* hidden : drawings | std::views::values)
      if (hidden->Father() && hidden->Is(DimensionDrawingType)) ReturnIntoSight(*hidden);
    for (Feature* drawing : DrawingsWithArrowsNearChange(former_)) drawings.emplace(drawing->Number(), drawing);
    for (Feature* drawing : drawings | std::views::values) {
      if (!drawing->Father()) continue;
      if (drawing->Is(DimensionDrawingType)) FollowFigure(*drawing);
      FollowLinks(*drawing);
      StandsOnSurfaceAgain(*drawing);
    }
  }

private:
  // Where very many get longer at once, as in another number format, none is asked.
  static bool IsLonger(const Feature& drawing) {
    const auto& all = InSession<AllLonger>();
    return all.size() <= Crowd && all.contains(drawing.Number());
  }

  FormerGeometry former_;
  PartsInView now_, before_{former_};
};

void KeepApart();

// Each change of a part is looked at once: what gives way moves others, and that asks again.
class PartChange : Watcher {
public:
  bool IsNew() { return std::exchange(isNew_, false); }

private:
  void Changed(Feature& feature) override {
    if (!feature.Is(FaceType) && !feature.Is(InstanceType)) return;
    isNew_ = true;
    AfterUpdate(&KeepApart);
  }
  void Settled() override {}
  void Closing() override {}

  bool isNew_ = false;
};

// Those that have made room there for a size that moves with its geometry.
Features SizesBesideMoved() {
  const auto hasMadeRoom = [](const Cover& each) {
    return each.drawing->Is(DimensionDrawingType) && HasMadeRoom(*each.drawing);
  };
  Features sizes;
  for (const auto& [number, drawing] : InSession<AllMoved>()) {
    const Cover* before = CoverBefore(*drawing);
    if (before && drawing->Is(DimensionDrawingType))
      std::ranges::copy(DrawingsNear(*drawing, Cover(*before), hasMadeRoom), std::back_inserter(sizes));
  }
  return sizes;
}

// What stays while the part changes under it, or has made room for what was there. What moves with its geometry and
// isn't carried is back where it was put.
void CallBackFromParts(PartsThatChanged& parts) {
  if (!InSession<PartChange>().IsNew()) return;
  parts.LeadIntoSight();
  Features drawings = parts.DrawingsNearby();
  std::ranges::copy(SizesBesideMoved(), std::back_inserter(drawings));
  for (Feature* drawing : drawings) {
    if (drawing->Is(DimensionDrawingType)) FollowFigure(*drawing);
    if (HasLostHold(*drawing) || StandsOnSurfaceAgain(*drawing)) continue;
    LeadArrowsBack(*drawing);
    if (IsCarried(*drawing) || InSession<AllMoved>().contains(drawing->Number())) continue;
    if (IsAboutNoPlace(*drawing)) {
      TakeBackDetour(*drawing);
      if (parts.HaveComeUnder(*drawing)) LeaveParts(*drawing);
    } else if (HasMadeRoom(*drawing)) {
      CallBack(*drawing);
    } else if (parts.HaveComeUnder(*drawing) || parts.HaveComeToArrowOf(*drawing) ||
               !(IsPutByHand(*drawing) || HasFreeSurface(*drawing))) {
      InSession<AllCarried>().try_emplace(drawing->Number(), drawing);
    }
  }
}

bool HasLeftItsLine(const Feature& drawing) {
  if (!drawing.Is(DimensionDrawingType) || !FigureOf(drawing) || !HasExtensionLines(drawing)) return false;
  const QORMathVector2D along = AlongLineOf(drawing);
  return HasValueBeyond(drawing, along) || HasValueBeyond(drawing, -along);
}

// What has grown where the user has put it stays, and what the program has placed beside it gives way. Only a value
// that no longer fits between the ends of its line may have to go from that of the next size.
void AskNeighboursOfGrown() {
  const auto isAny = [](const Cover&) { return true; };
  for (const auto& [number, drawing] : std::exchange(InSession<AllGrownByHand>(), {})) {
    if (HasLeftItsLine(*drawing)) InSession<AllCarried>().try_emplace(number, drawing);
    for (Feature* neighbour : DrawingsNear(*drawing, Cover(*drawing), isAny)) AskToGiveWay(*neighbour, *drawing);
  }
}

// After a change beside it, or of the size on which it hangs.
void StandReadably(Feature& drawing, PartsThatChanged& parts) {
  StandReadablyWithSize(drawing);
  if (parts.HaveComeToArrowOf(drawing)) LeadOffEdges(drawing);
  PointClearlyAgain(drawing);
  for (Feature* other : DisturbedBy(drawing)) PointClearlyAgain(*other);
}

// What gives way may send off others, and nothing proves that they always come to rest. Far more rounds than any update
// has taken: then rather a text on another than a program that hangs.
class Rounds : Watcher {
public:
  bool AreOver() { return ++number_ > Most; }

private:
  static constexpr int Most = 12;

  void Changed(Feature&) override {}
  void Settled() override { number_ = 0; }
  void Closing() override {}

  int number_ = 0;
};

void ForgetCarried() {
  ForgetFormerDetours();
  InSession<AllCarried>().clear();
  InSession<AllLonger>().clear();
}

// What has only tried other places was noted, too. It would try them again in each round, for ever.
void ForgetWhatHasStayed() {
  const auto hasStayed = [](const auto& each) { return !each.second->Father() || HasStayed(*each.second); };
  std::erase_if(InSession<AllMoved>(), hasStayed);
  std::erase_if(InSession<AllGrownByHand>(), hasStayed);
  BeginRound();
}

void KeepApart() {
  if (InSession<Rounds>().AreOver()) {
    InSession<AllMoved>().clear();
    InSession<AllGrownByHand>().clear();
    return ForgetCarried();
  }
  StandReadablyWhereTurned();
  ForgetWhatHasStayed();
  AskNeighboursOfGrown();
  CallBackNeighbours();
  PartsThatChanged parts;
  CallBackFromParts(parts);
  // What stands beside them has to follow first.
  if (KeepInLines()) return void(AfterUpdate(&KeepApart));
  const AllCarried all = InSession<AllCarried>();
  const auto isInWay = [&](Feature& drawing) {
    return HasComeInWay(drawing, all) || parts.HaveComeUnder(drawing) || !HasFreeSurface(drawing);
  };
  std::map<Rank, Feature*> inOrder;
  for (const auto& [number, drawing] : all)
    if (drawing->Father()) inOrder.emplace(RankOf(*drawing), &*drawing);
  for (Feature* drawing : inOrder | std::views::values) {
    Feature& guide = GuideOf(*drawing);
    if (isInWay(*drawing) && (!RepeatDetour(guide) || isInWay(*drawing))) {
      parts.NoteDisturbance(guide);
      GiveWayAgain(guide, isInWay);
      if (DetourOf(guide).Norm() > Nearby) LeaveLineForValue(guide);
    }
    // What hangs on it may have gone along since its own turn.
    for (Feature* each : GroupOf(*drawing, &HasPlaceBesideMaster))
      if (!all.contains(each->Number()) || !HasItsTurnAfter(*each, *drawing)) StandReadably(*each, parts);
  }
  Features reordered;
  for (Feature* drawing : inOrder | std::views::values)
    if (drawing->Is(DimensionDrawingType) && KeepInOrder(*drawing)) reordered.push_back(drawing);
  ForgetCarried();
  // Whatever has had its turn by now has to go once more.
  for (Feature* dimension : reordered) ClearExtensionLines(*dimension);
}

}  // namespace

void WatchParts() { InSession<PartChange>(); }

void NoteMoved(Feature& drawing) {
  if (AfterUpdate(&KeepApart)) InSession<AllMoved>().try_emplace(drawing.Number(), &drawing);
}

void NoteCarried(Feature& drawing) {
  if (AfterUpdate(&KeepApart)) InSession<AllCarried>().try_emplace(drawing.Number(), &drawing);
}

void NoteGrown(Feature& drawing) {
  if (drawing.Is(DimensionDrawingType) && AfterUpdate(&KeepApart)) InSession<AllLonger>().insert(drawing.Number());
  if (!GuideOf(drawing).Get(PutByHand)) return NoteCarried(drawing);
  if (AfterUpdate(&KeepApart)) InSession<AllGrownByHand>().try_emplace(drawing.Number(), &drawing);
}

bool IsCarried(const Feature& drawing) { return InSession<AllCarried>().contains(drawing.Number()); }

bool HasItsTurnAfter(Feature& drawing, Feature& other) { return IsCarried(drawing) && RankOf(drawing) > RankOf(other); }

void NoteTurned(Feature& drawing) {
  AfterUpdate(&KeepApart);
  InSession<AllCarried>().try_emplace(drawing.Number(), &drawing);
}

void NotePutByHand(Feature& drawing) {
  PointWhereAwayFromValue(drawing);
  if (drawing.Get(PutByHand)) return;
  drawing.Set(PutByHand, true);
  LetArrowStepAlone(drawing);
}

bool HasComeOverText(Feature& drawing) {
  return CoversText(drawing) && (!CoverBeforeStep(drawing) || HasComeInWay(drawing, {}, &CoverBeforeStep));
}

bool IsPutByHand(const Feature& drawing) { return drawing.Get(PutByHand); }

void ForgetPutByHand(Feature& drawing) { drawing.Set(PutByHand, false); }

void NoteHidden(Feature& drawing) { InSession<HiddenHolds>().Add(drawing); }

void NotePutElsewhere(Feature& dimension) {
  ForgetDetour(dimension);
  InSession<AllCarried>().erase(dimension.Number());
}

}  // namespace host
