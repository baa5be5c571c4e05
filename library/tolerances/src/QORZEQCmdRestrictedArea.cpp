/*
 * Lets the user pick a restricted and a restricting area and stores the pair in an annotation, new
 * or existing. Each area has a state for picking and one for reconnection, and notifications of
 * the dialog lead from one to another. Picks and reconnections change only sides_ and note in
 * replaced_ what they supersede. The annotation is written at the end, when Cancel calls
 * StoreAreas; if the dialog wasn't confirmed, an area is missing or storing fails, the command is
 * undone instead.
 */
#include "QORZEQCmdRestrictedArea.h"

#include <algorithm>
#include <ranges>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQConnectionMgtCmd.h"
#include "QORZEQMessageBoxes.h"
#include "annotation/Datum.h"
#include "component/Registration.h"
#include "services/AreaServices.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "services/TTRSServices.h"
#include "services/UIResources.h"

namespace {

constexpr int PickMode = 16;
constexpr int IntoOneTTRS = 0;

// The result is always false, so a check can warn and fail in one expression.
bool Refuse(const char* messageKey) {
  QORZEQWarn("BadRestrictedArea", "QORZEQCommand", "QORZEQ.InvalidRestrictedAreaTitle", messageKey);
  return false;
}

// A target stands on its own geometry, then on that of its datum.
bool WasPutOn(QORIZEQ* area, QORIZEQ* annotation, bool isTarget) {
  // For a target the attribute is looked up on its datum, and on the annotation itself when there
  // is no datum.
  const QORIZEQ_var datum = isTarget ? Ask(annotation, &QORIZEQDatumTarget::GetDatum) : nullptr;
  return QORZEQAttributes(datum ? datum.Get() : annotation).GetObject("RestrictedArea") == area;
}

// What was put on the area follows its edition. What merely stands on the same geometry stays there.
void MoveAnnotations(QORIZEQ* area, QORITTRS* from, QORITTRS* to) {
  QORIZEQList_var standing;
  // Without a former TTRS, or when it hasn't changed, the list stays empty and the loop has
  // nothing to do.
  if (const auto services = QORService<QORIZEQTTRSServices>(); services && from && from != to)
    services->GetAnnotations(from, standing.Out());
  for (const QORIZEQ_var annotation : ItemsOf(standing)) {
    const bool isTarget = Is<QORIZEQDatumTarget>(annotation);
    if (!WasPutOn(area, annotation, isTarget)) continue;
    auto supports = ItemsOf(Ask(annotation, &QORIZEQ::GetTTRSList));
    // isTarget counts as 1 or 0 here, so the first support of a target is skipped. A target on
    // {from, from} ends on {from, to}, keeping its own geometry, while another annotation on
    // {from} ends on {to}.
    std::ranges::replace(supports | std::views::drop(isTarget), QORBaseUnknown_var(from), QORBaseUnknown_var(to));
    annotation->SetTTRSList(QORCreateQORITTRSList(supports));
    QORZEQRedraw(annotation);
  }
}

}  // namespace

QORZEQCmdRestrictedArea::QORZEQCmdRestrictedArea(QORIZEQRestrictedArea* annotation)
    : QORStateCommand(annotation ? "QORZEQCmdRestrictedAreaEdit" : "QORZEQCmdRestrictedArea"), annotation_(annotation) {
  SetResourceIdentifier("QORZEQCmdRestrictedArea");
  dialog_ = new QORZEQWndRestrictedArea;
}

// The graph

