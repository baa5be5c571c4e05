// The targets of the datum. Add opens the dialog of a new target, a pick places it, and each further pick makes the
// next.

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCmdDatumSimpleCreation.h"
#include "QORZEQDatumAndTargetWind.h"
#include "QORZEQDatumTargetWind.h"
#include "QORZEQLabels.h"
#include "QORZEQMessageBoxes.h"
#include "annotation/Set.h"
#include "command/Editor.h"
#include "drafting/Text.h"
#include "services/LeaderServices.h"
#include "services/Placement.h"
#include "services/TTRSAgent.h"
#include "services/Toolbar.h"

namespace {

// A target counts as placed once it has a representation. PlaceTarget sets that only after the
// drafting symbol exists, so a target fresh from CreateTarget does not count.
bool IsPlaced(QORIZEQ* target) { return Ask(target, &QORIZEQDrawable::GetRepresentation); }

}  // namespace

// Needs panel_ to exist already, since the three buttons are taken from its target list.
void QORZEQCmdDatumSimpleCreation::AddTargetAgents() {
  // The callback holds the method and this by value through bind_front, so it outlives this lambda
  // and its references.
  const auto onPress = [&](QORDlgPushButton* button, void (QORZEQCmdDatumSimpleCreation::*act)()) {
    RunOnNotify(button->GetName(), button, button->GetPushBActivateNotification(), std::bind_front(act, this));
  };
  const QORZEQFrameWind& list = *panel_->GetTargetListFrame();
  onPress(list.GetAddButton(), &QORZEQCmdDatumSimpleCreation::ActAddTarget);
  onPress(list.GetRemoveButton(), &QORZEQCmdDatumSimpleCreation::ActRemoveTarget);
  onPress(list.GetEditButton(), &QORZEQCmdDatumSimpleCreation::ActEditTarget);
  targetAgent_ = AddPickAgent(Action(&QORZEQCmdDatumSimpleCreation::ActTargetGeometry,
                                     &QORZEQCmdDatumSimpleCreation::UndoTargetGeometry,
                                     &QORZEQCmdDatumSimpleCreation::RedoTargetGeometry));
}

// The buttons

void QORZEQCmdDatumSimpleCreation::ActAddTarget() {
  QORZEQHighlightOnly({});
  // Must come before newTarget_ is overwritten: the form of the previous new target becomes
  // formOfNext_, which CreateTarget gives to the next one.
  RememberTargetForm();
  newTarget_ = CreateTarget();
  if (!newTarget_) return;
  OpenTargetPanel(newTarget_);
  GivePicksTo(targetAgent_);
}

// newTarget_ stays empty here, so closing this dialog without OK restores the target instead of
// deleting it.
void QORZEQCmdDatumSimpleCreation::ActEditTarget() {
  const QORBaseUnknown_var target = panel_->GetTargetListFrame()->GetSelected();
  if (!target) return;
  OpenTargetPanel(target);
  GivePicksTo(nullptr);
}

void QORZEQCmdDatumSimpleCreation::ActRemoveTarget() {
  const QORBaseUnknown_var target = panel_->GetTargetListFrame()->GetSelected();
  // The supports have to be read while the target still exists, and are released only when it no
  // longer stands on them.
  const auto supports = ItemsOf(Ask(target, &QORIZEQ::GetTTRSList));
  DeleteTarget(target);
  QORZEQReleaseSupports(supports);
  panel_->RefreshTargetList();
}

// The picks

void QORZEQCmdDatumSimpleCreation::ActTargetGeometry() {
  // The entry goes in before anything can fail, so that UndoTargetGeometry finds one for this pick
  // even if no target came of it.
  TargetPick& pick = picks_.emplace_back(targetAgent_->GetElementValue());
  if (AnnotationServices)
    AnnotationServices->GetPickData(*targetAgent_->GetSelection(),
                                    IntoDocumentOf(pick.geometry, *targetAgent_->GetTheOldPath()), pick.where);

  // The first pick after Add fills the empty target whose dialog is open; a later one finds it
  // placed and makes another. Add and three picks thus give three targets, the last two through
  // ActAddTarget.
  if (!newTarget_ || IsPlaced(newTarget_)) ActAddTarget();
  pick.target = newTarget_;
  if (!PlaceTarget(pick)) {
    DeleteTarget(pick.target);
    QORZEQReleaseSupports({pick.geometry});
    CloseTargetPanel();
    return QORZEQWarn("TargetNotPlaced", "QORZEQCmdDatumSimpleCreation", "TargetNotPlaced");
  }
  QORZEQHighlightOnly({pick.geometry});
  if (targetPanel_->IsFormless()) targetPanel_->SetTargetForm(QORZEQNoForm);
}

