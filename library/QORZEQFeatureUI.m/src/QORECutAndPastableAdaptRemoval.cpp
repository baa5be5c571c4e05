// What is asked before an annotation is deleted, and what goes with it.

#include <algorithm>

#include "QORECutAndPastableAdapt.h"
#include "QORZEQAttributes.h"
#include "QORZEQEditorUIToolbox.h"
#include "annotation/Datum.h"
#include "annotation/Note.h"
#include "annotation/ToleranceZones.h"
#include "component/Catalogues.h"
#include "dialog/Windows.h"
#include "services/Membership.h"

namespace {

bool IsDefaultAnnotation(QORBaseUnknown* object) { return Is<QORIZEQDefaultAnnotation>(object); }

// Consent is the default: an annotation without an owner, or whose owner is in the boundary too,
// goes without a question.
bool ConfirmOwnedAnnotationRemoval(QORBaseUnknown* annotation, const QORBoundary& boundary) {
  QORZEQEditorUIToolbox toolbox;
  QORIZEQAnnotationOwner_var owner;
  unsigned char proceed = 1;
  if (SUCCEEDED(toolbox.GetOwnerOfAnnotation(annotation, owner.Out())) && !boundary.Contains(owner))
    toolbox.ConfirmActionOnOwnedAnnotation(annotation, "Delete", &proceed, nullptr);
  return proceed;
}

}  // namespace

// Asks all questions before it changes the annotation itself, and returns 0 when that has to stay.
// Refusing the removal of default annotations keeps just those, so another annotation still goes;
// refusing that of an owned annotation keeps this one too.
int QORECutAndPastableAdapt::BoundaryRemove(QORBoundary& boundary) {
  const bool proceed = ConfirmOwnedAnnotationRemoval(this, boundary);
  if (!proceed || !ConfirmDefaultAnnotationRemoval(boundary)) {
    for (QORBaseUnknown* object : boundary.Objects())
      if (IsDefaultAnnotation(object)) boundary.Keep(object);
    if (!proceed || IsDefaultAnnotation(this)) return 0;
  }

  boundary.Append(GetImpl());
  for (QORBaseUnknown* dependant : Dependants()) {
    // A dependant that is already in the boundary is not asked for again. One refusal is enough to
    // keep the annotation.
    if (!boundary.Contains(dependant) && !boundary.AskForRemoval(dependant)) return 0;
    boundary.Append(dependant);
  }
  // Reads the supports from the annotation, so it runs before that is prepared for removal and
  // detached.
  AddTTRSToBoundary(boundary);
  PrepareRemoval();
  // Nothing here attaches it again, so this waits until no question can stop the removal.
  if (const auto membership = QORService<QORIZEQRegistration>()) membership->Detach(QORIZEQ_var(GetImpl()));
  return 1;
}

bool QORECutAndPastableAdapt::ConfirmDefaultAnnotationRemoval(QORBoundary& boundary) {
  constexpr const char* Box = "WarningDeleteDefAnnot";
  // No box appears when it was asked before for this boundary, or when no default annotation is in
  // it. Both count as consent.
  if (!boundary.IsFirstToAsk(Box) || std::ranges::none_of(boundary.Objects(), IsDefaultAnnotation)) return true;
  const auto text = [](const char* key) { return QORMsgCatalog::BuildMessage("QORZEQWarningDeleteDefAnnot", key); };
  const int answer = QORDlgNotify::Show(Box, QORDlgNfyOKCancel, text("DeleteDefAnnotMsg"), text("DeleteDefAnnotTitle"));
  // An answer of 0 counts as consent like OK; any other refuses.
  return answer == QORDlgNotify::OK || answer == 0;
}

void QORECutAndPastableAdapt::AddTTRSToBoundary(QORBoundary& boundary) {
  // The type is tested by its bit, so whatever includes Copy counts as a cut. Composite supports
  // are then left out, while a plain deletion hands over all of them.
  const bool isCut = QORCCP_Actor::GetCCPType() & QORCCP_Actor::Copy;
  for (const QORITTRS_var ttrs : ItemsOf(Ask(this, &QORIZEQ::GetTTRSList)))
    if (!isCut || !ttrs->IsComposite()) boundary.Append(ttrs);
}

std::vector<QORBaseUnknown_var> QORECutAndPastableAdapt::Dependants() {
  std::vector<QORBaseUnknown_var> dependants = ProjectedZoneElements();
  const auto add = [&](QORIZEQList* list) { std::ranges::copy(ItemsOf(list), std::back_inserter(dependants)); };
  add(Ask(this, &QORIZEQDatum::GetTargetList));
  // From the side of a dimension the same list names the annotations that show it, and those must
  // not go with it here. So it is followed only from an owner.
  if (Is<QORIZEQDimVisuOwner>(this)) add(Ask(this, &QORIZEQDisplayList::GetDisplayList));
  // Related items and the ditto are added in a plain deletion only, where the type equals Delete
  // exactly.
  if (QORCCP_Actor::GetCCPType() != QORCCP_Actor::Delete) return dependants;
  add(Ask(this, &QORIZEQRelatedItems::GetRelatedItems));
  dependants.emplace_back(Ask(this, &QORIZEQNoaDitto::GetDitto));
  return dependants;
}

// The sides of the zone are known to its length dimension only, so they go with that too.
std::vector<QORBaseUnknown_var> QORECutAndPastableAdapt::ProjectedZoneElements() {
  const QORZEQAttributes attributes(this);
  // If Dimension1 is set, the elements are asked of that dimension; otherwise this annotation may
  // be the length dimension itself and is asked directly.
  const QORIZEQDimensionElements_var length = attributes.GetObject("Dimension1");
  auto elements =
      ItemsOf(Ask(length ? length : QORIZEQDimensionElements_var(this), &QORIZEQDimensionElements::GetElements));
  for (const char* name : {"Extremity1", "Extremity2", "Dimension1", "Dimension2"})
    elements.emplace_back(attributes.GetObject(name));
  return elements;
}
