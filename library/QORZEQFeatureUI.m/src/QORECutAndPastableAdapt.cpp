/*
 * Holds the steps that the annotation extensions share when they copy and paste. Create refuses
 * where pasting isn't allowed; UpdateCopy then decides by the mode of the container whether the
 * copy only keeps a link to a drawing, is left alone or goes through Paste, which derived classes
 * fill in. The map leads from a source to its copy and back, and the helpers find supports and
 * list items through it. A derived Paste ties the copy to its supports, then calls
 * AppendToActiveSet, and AttachToSet only after that.
 */
#include "QORECutAndPastableAdapt.h"

#include "QOREZEQPowerCopiedDimension.h"
#include "QORZEQAttributes.h"
#include "QORZEQPasteError.h"
#include "QORZEQPermissions.h"
#include "annotation/Datum.h"
#include "annotation/RestrictedArea.h"
#include "model/Document.h"
#include "services/Membership.h"
#include "services/SetAccess.h"
#include "ttrs/RGE.h"

// Returning 1 without asking the base adds nothing further to the boundary. This holds for datum
// targets, restricted areas and annotations that may not be modified.
int QORECutAndPastableAdapt::BoundaryExtract(QORBoundary& boundary) {
  const bool travelsAlone =
      Is<QORIZEQDatumTarget>(this) || Is<QORIZEQRestrictedArea>(this) || !QORZEQModificationAllowed(this);
  return travelsAlone ? 1 : ObjectCCP_EARLYSPEC::BoundaryExtract(boundary);
}

int QORECutAndPastableAdapt::Create(Map& map) {
  int allowed = 0;
  // The value stays 0 for an object without the permissions interface, so that is refused as well.
  if (const QORIZEQPermissions_var permissions = this) permissions->IsRelinkAllowed(&allowed);
  if (!allowed) QORError::Raise(QORZEQPasteError(QORZEQPasteError::NotAllowed));
  return ObjectCCP_EARLYSPEC::Create(map);
}

// One that stands on another has that pasted first, so a copy may be in its set before its turn.
void QORECutAndPastableAdapt::UpdateCopy(Map& map, Destinations destinations) {
  const QORIIdentifyContext_var context = QORISpecObject_var(this)->GetFeatContainer();
  const QORIIdentifyContext::Mode mode = context->GetMode();
  if (mode == QORIIdentifyContext::OntoClipboard) return KeepTemporaryLink(map);
  if (mode != QORIIdentifyContext::StaysRaw && !Ask(this, &QORIZEQ::GetSet))
    Paste(map, destinations, mode == QORIIdentifyContext::WithGeometry);
}

void QORECutAndPastableAdapt::BuildSelectionFromList(Destinations destinations, QORSO& selection) {
  // Without destinations the selection stays empty.
  if (!destinations) return;
  for (QORBaseUnknown* destination : *destinations) selection.AddElement(destination);
}

void QORECutAndPastableAdapt::KeepTemporaryLink(const Map& map) {
  QORZEQAttributes(this).SetObject("TemporaryLink",
                                   Ask(map.WasAssociatedTo(this), &QORIZEQDrawable::GetRepresentation));
}

bool QORECutAndPastableAdapt::SetTTRS(QORITTRS* ttrs) {
  return ttrs && SUCCEEDED(QORIZEQ_var(this)->SetTTRSList(QORCreateQORITTRSList({ttrs})));
}

bool QORECutAndPastableAdapt::ReplaceTTRSByCopies(const Map& map) {
  // The supports are replaced in a local list, so one without a like ends the loop before anything
  // is written to the copy.
  std::vector<QORBaseUnknown_var> supports = ItemsOf(Ask(map.WasAssociatedTo(this), &QORIZEQ::GetTTRSList));
  for (QORBaseUnknown_var& support : supports)
    if (!(support = ReuseWireframeTTRS(support, map))) return false;
  return SUCCEEDED(QORIZEQ_var(this)->SetTTRSList(QORCreateQORITTRSList(supports)));
}

// Works down through nested TTRSs: one with a copy in the map is taken as it is, any other is
// built anew from its components. A single component without a like gives up the whole, at every
// level.
QORITTRS_var QORECutAndPastableAdapt::ReuseWireframeTTRS(QORBaseUnknown* ttrs, const Map& map) {
  if (QORBaseUnknown* copy = map.IsAssociatedTo(ttrs)) return copy;
  QORListValQORBaseUnknown_var components;
  for (QORBaseUnknown* component : ComponentsOf(ttrs)) {
    QORBaseUnknown_var like = Ask(component, &QORIRGE::GetGeometricElement);
    if (Is<QORITTRS>(component)) like = ReuseWireframeTTRS(component, map);
    if (!like) return nullptr;
    // Geometry that was copied along is replaced by its copy; the rest is used directly.
    components.Append(map.IsAssociatedTo(like) ? map.IsAssociatedTo(like) : like.Get());
  }
  QORITTRS_var reused;
  QORITTRSFactory_var(map.GetTarget().Container())->CreateTTRS(components, reused.Out());
  return reused;
}

void QORECutAndPastableAdapt::MapListToCopies(const char* attribute, const Map& map) {
  const QORISpecAttrAccess_var own = this, source = map.WasAssociatedTo(this);
  // The key comes from the copy but also reads the source, which relies on both being of the same
  // type.
  QORISpecAttrKey* const key = own->GetAttributeKey(attribute);
  // Emptied first, because AddToList only appends. A list of A, B and C where B has no copy ends
  // as the copies of A and C, in that order. Items count from 1.
  own->Reset(key);
  for (int item = 1; item <= source->GetListSize(key); ++item)
    if (QORBaseUnknown* copy = map.IsAssociatedTo(source->GetSpecObject(key, item))) own->AddToList(key, copy);
}

QORIXOVSet_var QORECutAndPastableAdapt::GetActiveSet() {
  QORIXOVSet_var set;
  if (const auto sets = QORService<QORIXOVSetAccess>())
    sets->GetSetOfProduct(QOREZEQPowerCopiedDimension::GetRootProduct(this), QORIXOVSetAccess::FindOrMake, set.Out(),
                          nullptr);
  return set;
}

QORIXOVSet_var QORECutAndPastableAdapt::AppendToActiveSet() {
  const QORIZEQSetServices_var set = GetActiveSet();
  return set && SUCCEEDED(set->Insert(this)) ? set : nullptr;
}

// Expects the annotation to be in its set already. It is registered first, and a failure there
// ends everything before it is drawn or shown.
HRESULT QORECutAndPastableAdapt::AttachToSet() {
  const auto membership = QORService<QORIZEQRegistration>();
  if (!membership || FAILED(membership->Attach(QORIZEQ_var(this)))) return E_FAIL;
  // Only a restricted area has this interface; it is updated before it is regenerated.
  if (const QORIZEQRestrictedArea_var area = this) area->Update();
  QORIZEQRegenerate_var(this)->Regenerate();
  QORShowNew(this);
  return S_OK;
}