// The top of picks_ moves to undonePicks_ and RedoTargetGeometry moves it back, so both work as
// stacks in step with the undo history.
void QORZEQCmdDatumSimpleCreation::UndoTargetGeometry() {
  TargetPick& pick = undonePicks_.emplace_back(picks_.back());
  picks_.pop_back();
  // Comes before the deletion, because closing reads the form of newTarget_, which may be the very
  // target that goes.
  CloseTargetPanel();
  const bool isThere = pick.target && !pick.target->IsNull();
  // Taken before DeleteTarget, as the settings can't be read afterwards. A pick that failed has no
  // target left and keeps nullopt, which makes its redo do nothing.
  pick.undone = isThere ? std::optional(QORZEQTargetSettings::Of(pick.target)) : std::nullopt;
  DeleteTarget(pick.target);
  panel_->RefreshTargetList();
}

void QORZEQCmdDatumSimpleCreation::RedoTargetGeometry() {
  TargetPick& pick = picks_.emplace_back(undonePicks_.back());
  undonePicks_.pop_back();
  if (!pick.undone) return;
  // The redo makes a new object, and pick.target must point to it for the next undo. CreateTarget
  // gives it formOfNext_, then WriteTo puts back the settings it had when it was undone.
  pick.target = CreateTarget();
  PlaceTarget(pick) ? pick.undone->WriteTo(pick.target) : DeleteTarget(pick.target);
  panel_->RefreshTargetList();
}

// One target

// Last of the datum's, without geometry or drawing.
QORIZEQ_var QORZEQCmdDatumSimpleCreation::CreateTarget() {
  const QORIZEQDatum_var datum = Annotation;
  const QORIZEQList_var targets = Ask(datum, &QORIZEQDatum::GetTargetList);
  const QORIZEQ_var target = targets ? Ask(Set, &QORIZEQFactory::CreateDatumTarget) : nullptr;
  if (!target) return nullptr;
  targets->Append(target);
  datum->SetTargetList(targets);
  // Only the form is changed; whatever else the settings hold is written back as it was read.
  QORZEQTargetSettings settings = QORZEQTargetSettings::Of(target);
  settings.form = formOfNext_;
  settings.WriteTo(target);
  return target;
}

// May return false with the supports already set or the place already computed. Both callers then
// delete the target, and a new caller must do so too.
bool QORZEQCmdDatumSimpleCreation::PlaceTarget(const TargetPick& pick) {
  const QORIZEQDrawable_var drawable = pick.target;
  // The target's own geometry goes first and that of the datum second. MoveAnnotations of the
  // restricted area command relies on this order when it skips the first entry of a target.
  std::vector<QORBaseUnknown_var> supports{pick.geometry};
  if (const QORITTRS_var ofDatum = Ask(Annotation, &QORIZEQSingleTTRS::GetTTRS)) supports.push_back(ofDatum);
  if (!drawable || !AnnotationServices || FAILED(pick.target->SetTTRSList(QORCreateQORITTRSList(supports))))
    return false;

  QORPlace place;
  AnnotationServices->PlaceAnnotation(pick.target, pick.where, place);
  const QORIDrwAnnotationFactory_var view = place.draftingView;
  QORIDrwDatumTarget_var symbol;
  // The text stands off the anchor along the direction: with anchor (10, 20) and direction (0, 1)
  // it is at (10, 20 + QORTextDistance).
  if (!view || FAILED(view->CreateDatumTarget(place.anchor, place.anchor + place.direction * QORTextDistance, {},
                                              QORZEQLabelOf(pick.target), symbol.Out())))
    return false;
  // From here on IsPlaced is true, so the next pick makes a target of its own and OK is accepted.
  drawable->SetRepresentation(QORIDftAnnotation_var(symbol));
  drawable->SetDepth(place.depth);
  if (const QORIDrwPropTBManager_var toolbar = GetEditor()) toolbar->SetStyleList("DatumTarget");
  QORZEQPropTBToolbox::ApplyTBOnObject(GetEditor(), pick.target, QORZEQPropTBToolbox::ByCommand);
  AnchorAsSymbol(pick.target);
  if (LinkService) {
    LinkService->LinkElement(pick.target);
    LinkService->LinkLeader(pick.target, {.end = &place.anchor});
  }
  StayWhereClicked(pick.target, pick.where);
  AnnotationServices->FindPlaceFor(pick.target);
  QORZEQRedraw(pick.target);
  return true;
}