HRESULT QORZEQCmdRestrictedArea::BuildGraph() {
  // The restricting area is first and the restricted one second, the order in which StoreAreas
  // writes them. With any other number of entries both sides start empty.
  if (const auto areas = ItemsOf(Ask(annotation_, &QORIZEQ::GetTTRSList)); areas.size() == 2) {
    sides_[Restricting].ttrs = areas[0];
    sides_[Restricted].ttrs = areas[1];
  }
  // Both picking states must exist before the first AddChoice, which adds a transition from each
  // of them.
  sides_[Restricted].picking = GetInitialState("SurfaceState");
  sides_[Restricting].picking = AddDialogState("SurfaceState2");
  AddPick(Restricted);
  AddPick(Restricting);
  AddCSOClient(sides_[Restricted].pick);
  // The action is empty because entering the state already refreshes the dialog.
  AddChoice("_pFirst", "QORZEQUIRestrictedAreaFirstNotification", sides_[Restricted].picking, [] {});
  AddChoice("_pSecond", "QORZEQUIRestrictedAreaSecondNotification", sides_[Restricting].picking, [] {});
  AddReconnection(Restricted, "ContMgtState1", "_pFirstConnectMgt", "QORZEQUIConnectionMgtFirstNotification");
  AddReconnection(Restricting, "ContMgtState2", "_pSecondConnectMgt", "QORZEQUIConnectionMgtSecondNotification");
  return S_OK;
}

// In an edition the areas must serve the annotation's own set, which need not be the one in work.
void QORZEQCmdRestrictedArea::AddPick(Area area) {
  Side& side = sides_[area];
  side.pick = new QORZEQTTRSAgent(PickMode, Ask(Ask(annotation_, &QORIZEQ::GetSet), &QORIXOVSet::GetProduct));
  side.pick->SetCreationMode(IntoOneTTRS);
  // Runs on entering the state, so a choice in the dialog moves focus and highlighting to that
  // area without an action of its own.
  side.picking->AddEnteringAction(Action([=, this] { RefreshDialog(area); }));
  On(side.pick, side.picking, side.picking, [=, this] { OnAreaPicked(area); });
  dialog_.EndsCommandIn({side.picking});
}

void QORZEQCmdRestrictedArea::AddReconnection(Area area, const char* name, const char* agent,
                                              const char* notification) {
  Side& side = sides_[area];
  QORDialogState* state = AddDialogState(name);
  side.reconnection = new QORZEQConnectionMgtCmd(QORCommandModeBeside);
  AddChoice(agent, notification, state, [=, this] { StartReconnection(area); });
  // Ending the reconnection returns to picking the same area, whichever one was being picked
  // before.
  On(side.reconnection, state, side.picking, [=, this] { EndReconnection(area); });
}

// Whichever area is being picked, that notification of the dialog leads to the state.
void QORZEQCmdRestrictedArea::AddChoice(const char* name, const char* notification, QORDialogState* to,
                                        std::function<void()> act) {
  auto* agent = new QORDialogAgent(name);
  agent->AcceptOnNotify(dialog_, notification);
  for (const Side& side : sides_) On(agent, side.picking, to, act);
}

int QORZEQCmdRestrictedArea::Activate(QORCommand* from, QORNotification* notification) {
  // Any state but the two for picking is a reconnection, during which the dialog stays hidden.
  // With no current state yet, the dialog is shown.
  const bool isReconnecting = GetCurrentState() && GetCurrentState() != sides_[Restricted].picking &&
                              GetCurrentState() != sides_[Restricting].picking;
  dialog_->SetVisibility(QORDlgShownIf(!isReconnecting));
  return QORStateCommand::Activate(from, notification);
}

int QORZEQCmdRestrictedArea::Desactivate(QORCommand* from, QORNotification* notification) {
  dialog_->SetVisibility(QORDlgHide);
  return QORStateCommand::Desactivate(from, notification);
}

// The areas

// In an edition a pick adds to the area. That makes a new TTRS, so other annotations on the former one don't grow.
void QORZEQCmdRestrictedArea::OnAreaPicked(Area area) {
  Side& side = sides_[area];
  QORITTRS_var ttrs = side.pick->GetElementValue();
  // In a creation, or while the side is empty, the pick simply becomes the area. In an edition an
  // area on {a} and a pick on {b} give one TTRS on both.
  if (annotation_ && side.ttrs) {
    QORSO both;
    for (QORITTRS* each : {side.ttrs.Get(), ttrs.Get()}) both.AddElement(QORNew<QORPathElement>(each));
    // The picked TTRS is only a step towards the joined one, so it is noted for release too.
    replaced_.push_back(ttrs);
    // An area that has lost its geometry is replaced.
    if (QORITTRS_var grown; SUCCEEDED(side.pick->GetTTRS(&both, grown.Out(), IntoOneTTRS))) ttrs = grown;
  }
  Take(area, ttrs);
  RefreshDialog(area);
}

