#include "drafting/Crowding.h"

#include <algorithm>
#include <map>

#include "component/Session.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/LeaderStore.h"
#include "model/Archive.h"
#include "model/Settling.h"

namespace host {
namespace {

struct Detour {
  QORMathVector2D way;
  QORMathPoint2D to;
};
constexpr Attribute<Detour> DetourOfDrawing{"Detour"};
const UndeclaredKeys ofDetour{&DetourOfDrawing};

struct AllCarried : std::map<unsigned, QORHandle<Feature>> {};  // by their numbers, the oldest first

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
  const bool isDimension = drawing.Is(DimensionDrawingType);
  isDimension ? StepFurtherOff(drawing) : StepAsideOnLink(drawing);
  if (isDimension) NoteStance(drawing);
  const QORMathVector2D way = drawing.Get(DrawingPosition) - position;
  if (!QORIsNoLength(way.Norm())) drawing.Set(DetourOfDrawing, {way, drawing.Get(DrawingPosition)});
}

void KeepApart() {
  AllCarried& carried = InSession<AllCarried>();
  const AllCarried all = carried;
  for (const auto& [number, drawing] : all) {
    if (!drawing->Father()) continue;
    const Cover own(*drawing);
    const auto neighbours = CoversNear(*drawing, own);
    const Cover* before = CoverBefore(*drawing);
    if (!neighbours || !before) continue;
    const Features group = GroupOf(MasterOfAll(*drawing), &HasPlaceBesideMaster);
    const auto hasComeInWay = [&](const Cover* other) {
      const bool isAskedNext = other->drawing->Number() > number && all.contains(other->drawing->Number());
      if (isAskedNext || std::ranges::count(group, other->drawing)) return false;
      const Contact contact = ContactOf(own, *other);
      const Cover* otherBefore = contact == Contact::None ? nullptr : CoverBefore(*other->drawing);
      return otherBefore && contact > ContactOf(*before, *otherBefore);
    };
    if (std::ranges::any_of(*neighbours, hasComeInWay)) GiveWay(GuideOf(*drawing));
  }
  carried.clear();
}

}  // namespace

void NoteCarried(Feature& drawing) {
  if (AfterUpdate(&KeepApart)) InSession<AllCarried>().try_emplace(drawing.Number(), &drawing);
}

bool IsCarried(const Feature& drawing) { return InSession<AllCarried>().contains(drawing.Number()); }

void NoteTurned(Feature& drawing) {
  AfterUpdate(&KeepApart);
  InSession<AllCarried>().try_emplace(drawing.Number(), &drawing);
}

void TakeBackDetour(Feature& drawing) {
  if (!drawing.Find(DetourOfDrawing)) return;
  const Detour detour = drawing.Get(DetourOfDrawing);
  drawing.Set(DetourOfDrawing, {});
  if (!QORIsNoLength(drawing.Get(DrawingPosition).DistanceTo(detour.to))) return;
  MoveDrawing(drawing, -detour.way);
  if (drawing.Is(DimensionDrawingType)) NoteStance(drawing);
}

}  // namespace host
