#include "knowledge/TurnedAway.h"

#include <map>

#include "annotation/AnnotationStore.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"
#include "dialog/Windows.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "drafting/Masters.h"
#include "geometry/ProductStore.h"
#include "knowledge/RuleReport.h"
#include "model/Archive.h"
#include "model/Journal.h"
#include "services/ReadableSide.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

enum class Hidden { No, SinceMade, SinceLater };
constexpr Attribute<Hidden> HiddenInView{"HiddenInView"};
// In a product, by any part, and still so.
constexpr Attribute<bool> HiddenSinceMade{"HiddenSinceMade"};
const UndeclaredKeys ofTurning{&HiddenInView, &HiddenSinceMade};

enum class By { ItsOwnPart, AnyPart };

// What stands on another annotation is read with that, and goes where that goes. A size that is 0 for now shows no
// direction in which to look for it.
bool IsHidden(Feature& annotation, By hiding) {
  const Feature *view = zeq::ViewOf(annotation), *drawing = annotation.Get(zeq::Drawing);
  if (!view || !IntactTTRS(zeq::MainSupportOf(annotation)) || LinkToMaster(*drawing)) return false;
  ReadableSide side = ReadableSide::Of(&annotation, zeq::PlaneOfView(*view).GetNormal());
  side.mustBeSeen = side.evenAsLines = true;
  side.isAlone = hiding == By::ItsOwnPart;
  const bool isPlaced = drawing->Is(DimensionDrawingType) ? side.demand.NearestNormal(side.towardsViewer).has_value()
                                                          : GuidingLinkOf(*drawing) != nullptr;
  return isPlaced && side.demand.Suits(side.towardsViewer) && !side.Suits(*view);
}

struct ByNumber {
  bool operator()(const Feature* one, const Feature* other) const { return one->Number() < other->Number(); }
};

// That the feature belongs to, or to its drawing.
Feature* AnnotationAround(Feature& feature) {
  const Feature* drawing = feature.Is(DrawingType) ? &feature : feature.Ancestor(DrawingType);
  return Feature::Of(drawing ? ShownBy(*drawing) : &feature, zeq::AnnotationType);
}

// With whether each is new. Whatever changes how a view shows geometry writes on the drawings that hold on that.
std::map<Feature*, bool, ByNumber> AnnotationsChanged() {
  std::map<Feature*, bool, ByNumber> annotations;
  for (const Journal::Entry& entry : TheJournal().InNoStep())
    if (Feature* annotation = AnnotationAround(*entry.feature))
      annotations[annotation] |= entry.sort == Journal::Entry::Sort::Life && entry.feature == annotation;
  return annotations;
}

bool IsHiddenInProduct(Feature& annotation) {
  return !PartOf(annotation.Document()) && IsHidden(annotation, By::AnyPart);
}

// A part that is mounted before it may be taken off again: only the report names that.
void TellTurnedAway() {
  std::vector<std::string> names;
  for (const auto& [annotation, isNew] : AnnotationsChanged()) {
    annotation->Set(HiddenSinceMade, (isNew || annotation->Get(HiddenSinceMade)) && IsHiddenInProduct(*annotation));
    const bool isHidden = IsHidden(*annotation, By::ItsOwnPart),
               wasHidden = annotation->Get(HiddenInView) != Hidden::No;
    if (isHidden == wasHidden) continue;
    annotation->Set(HiddenInView, !isHidden ? Hidden::No : isNew ? Hidden::SinceMade : Hidden::SinceLater);
    if (isHidden && !isNew) names.push_back(NameWithPart(*annotation));
  }
  if (names.empty()) return;
  QORDlgNotify::Show("TurnedAway", QORDlgNfyInformation, SentenceOn("TurnedAway", names),
                     ReportText("TurnedAway.Title"));
}

const Journal::BeforeEachStep lookForTurned{&TellTurnedAway};

}  // namespace

bool HasTurnedAway(Feature& annotation) {
  const bool hasTurned = annotation.Get(HiddenInView) == Hidden::SinceLater && IsHidden(annotation, By::ItsOwnPart);
  return hasTurned || (!annotation.Get(HiddenSinceMade) && IsHiddenInProduct(annotation));
}

}  // namespace host
