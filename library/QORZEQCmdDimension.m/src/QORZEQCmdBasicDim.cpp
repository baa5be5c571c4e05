/*
 * Runs a dialog in which the user links theoretically exact dimensions to one tolerance or
 * reference frame. The graph goes from picking the tolerance to an editing state, where picks,
 * automatic creation and removal change the dialog's list, and from there to a creation state and
 * back. In the creation state one quick dimension sub-command follows another, and what each makes
 * is converted to a basic dimension and added to the list. Editing steps open an entry in the
 * shared undo record before they change anything, so an undo can restore both the model and the
 * state of the automation button.
 */
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQQuickDimCmd.h"
#include "QORZEQWndBasicDim.h"
#include "QORZEQZoneDimensions.h"
#include "annotation/Dimensions.h"
#include "annotation/Kinds.h"
#include "annotation/Tolerance.h"
#include "command/Decline.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "dialog/Panel.h"
#include "knowledge/BasicDimensionMaker.h"
#include "knowledge/Validity.h"
#include "model/FeatureInterfaces.h"
#include "model/RevocableActs.h"
#include "services/ContextServices.h"
#include "services/Toolbar.h"

namespace {

// The order of the tests matters: `kind` is read only after the descriptor exists and GetType has
// succeeded. Whatever has no descriptor is of no kind.
bool IsOfKind(QORBaseUnknown* annotation, std::initializer_list<IID> kinds) {
  const QORIZEQDescriptor_var descriptor = annotation;
  const IID* kind = nullptr;
  return descriptor && SUCCEEDED(descriptor->GetType(&kind)) && std::ranges::count(kinds, *kind) > 0;
}

bool IsPosition(QORIZEQ* tolerance) { return IsOfKind(tolerance, {QORZEQKind::Position, QORZEQKind::PatternPosition}); }

// One shared bit is enough: a position whose support has just one of the three pattern roles
// already counts.
bool IsPatternPosition(QORIZEQ* tolerance) {
  constexpr int Patterns = QORRolePattern | QORRolePatternOfRelated | QORRolePatternOfOtherPinHoles;
  return IsPosition(tolerance) && (RoleOf(QORZEQSupportOf(tolerance)) & Patterns);
}

bool BelongsToAnotherAnnotation(QORBaseUnknown* dimension) {
  return Is<QORIZEQDimVisu>(dimension) || QORZEQIsZoneDimension(dimension);
}

// Which of two elements was picked first makes no difference.
bool StandOnSameGeometry(QORBaseUnknown* first, QORBaseUnknown* second) {
  // The components are compared as a whole, so {A, B} matches {B, A}, while {A} doesn't match {A,
  // B}.
  return std::ranges::is_permutation(ComponentsOf(QORZEQSupportOf(first)), ComponentsOf(QORZEQSupportOf(second)));
}

QORDiaAction LeavingHistory(QORDiaAction action) {
  action.leavesHistory = true;
  return action;
}

// Empty, and the given one stays, when it can't be converted.
QORIZEQ_var ConvertToBasic(QORIZEQ* dimension) {
  // Callers test the result before they add it to the dialog, which keeps a failed conversion out
  // of the list.
  QORIZEQ_var basic;
  if (SUCCEEDED(QORZEQDimensionUIServices::CreateBasicFromNonSemantic(dimension, basic.Out())))
    QORZEQDimensionToolbox::Replace(dimension, basic);
  return basic;
}

}  // namespace

// Gives a tolerance or a reference frame its theoretically exact dimensions: existing ones, new ones, or all at once.
class QORZEQCmdBasicDim : public QORStateCommand {
public:
  QORZEQCmdBasicDim() : QORStateCommand("QORZEQCmdBasicDim", QORCommandModeExclusive) { SwitchToolbar(true); }
  ~QORZEQCmdBasicDim() override { SwitchToolbar(false); }

  HRESULT BuildGraph() override;
  bool DropUnfinished() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  using Self = QORZEQCmdBasicDim;

  void SwitchToolbar(bool on) const {
    if (const QORIDrwPropTBManager_var toolbar = GetEditor()) toolbar->SetOn(on);
  }
  QORDialogAgent* ButtonAgent(const char* name, QORCommand* sender, QORNotificationKind kind);
  QORDiaAction Act(QORDialogState* state, void (Self::*act)());
  bool IsToleranceAccepted(QORPathElementAgent* agent);
  bool IsDimensionAccepted(QORPathElementAgent* agent);

  void OnToleranceSelected();
  void OnDimensionPicked();
  void OnAutomation();
  void OnRemove();
  void OnStartCreation();
  void OnDimensionCreated();
  void OnEndCreation();
  void StartSubCommand();
  void ReturnTo(QORDialogState* state);
  void RefreshDialog();

  QORIZEQ_var tolerance_;
  QOROwned<QORPathElementAgent> toleranceAgent_, dimensionAgent_;
  host::Panel<QORZEQWndBasicDim> dialog_{*this};
  QOROwned<QORZEQQuickDimCmd> subCommand_;
  // Started anew with each sub-command and handed to the act in OnDimensionCreated, so that
  // undoing the act covers the dimension as the sub-command made it.
  QORRevocableChange bySubCommand_;
  QORRevocableActs<bool> acts_;  // each with whether the automatic creation is still offered
  // Kept as members because StartSubCommand adds transitions between them while the command is
  // running.
  QORDialogState *edit_ = nullptr, *creation_ = nullptr;
};

