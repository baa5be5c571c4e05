#include "drafting/Crowding.h"

#include <algorithm>
#include <map>

#include "component/Session.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/LeaderStore.h"
#include "model/Settling.h"

namespace host {
namespace {

struct Carried {
  Feature* drawing;
  DrawingBox former;
};
struct AllCarried : std::map<unsigned, Carried> {};  // by their numbers, the oldest first

void KeepApart() {
  const AllCarried all = std::exchange(InSession<AllCarried>(), {});
  for (const auto& [number, carried] : all) {
    if (!carried.drawing->Father()) continue;
    const Cover own(*carried.drawing);
    const auto hasComeInWay = [&](const Cover* other) {
      const auto place = all.find(other->drawing->Number());
      const bool isAskedNext = place != all.end() && place->first > number;
      const DrawingBox& before = place == all.end() ? other->text : place->second.former;
      return !isAskedNext && Overlap(own.text, other->text) && !Overlap(carried.former, before);
    };
    const auto neighbours = CoversNear(*carried.drawing, own);
    if (neighbours && std::ranges::any_of(*neighbours, hasComeInWay))
      carried.drawing->Is(DimensionDrawingType) ? GiveWayAsDimension(*carried.drawing)
                                                : GiveWayOnLink(*carried.drawing);
  }
}

}  // namespace

void NoteCarried(Feature& drawing, const DrawingBox& former) {
  if (AfterUpdate(&KeepApart)) InSession<AllCarried>().try_emplace(drawing.Number(), &drawing, former);
}

}  // namespace host