// The targets behind it take new numbers.
void QORZEQCmdDatumSimpleCreation::DeleteTarget(QORBaseUnknown* target) {
  QORZEQPropTBToolbox::RemoveFromTB(GetEditor(), target);
  // The target is null when CreateTarget failed, and then there is nothing to delete.
  if (target && AnnotationServices) AnnotationServices->Delete(target);
  QORZEQRedraw(Annotation);
}

void QORZEQCmdDatumSimpleCreation::RememberTargetForm() {
  // Without a new target the form remembered earlier stays, so editing an existing target has no
  // effect on the next one.
  if (!newTarget_ || newTarget_->IsNull()) return;
  const QORZEQTargetForm form = QORZEQTargetSettings::Of(newTarget_).form;
  // A lack of form is not passed on: after QORZEQNoForm the next target starts with
  // QORZEQPointForm.
  formOfNext_ = form == QORZEQNoForm ? QORZEQPointForm : form;
}

// The dialog of a target

void QORZEQCmdDatumSimpleCreation::OpenTargetPanel(QORBaseUnknown* target) {
  panel_->SetVisibility(QORDlgHide);
  targetPanel_ = new QORZEQDatumTargetWind(QORIZEQDatumTarget_var(target), false);
  targetPanel_->SetFather(this);
  // Each way of closing ends in the same callback, which tells OK from the others by comparing the
  // notification.
  for (QORNotification* closing : targetPanel_->GetClosingNotifications())
    AddAnalyseNotificationCB(targetPanel_, closing, &QORZEQCmdDatumSimpleCreation::OnTargetPanelClosed);
  targetPanel_->SetVisibility(QORDlgShow);
}

void QORZEQCmdDatumSimpleCreation::OnTargetPanelClosed(QORCommand*, QORNotification* notification, void*) {
  if (notification == targetPanel_->GetDiaOKNotification()) {
    // OK on a target without geometry only warns; the return skips CloseTargetPanel, so the dialog
    // stays for a pick.
    if (newTarget_ && !IsPlaced(newTarget_))
      return QORZEQWarn("NoPlaneSelected", "QORZEQCommand", "QORZEQ.NoGeometricSelected");
    GivePicksTo(nullptr);
  } else if (newTarget_) {
    // Only the latest target of a series goes. Those placed by earlier picks are no longer
    // newTarget_ and stay.
    const auto supports = ItemsOf(Ask(newTarget_, &QORIZEQ::GetTTRSList));
    DeleteTarget(newTarget_);
    QORZEQReleaseSupports(supports);
  } else {
    targetPanel_->Restore();
  }
  CloseTargetPanel();
}

void QORZEQCmdDatumSimpleCreation::CloseTargetPanel() {
  // Has to precede the next line, which drops the target whose form is read.
  RememberTargetForm();
  newTarget_ = nullptr;
  targetPanel_ = nullptr;
  QORZEQHighlightOnly({});
  panel_->RefreshTargetList();
  panel_->SetVisibility(QORDlgShow);
  // The plane agent gets the picks again only while the datum still lacks a direction.
  panel_->LacksDirection() ? GivePicksTo(planeAgent_) : MainState->SetResourceID("PanelState");
}