// The dialog is built first, since the button agents listen to it and to its Remove button. The
// states come next, since Act takes their pointers by value.
HRESULT QORZEQCmdBasicDim::BuildGraph() {
  dialog_ = new QORZEQWndBasicDim;
  dialog_->Build();

  QORDialogState* link = GetInitialState("LinkState");
  edit_ = AddDialogState("EditState");
  creation_ = AddDialogState("DimCreation");

  toleranceAgent_ = new QORPathElementAgent("ZEQAgent", QORIZEQ::InterfaceName);
  toleranceAgent_->SetFilter(Filter(&Self::IsToleranceAccepted));
  AddCSOClient(toleranceAgent_);
  // No transition leads back to `link`, so the tolerance is chosen once and the later handlers can
  // rely on it.
  On(toleranceAgent_, link, edit_, &Self::OnToleranceSelected);

  dimensionAgent_ = new QORPathElementAgent("ZEQDimAgent", QORIZEQ::InterfaceName);
  dimensionAgent_->SetFilter(Filter(&Self::IsDimensionAccepted));
  On(dimensionAgent_, edit_, edit_, Act(edit_, &Self::OnDimensionPicked));

  // Both agents wait for the same notification, and the current state decides what it means: start
  // creating in `edit_`, stop in `creation_`.
  const auto create = [&](const char* name) { return ButtonAgent(name, dialog_, "QORZEQCreateNotification"); };
  QORDlgPushButton* remove = dialog_->GetRemoveButton();
  On(ButtonAgent("BDAutomationAgent", dialog_, "QORZEQAutomaticNotification"), edit_, edit_,
     Act(edit_, &Self::OnAutomation));
  On(ButtonAgent("RemoveAgent", remove, remove->GetPushBActivateNotification()), edit_, edit_,
     Act(edit_, &Self::OnRemove));
  On(create("CreateAgent"), edit_, creation_, LeavingHistory(Action(&Self::OnStartCreation)));
  On(create("EndCreateAgent"), creation_, edit_, LeavingHistory(Action(&Self::OnEndCreation)));
  dialog_.EndsCommandIn({edit_, creation_});
  return S_OK;
}

QORDialogAgent* QORZEQCmdBasicDim::ButtonAgent(const char* name, QORCommand* sender, QORNotificationKind kind) {
  auto* agent = new QORDialogAgent(name);
  agent->AcceptOnNotify(sender, std::move(kind));
  return agent;
}

// An undo may lead back from one state to the other.
QORDiaAction QORZEQCmdBasicDim::Act(QORDialogState* state, void (Self::*act)()) {
  // Both lambdas copy the state pointer because they outlive this call. Undoing a dimension made
  // in `creation_` leads to ReturnTo(creation_), which puts a new sub-command to work there.
  const auto undo = [=, this] {
    acts_.Undo();
    ReturnTo(state);
  };
  const auto redo = [=, this] {
    acts_.Redo();
    ReturnTo(state);
  };
  return Action(act, undo, redo);
}

// Each dimension that the tolerance has got stands by itself.
bool QORZEQCmdBasicDim::DropUnfinished() {
  // Only the running sub-command has something unfinished. In the editing state there is none, and
  // nothing is taken back.
  if (subCommand_) subCommand_->ExecuteUndoAtEnd();
  return true;
}

int QORZEQCmdBasicDim::Cancel(QORCommand* from, QORNotification* notification) {
  // The work is kept only when the dialog wasn't refused and the notification says Completed.
  // Either one failing takes everything back.
  if (dialog_.IsRefused() || QORStateCancelNotification::TypeOf(notification) != QORStateCancelNotification::Completed)
    ExecuteUndoAtEnd();
  if (GetEditor()) GetEditor()->GetHSO()->Empty();
  return QORStateCommand::Cancel(from, notification);
}

// New dimensions go into the set in work, so the tolerance must be one of that set.
bool QORZEQCmdBasicDim::IsToleranceAccepted(QORPathElementAgent* agent) {
  using namespace QORZEQKind;
  return IsOfKind(agent->GetElementValue(), {LineProfile, SurfaceProfile, PatternPosition, Position, Angularity,
                                             LineProfileWithDRF, SurfaceProfileWithDRF, ReferenceFrame}) &&
         Ask(agent->GetElementValue(), &QORIZEQ::GetSet) == QORSetInWork();
}

bool QORZEQCmdBasicDim::IsDimensionAccepted(QORPathElementAgent* agent) {
  QORBaseUnknown* const picked = agent->GetElementValue();
  // A dimension from another set is turned down before its kind is looked at.
  if (Ask(picked, &QORIZEQ::GetSet) != Ask(tolerance_, &QORIZEQ::GetSet)) return false;
  // A basic dimension is taken as it is. A non-semantic one will be replaced by its basic
  // counterpart, so one that serves another annotation must not get through.
  return IsOfKind(picked, {QORZEQKind::BasicDimension}) ||
         (Is<QORIZEQNonSemanticDimension>(picked) && !BelongsToAnotherAnnotation(picked));
}

