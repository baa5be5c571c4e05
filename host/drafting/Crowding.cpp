#include "drafting/Crowding.h"

#include <algorithm>
#include <map>

#include "component/Session.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/DimensionPlace.h"
#include "drafting/Hook.h"
#include "drafting/LineOfSize.h"
#include "drafting/Masters.h"
#include "model/Archive.h"
#include "model/Settling.h"

namespace host {
namespace {

struct Detour {
  QORMathVector2D way;
  QORMathPoint2D to;
};
constexpr Attribute<Detour> DetourOfDrawing{"Detour"};
constexpr Attribute<bool> PutByHand{"PutByHand"};
const UndeclaredKeys ofCrowding{&DetourOfDrawing, &PutByHand};

// By their numbers.
struct AllCarried : std::map<unsigned, QORHandle<Feature>> {};
struct AllMoved : std::map<unsigned, QORHandle<Feature>> {};

// What is one with its master goes aside with that.
Feature& GuideOf(Feature& drawing) {
  const Feature* link = StandsInLine(drawing) ? nullptr : OwnLinkToMaster(drawing);
  return link ? GuideOf(*MasterBehind(*link)) : drawing;
}

Feature& MasterOfAll(Feature& drawing) {
  const Feature* link = OwnLinkToMaster(drawing);
  return link ? MasterOfAll(*MasterBehind(*link)) : drawing;
}

void GiveWay(Feature& drawing) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  if (drawing.Is(DimensionDrawingType)) {
    StepFurtherOff(drawing);
    NoteStance(drawing);
  } else if (!StepAsideOnLink(drawing)) {
    return;
  }
  const QORMathVector2D way = drawing.Get(DrawingPosition) - position;
  if (!QORIsNoLength(way.Norm())) drawing.Set(DetourOfDrawing, {way, drawing.Get(DrawingPosition)});
}

// The later ones give way: first stands what the user has put there, and then the oldest.
using Rank = std::pair<bool, unsigned>;
Rank RankOf(Feature& drawing) { return {!GuideOf(drawing).Get(PutByHand), drawing.Number()}; }

bool KeepInLines() {
  bool hasGoneBack = false;
  for (const auto& [number, drawing] : std::exchange(InSession<AllMoved>(), {}))
    if (drawing->Father()) hasGoneBack |= KeepInLineOfSize(*drawing);
  return hasGoneBack;
}

void KeepApart() {
  // What stands beside them has to follow first.
  if (KeepInLines()) return void(AfterUpdate(&KeepApart));
  const AllCarried all = InSession<AllCarried>();
  std::map<Rank, Feature*> inOrder;
  for (const auto& [number, drawing] : all)
    if (drawing->Father()) inOrder.emplace(RankOf(*drawing), &*drawing);
  for (const auto& [rank, drawing] : inOrder) {
    const Cover own(*drawing);
    const auto neighbours = CoversNear(*drawing, own);
    const Cover* before = CoverBefore(*drawing);
    if (!neighbours || !before) continue;
    const Features group = GroupOf(MasterOfAll(*drawing), &HasPlaceBesideMaster);
    const auto hasComeInWay = [&](const Cover* other) {
      const Contact contact = std::ranges::count(group, other->drawing) ? Contact::None : ContactOf(own, *other);
      if (contact == Contact::None) return false;
      const auto asked = all.find(other->drawing->Number());
      if (asked != all.end() && RankOf(*asked->second) > rank) return false;
      const Cover* otherBefore = CoverBefore(*other->drawing);
      return otherBefore && contact > ContactOf(*before, *otherBefore);
    };
    if (std::ranges::any_of(*neighbours, hasComeInWay)) GiveWay(GuideOf(*drawing));
  }
  InSession<AllCarried>().clear();
}

}  // namespace

void NoteMoved(Feature& drawing) {
  if (AfterUpdate(&KeepApart)) InSession<AllMoved>().try_emplace(drawing.Number(), &drawing);
}

void NoteCarried(Feature& drawing) {
  if (AfterUpdate(&KeepApart)) InSession<AllCarried>().try_emplace(drawing.Number(), &drawing);
}

void NoteGrown(Feature& drawing) {
  if (!GuideOf(drawing).Get(PutByHand)) NoteCarried(drawing);
}

bool IsCarried(const Feature& drawing) { return InSession<AllCarried>().contains(drawing.Number()); }

void NoteTurned(Feature& drawing) {
  AfterUpdate(&KeepApart);
  InSession<AllCarried>().try_emplace(drawing.Number(), &drawing);
}

void NotePutByHand(Feature& drawing) {
  if (!drawing.Get(PutByHand)) drawing.Set(PutByHand, true);
}

bool IsPutByHand(const Feature& drawing) { return drawing.Get(PutByHand); }

void TakeBackDetour(Feature& drawing) {
  if (!drawing.Find(DetourOfDrawing)) return;
  const Detour detour = drawing.Get(DetourOfDrawing);
  drawing.Set(DetourOfDrawing, {});
  if (!QORIsNoLength(drawing.Get(DrawingPosition).DistanceTo(detour.to))) return;
  MoveDrawing(drawing, -detour.way);
  if (drawing.Is(DimensionDrawingType)) NoteStance(drawing);
}

void ForgetDetour(Feature& copy) {
  if (copy.Find(DetourOfDrawing)) copy.Set(DetourOfDrawing, {});
}

}  // namespace host