void QORZEQCmdRestrictedArea::StartReconnection(Area area) {
  sides_[area].reconnection->SetInputObject(sides_[area].ttrs);
  dialog_->SetVisibility(QORDlgHide);
}

void QORZEQCmdRestrictedArea::EndReconnection(Area area) {
  QORZEQConnectionMgtCmd& reconnection = *sides_[area].reconnection;
  // Without a result the area stays as it was; the dialog returns either way.
  if (QORITTRS_var result; SUCCEEDED(reconnection.GetResultObject(result.Out()))) Take(area, result);
  dialog_->SetVisibility(QORDlgShow);
}

void QORZEQCmdRestrictedArea::Take(Area area, QORITTRS* ttrs) {
  // Stores the new TTRS and notes the former one in a single step. On the first pick of a creation
  // the former one is null.
  replaced_.push_back(std::exchange(sides_[area].ttrs, ttrs));
}

void QORZEQCmdRestrictedArea::RefreshDialog(Area chosen) {
  // Both areas are shown again, but only the chosen one gets the focus and the highlighting.
  for (const Area area : {Restricted, Restricting}) dialog_->ShowArea(area, sides_[area].ttrs);
  dialog_->Focus(chosen);
  QORZEQHighlightOnly({sides_[chosen].ttrs});
}

// The end

int QORZEQCmdRestrictedArea::Cancel(QORCommand* from, QORNotification* notification) {
  QORZEQHighlightOnly({});
  const bool isConfirmed = dialog_.IsConfirmed() &&
                           QORStateCancelNotification::TypeOf(notification) == QORStateCancelNotification::Completed;
  // The order matters: StoreAreas runs only for a confirmed command with both areas, and its
  // failure also leads to the undo. This has to be decided before the base class ends the command.
  if (!isConfirmed || !HasBothAreas() || !StoreAreas()) ExecuteUndoAtEnd();
  return QORStateCommand::Cancel(from, notification);
}

// A pair that can't be judged passes.
bool QORZEQCmdRestrictedArea::CheckAreas() {
  const QORITTRS_var &restricted = sides_[Restricted].ttrs, &restricting = sides_[Restricting].ttrs;
  if (!HasBothAreas()) return true;
  if (restricted == restricting) return Refuse("QORZEQ.SameRestrictedAreaMsg");
  // Starts with the accepted answer, so the pair passes when there is no service to compute the
  // relation.
  QORZEQAreaRelation relation = QORZEQAreaRelation::Restricts;
  if (const auto areas = QORService<QORIZEQAreaRelation>()) areas->Compute(restricted, restricting, &relation);
  return relation == QORZEQAreaRelation::Restricts || Refuse("QORZEQ.InvalidRestrictedAreaMsg");
}

bool QORZEQCmdRestrictedArea::StoreAreas() {
  // A new annotation is created only now, in the current set, when both areas are known.
  if (!annotation_)
    annotation_ = Ask(Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet),
                      &QORIZEQFactory::CreateRestrictedArea);
  // Must be read before SetTTRSList, since MoveAnnotations looks for what stands on the former
  // support.
  const QORITTRS_var former = QORZEQSupportOf(annotation_);
  const QORITTRSList_var areas = QORCreateQORITTRSList({sides_[Restricting].ttrs, sides_[Restricted].ttrs});
  if (!annotation_ || FAILED(annotation_->SetTTRSList(areas))) {
    QORZEQDisplayError::Display();
    return false;
  }
  MoveAnnotations(annotation_, former, sides_[Restricting].ttrs);
  // Comes after the annotation and those put on it have moved, so they no longer stand on what is
  // released.
  QORZEQReleaseSupports(replaced_);
  QORIZEQRestrictedArea_var(annotation_)->Update();
  QORZEQRedraw(annotation_);
  QORZEQUIResourcesServices::UpdateManagement(annotation_, nullptr);
  return true;
}

QOR_COMMAND(QORZEQCmdRestrictedArea, QORStateCommand)