void QORZEQCmdBasicDim::OnToleranceSelected() {
  tolerance_ = toleranceAgent_->GetElementValue();
  dialog_->SetTolerance(tolerance_);
  // The starting value for the automation button: false for the two profile kinds without a
  // reference frame, true for the other accepted kinds.
  acts_.Now() = !IsOfKind(tolerance_, {QORZEQKind::LineProfile, QORZEQKind::SurfaceProfile});
  dialog_->EnableAutomation(acts_.Now());
  dialog_->ShowPatternType(IsPatternPosition(tolerance_));
  dialog_->SetVisibility(QORDlgShow);
}

void QORZEQCmdBasicDim::OnDimensionPicked() {
  // Must come before the conversion, so that the replacement of the picked dimension belongs to
  // the act that an undo reverts.
  acts_.Begin();
  QORIZEQ_var dimension = dimensionAgent_->GetElementValue();
  if (Is<QORIZEQNonSemanticDimension>(dimension)) dimension = ConvertToBasic(dimension);
  if (dimension) dialog_->AddDimension(dimension);
}

void QORZEQCmdBasicDim::OnAutomation() {
  acts_.Begin();
  // Declared ahead of the maker's work, so that IsNone can tell afterwards whether that work
  // changed anything.
  const QORRevocableChange change;
  const auto maker = QORService<QORIXOVBasicDimensionMaker>();
  // The Cartesian choice counts for positions only; the other kinds pass false whatever the dialog
  // says.
  if (maker) maker->CreateBasicDimensions(tolerance_, IsPosition(tolerance_) && dialog_->IsCartesian());
  // Automation is offered once. The value belongs to this act, so undoing the act offers it again.
  // RefreshDialog reads it, hence the order.
  acts_.Now() = false;
  RefreshDialog();
  if (change.IsNone()) QORDecline(*this, "NothingToAdd");
}

void QORZEQCmdBasicDim::OnRemove() {
  acts_.Begin();
  dialog_->RemoveSelected();
}

void QORZEQCmdBasicDim::OnStartCreation() {
  // The list is locked while sub-commands run, and OnEndCreation unlocks it.
  dialog_->SetEditable(false);
  StartSubCommand();
}

// Each makes one dimension, and gives way to the next. One that ends without any was the last.
void QORZEQCmdBasicDim::StartSubCommand() {
  bySubCommand_ = {};
  subCommand_ = new QORZEQQuickDimCmd(nullptr, QORCommandModeBeside, false);
  creation_->AddDialogAgent(subCommand_);
  const QORDiaCondition ended = IsOutputSetCondition(subCommand_);
  // When no dimension was made, `ended` holds too, so the narrower condition is added first; the
  // other transition would start yet another sub-command. The lambda reads `subCommand_` when it
  // is tested and so asks the current one.
  AddTransition(creation_, edit_, And(ended, Condition([this] { return subCommand_->GetDimensions().empty(); })),
                LeavingHistory(Action(&Self::OnEndCreation)));
  AddTransition(creation_, creation_, ended, Act(creation_, &Self::OnDimensionCreated));
}

void QORZEQCmdBasicDim::OnDimensionCreated() {
  // Takes over the change begun in StartSubCommand, so that one undo removes the conversion
  // together with the dimension it started from.
  acts_.Begin(std::move(bySubCommand_));
  for (QORIZEQ* made : subCommand_->GetDimensions()) {
    // With a dimension between A and B in the list, a new one between B and A has the same
    // components. It is removed without a successor, and the user is told.
    if (std::ranges::any_of(dialog_->GetDimensions(), std::bind_front(StandOnSameGeometry, made))) {
      QORZEQDimensionToolbox::Replace(made, nullptr);
      QORZEQInform("InfoTTRSNotAllowed", "QORZEQCmdBasicDim", "CreationNotAllowed");
    } else if (const QORIZEQ_var basic = ConvertToBasic(made)) {
      dialog_->AddDimension(basic);
    }
  }
  StartSubCommand();
}

// A preview that was never placed goes with its sub-command.
void QORZEQCmdBasicDim::OnEndCreation() {
  // Also reached through ReturnTo after an undo in the editing state, when there may be no
  // sub-command left.
  if (subCommand_) subCommand_->ExecuteUndoAtEnd();
  subCommand_ = nullptr;
  dialog_->SetEditable(true);
}

// Entering `creation_` replaces the sub-command, and entering `edit_` drops it. The dialog is
// refreshed last because the undo or redo has already changed the values it shows.
void QORZEQCmdBasicDim::ReturnTo(QORDialogState* state) {
  state == creation_ ? OnStartCreation() : OnEndCreation();
  RefreshDialog();
}

void QORZEQCmdBasicDim::RefreshDialog() {
  dialog_->EnableAutomation(acts_.Now());
  dialog_->RefreshList();
}

QOR_COMMAND(QORZEQCmdBasicDim, QORStateCommand)
