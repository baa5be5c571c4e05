#include "knowledge/TurnedAway.h"

#include <set>

#include "annotation/AnnotationStore.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"
#include "dialog/Windows.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "geometry/ProductStore.h"
#include "knowledge/RuleReport.h"
#include "model/Archive.h"
#include "model/Journal.h"
#include "services/ReadableSide.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A copy knows how its source was seen.
enum class Sight { NotJudged, Seen, HiddenFromStart, HiddenLater };
constexpr Attribute<Sight> SightInView{"SightInView"};
// In a product, by any part, and still so.
constexpr Attribute<bool> HiddenSinceMade{"HiddenSinceMade"};
const UndeclaredKeys ofTurning{&SightInView, &HiddenSinceMade};

enum class By { ItsOwnPart, AnyPart };

// A size that is 0 for now shows no direction in which to look for it.
bool IsHidden(Feature& annotation, By hiding) {
  const Feature *view = zeq::ViewOf(annotation), *drawing = annotation.Get(zeq::Drawing);
  if (!view || !IntactTTRS(zeq::MainSupportOf(annotation))) return false;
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

// Whatever changes how a view shows geometry writes on the drawings that hold on that.
std::set<Feature*, ByNumber> AnnotationsChanged() {
  std::set<Feature*, ByNumber> annotations;
  for (const Journal::Entry& entry : TheJournal().InNoStep())
    if (Feature* annotation = AnnotationAround(*entry.feature)) annotations.insert(annotation);
  return annotations;
}

bool IsHiddenInProduct(Feature& annotation) {
  return !PartOf(annotation.Document()) && IsHidden(annotation, By::AnyPart);
}

Sight JudgedAnew(Feature& annotation, Sight former) {
  if (!IsHidden(annotation, By::ItsOwnPart)) return Sight::Seen;
  return former == Sight::NotJudged ? Sight::HiddenFromStart : former == Sight::Seen ? Sight::HiddenLater : former;
}

// What stands on another annotation is read with that, and goes where that goes. A part that is mounted before it may
// be taken off again: only the report names that. Lost geometry is looked for once it is back.
void TellTurnedAway() {
  std::vector<std::string> names;
  for (Feature* annotation : AnnotationsChanged()) {
    if (Feature* support = zeq::MainSupportOf(*annotation); support && HasLostGeometry(*support)) continue;
    const Sight former = annotation->Get(SightInView), sight = JudgedAnew(*annotation, former);
    annotation->Set(HiddenSinceMade,
                    (former == Sight::NotJudged || annotation->Get(HiddenSinceMade)) && IsHiddenInProduct(*annotation));
    annotation->Set(SightInView, sight);
    if (sight != former && sight == Sight::HiddenLater && !zeq::MasterOf(*annotation))
      names.push_back(NameWithPart(*annotation));
  }
  if (names.empty()) return;
  QORDlgNotify::Show("TurnedAway", QORDlgNfyInformation, SentenceOn("TurnedAway", names),
                     ReportText("TurnedAway.Title"));
}

const Journal::BeforeEachStep lookForTurned{&TellTurnedAway};

}  // namespace

bool HasTurnedAway(Feature& annotation) {
  if (zeq::MasterOf(annotation)) return false;
  const Sight sight = annotation.Get(SightInView);
  const Feature* size = Feature::Of(annotation.Get(zeq::Drawing), DimensionDrawingType);
  // Another part may cover what a mere distance leads to, such as an axis.
  const bool mustBeSeen = size || sight == Sight::HiddenLater;
  const bool mustBeSeenInProduct =
      (size && IsSizeOfRound(*size)) || (sight != Sight::NotJudged && !annotation.Get(HiddenSinceMade));
  return (mustBeSeen && IsHidden(annotation, By::ItsOwnPart)) || (mustBeSeenInProduct && IsHiddenInProduct(annotation));
}

void ForgetHowSeen(Feature& annotation) { annotation.Set(SightInView, Sight::NotJudged); }

}  // namespace host

bool QORIsOutOfSight(QORIZEQ* dimension) { return host::HasTurnedAway(*host::Feature::Of(dimension)); }
