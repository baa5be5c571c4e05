/*
 * Rebuilds the context menu of one annotation from a snapshot of the current selection. Build
 * first takes its own entries out of the menu, then adds those that fit: the wide set if the whole
 * selection may be modified, otherwise at most transfer, reconnection, frame replacement and
 * diagnostic. The static queries need no builder, and QORZEQMenuSelection calls two of them while
 * it reads the selection.
 */
#include "QORZEQContextualMenuBuilder.h"

#include "QORZEQMenuEntries.h"
#include "QORZEQMenuSelection.h"
#include "QORZEQMenuToolbox.h"
#include "QORZEQPermissions.h"
#include "annotation/Dimensions.h"
#include "annotation/Tolerance.h"

using namespace QORZEQMenuEntry;
using namespace QORZEQMenuToolbox;

namespace {

constexpr const char* PositionLinkMenu = "ZEQPositionalLink";
constexpr const char* OrientationLinkMenu = "ZEQOrientationLink";

}  // namespace

bool QORZEQContextualMenuBuilder::IsModificationAllowed(QORBaseUnknown* object) {
  return QORZEQModificationAllowed(object);
}

bool QORZEQContextualMenuBuilder::IsViewTransferAllowed(QORBaseUnknown* object) {
  int allowed = 0;
  if (const QORIZEQPermissions_var permissions = object) permissions->IsViewTransferAllowed(&allowed);
  return allowed;
}

bool QORZEQContextualMenuBuilder::IsDrivenByParameters(QORBaseUnknown* object) {
  const QORIZEQGenerativeParameters_var dimension = object;
  QORListValQORISpecObject_var parameters;
  QORISpecObject_var feature;
  // Success of the call decides, not the number of parameters, so an empty list that is returned
  // with success counts as driven too.
  return dimension && SUCCEEDED(dimension->GetParameters(&parameters, feature.Out()));
}

bool QORZEQContextualMenuBuilder::IsAutomaticDefault(QORBaseUnknown* object) {
  int automatic = 0;
  if (const QORIZEQDefaultAnnotation_var annotation = object) annotation->GetAutomaticFlag(&automatic);
  return automatic == 1;
}

HRESULT QORZEQContextualMenuBuilder::Build() {
  if (!owner_) return E_FAIL;
  const QORZEQMenuSelection selection;
  // Whatever is added below must also stand in this list, or a second Build on the same menu would
  // show it twice.
  Remove(menu_, {Transfer, SelectViews, Reconnect, EditParameters, AddLeader, EditDefault, PositionLinkMenu,
                 OrientationLinkMenu, QueryLinks, IsolateLinks, SetAsDefaultSeparator, SetAsDefault, Diagnostic,
                 ReplaceFrame});
  if (selection.modifiable) {
    AddForModifiable(selection);
  } else if (!Is<QORIZEQReferenceFrame>(owner_)) {
    if (selection.lastTransferable) Add(menu_, Transfer);
    if (selection.IsOneWithDiagnostic()) Add(menu_, Reconnect);
  }
  if (selection.IsOneWithDiagnostic()) {
    // For a modifiable tolerance AddLeaderAndLinks has already added ReplaceFrame, hence the look
    // into the menu first.
    if (Is<QORIZEQToleranceWithDRF>(owner_) && !menu_.GetChild(ReplaceFrame)) Add(menu_, ReplaceFrame);
    Add(menu_, Diagnostic);
  }
  return S_OK;
}

void QORZEQContextualMenuBuilder::AddForModifiable(const QORZEQMenuSelection& selection) {
  if (!Is<QORIZEQReferenceFrame>(owner_)) {
    for (const char* entry : {SelectViews, Transfer, Reconnect}) Add(menu_, entry);
    if (Is<QORIZEQDefaultAnnotation>(owner_)) Add(menu_, EditDefault);
  }
  if (selection.HasOthersThanDimensions())
    AddLeaderAndLinks(selection);
  else if (selection.annotations == 1 && IsDrivenByParameters(owner_))
    Add(menu_, EditParameters);
  // Both the separator and SetAsDefault hang on the header of Transfer. Without it the method ends
  // before either is added, so the menu doesn't end with a lone separator.
  if (!HasHeader(Transfer)) return;
  menu_.AddChild(new QORCmdSeparator(SetAsDefaultSeparator));
  Add(menu_, SetAsDefault);
}

void QORZEQContextualMenuBuilder::AddLeaderAndLinks(const QORZEQMenuSelection& selection) {
  if (!IsAutomaticDefault(owner_)) Add(menu_, AddLeader);
  if (Is<QORIZEQToleranceWithDRF>(owner_)) Add(menu_, ReplaceFrame);
  AddLinkMenu(PositionLinkMenu, CreatePositionLink, DeletePositionLink, selection.positionLink);
  AddLinkMenu(OrientationLinkMenu, CreateOrientationLink, DeleteOrientationLink, selection.orientationLink);
  Add(menu_, QueryLinks);
  // The entry stays in the menu and is only greyed when there is nothing to list.
  MakeAvailableIf(QueryLinks, selection.HasLinksToList());
  Add(menu_, IsolateLinks);
  MakeAvailableIf(IsolateLinks, selection.attributeLinks);
}

void QORZEQContextualMenuBuilder::AddLinkMenu(const char* name, const char* create, const char* remove, bool isLinked) {
  // The header of the create command decides for the pair: without it there is no sub-menu and so
  // no entry for removal either.
  if (!HasHeader(create)) return;
  QORCmdContainer& subMenu = AddSubMenu(menu_, name);
  Add(subMenu, create);
  Add(subMenu, remove);
  MakeAvailableIf(remove, isLinked);
}
