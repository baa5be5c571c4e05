#include "drafting/NumberOfFeatures.h"

#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/Masters.h"
#include "model/Archive.h"

namespace host {
namespace {

const UndeclaredKeys counted{&EqualFeatures};

int NumberOf(const Feature& drawing) {
  return drawing.Is(DimensionDrawingType) || drawing.Is(FrameDrawingType) ? drawing.Get(EqualFeatures) : 0;
}

int NumberOfMaster(const Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  if (!link) return 0;
  const Feature& master = *MasterBehind(*link);
  const int number = NumberOf(master);
  return number ? number : NumberOfMaster(master);
}

bool HasTextInItsPlace(const Feature& drawing) {
  return drawing.Is(FrameDrawingType)
             ? !drawing.Get(TextAboveFrame).IsEmpty()
             : !drawing.Get(dim::TextBefore).IsEmpty() || !drawing.Get(dim::TextAbove).IsEmpty();
}

}  // namespace

int OwnNumberOf(const Feature& drawing) {
  const int number = NumberOf(drawing);
  return number > 1 && !HasTextInItsPlace(drawing) && NumberOfMaster(drawing) != number ? number : 0;
}

}  // namespace host
