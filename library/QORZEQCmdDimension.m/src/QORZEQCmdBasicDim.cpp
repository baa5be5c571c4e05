#include "QORZEQDimensionToolbox.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQQuickDimCmd.h"
#include "QORZEQWndBasicDim.h"
#include "annotation/Dimensions.h"
#include "annotation/Kinds.h"
#include "annotation/Tolerance.h"
#include "command/Editor.h"
#include "model/FeatureInterfaces.h"
#include "services/BasicDimensionMaker.h"
#include "services/ContextServices.h"
#include "services/Toolbar.h"

namespace {

bool IsOfKind(QORBaseUnknown* annotation, std::initializer_list<IID> kinds) {
  const QORIZEQDescriptor_var descriptor = annotation;
  const IID* kind = nullptr;
  return descriptor && SUCCEEDED(descriptor->GetType(&kind)) && std::ranges::count(kinds, *kind) > 0;
}

bool IsPosition(QORIZEQ* tolerance) { return IsOfKind(tolerance, {QORZEQKind::Position, QORZEQKind::PatternPosition}); }

QORITTRS_var SupportOf(QORBaseUnknown* annotation) { return Ask(annotation, &QORIZEQSingleTTRS::GetTTRS); }

bool IsPatternTolerance(QORIZEQ* tolerance) {
  return RoleOf(SupportOf(tolerance)) & (QORRolePattern | QORRolePatternOfRelated | QORRolePatternOfOtherPinHoles);
}

// A display, or a dimension of a projected zone.
bool BelongsToAnotherAnnotation(QORBaseUnknown* dimension) {
  const std::unique_ptr<QORListValQORBaseUnknown_var> users(
      QORISpecAttrAccess_var(dimension)->ListPointingObjects(QORIZEQ::InterfaceId));
  const auto holds = [&](const QORISpecAttrAccess_var& user) {
    return user->GetSpecObject(user->GetAttributeKey("Dimension1")) == dimension ||
           user->GetSpecObject(user->GetAttributeKey("Dimension2")) == dimension;
  };
  return Is<QORIZEQDimVisu>(dimension) || (users && std::ranges::any_of(*users, holds));
}

// Which of two elements was picked first makes no difference.
bool StandOnSameGeometry(QORBaseUnknown* first, QORBaseUnknown* second) {
  return std::ranges::is_permutation(ComponentsOf(SupportOf(first)), ComponentsOf(SupportOf(second)));
}

// Empty, and the given one stays, when it can't be converted.
QORIZEQ_var ConvertToBasic(QORIZEQ* dimension) {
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
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  using Self = QORZEQCmdBasicDim;

  void SwitchToolbar(bool on) const {
    if (const QORIDrwPropTBManager_var toolbar = GetEditor()) toolbar->SetOn(on);
  }
  void OnNotification(QORDialogState* from, QORDialogState* to, const char* agent, const char* notification,
                      void (Self::*act)(), void (Self::*undo)() = nullptr);
  bool IsToleranceAccepted(QORPathElementAgent* agent);
  bool IsDimensionAccepted(QORPathElementAgent* agent);

  void OnToleranceSelected();
  void OnDimensionPicked();
  void OnAutomation();
  void AfterUndoOfAutomation();
  void OnStartCreation();
  void OnDimensionCreated();
  void AfterUndoOfCreation();
  void OnEndCreation();
  void StartSubCommand();

  QORIZEQ_var tolerance_;
  QOROwned<QORPathElementAgent> toleranceAgent_, dimensionAgent_;
  QOROwned<QORZEQWndBasicDim> dialog_;
  QOROwned<QORDialogAgent> panelAgent_;
  QOROwned<QORZEQQuickDimCmd> subCommand_;
  std::vector<std::vector<QORIZEQ_var>> created_;  // by each sub-command
  QORDialogState* creation_ = nullptr;
};

HRESULT QORZEQCmdBasicDim::BuildGraph() {
  dialog_ = new QORZEQWndBasicDim;
  dialog_->Build();
  dialog_->SetFather(this);

  QORDialogState* link = GetInitialState("LinkState");
  QORDialogState* edit = AddDialogState("EditState");
  creation_ = AddDialogState("DimCreation");

  toleranceAgent_ = new QORPathElementAgent("ZEQAgent", QORIZEQ::InterfaceName);
  toleranceAgent_->SetFilter(Filter(&Self::IsToleranceAccepted));
  AddCSOClient(toleranceAgent_);
  link->AddDialogAgent(toleranceAgent_);
  AddTransition(link, edit, IsOutputSetCondition(toleranceAgent_), Action(&Self::OnToleranceSelected));

  dimensionAgent_ = new QORPathElementAgent("ZEQDimAgent", QORIZEQ::InterfaceName);
  dimensionAgent_->SetFilter(Filter(&Self::IsDimensionAccepted));
  edit->AddDialogAgent(dimensionAgent_);
  AddTransition(edit, edit, IsOutputSetCondition(dimensionAgent_),
                Action(&Self::OnDimensionPicked, [this] { dialog_->RefreshList(); }));

  OnNotification(edit, edit, "BDAutomationAgent", "QORZEQAutomaticNotification", &Self::OnAutomation,
                 &Self::AfterUndoOfAutomation);
  OnNotification(edit, creation_, "CreateAgent", "QORZEQCreateNotification", &Self::OnStartCreation);
  OnNotification(creation_, edit, "EndCreateAgent", "QORZEQCreateNotification", &Self::OnEndCreation);

  panelAgent_ = new QORDialogAgent("AgentPanel");
  for (QORNotification* closing : dialog_->GetClosingNotifications()) panelAgent_->AcceptOnNotify(dialog_, closing);
  for (QORDialogState* state : {edit, creation_}) {
    state->AddDialogAgent(panelAgent_);
    AddTransition(state, nullptr, IsOutputSetCondition(panelAgent_));
  }
  return S_OK;
}

void QORZEQCmdBasicDim::OnNotification(QORDialogState* from, QORDialogState* to, const char* name,
                                       const char* notification, void (Self::*act)(), void (Self::*undo)()) {
  auto* agent = new QORDialogAgent(name);
  agent->AcceptOnNotify(dialog_, notification);
  from->AddDialogAgent(agent);
  const auto run = [=, this] {
    agent->InitializeAcquisition();
    (this->*act)();
  };
  AddTransition(from, to, IsOutputSetCondition(agent), undo ? Action(run, undo) : Action(run));
}

int QORZEQCmdBasicDim::Cancel(QORCommand* from, QORNotification* notification) {
  if (!panelAgent_ || panelAgent_->GetNotification() != dialog_->GetDiaOKNotification()) ExecuteUndoAtEnd();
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
  if (Ask(picked, &QORIZEQ::GetSet) != Ask(tolerance_, &QORIZEQ::GetSet)) return false;
  return IsOfKind(picked, {QORZEQKind::BasicDimension}) ||
         (Is<QORIZEQNonSemanticDimension>(picked) && !BelongsToAnotherAnnotation(picked));
}

void QORZEQCmdBasicDim::OnToleranceSelected() {
  tolerance_ = toleranceAgent_->GetElementValue();
  dialog_->SetTolerance(tolerance_);
  dialog_->EnableAutomation(!IsOfKind(tolerance_, {QORZEQKind::LineProfile, QORZEQKind::SurfaceProfile}));
  dialog_->ShowPatternType(IsPosition(tolerance_) && IsPatternTolerance(tolerance_));
  dialog_->SetVisibility(QORDlgShow);
}

void QORZEQCmdBasicDim::OnDimensionPicked() {
  QORIZEQ_var dimension = dimensionAgent_->GetElementValue();
  dimensionAgent_->InitializeAcquisition();
  if (Is<QORIZEQNonSemanticDimension>(dimension)) dimension = ConvertToBasic(dimension);
  if (dimension) dialog_->AddDimension(dimension);
}

void QORZEQCmdBasicDim::OnAutomation() {
  dialog_->EnableAutomation(false);
  const auto maker = QORService<QORIXOVBasicDimensionMaker>();
  if (maker && SUCCEEDED(maker->CreateBasicDimensions(tolerance_, IsPosition(tolerance_) && dialog_->IsCartesian())))
    dialog_->RefreshList();
}

void QORZEQCmdBasicDim::AfterUndoOfAutomation() {
  dialog_->EnableAutomation(true);
  dialog_->RefreshList();
}

void QORZEQCmdBasicDim::OnStartCreation() {
  dialog_->SetEditable(false);
  StartSubCommand();
}

// Each makes one dimension, and gives way to the next.
void QORZEQCmdBasicDim::StartSubCommand() {
  subCommand_ = new QORZEQQuickDimCmd(nullptr, QORCommandModeBeside, false);
  creation_->AddDialogAgent(subCommand_);
  AddTransition(creation_, creation_, IsOutputSetCondition(subCommand_),
                Action(&Self::OnDimensionCreated, &Self::AfterUndoOfCreation));
}

void QORZEQCmdBasicDim::OnDimensionCreated() {
  for (QORIZEQ* made : created_.emplace_back(subCommand_->GetDimensions())) {
    if (std::ranges::any_of(dialog_->GetDimensions(), std::bind_front(StandOnSameGeometry, made))) {
      QORZEQDimensionToolbox::Replace(made, nullptr);
      QORZEQInform("InfoTTRSNotAllowed", "QORZEQCmdBasicDim", "CreationNotAllowed");
    } else if (const QORIZEQ_var basic = ConvertToBasic(made)) {
      dialog_->AddDimension(basic);
    }
  }
  StartSubCommand();
}

// The undo has brought back what the sub-command made, as it was before it became basic.
void QORZEQCmdBasicDim::AfterUndoOfCreation() {
  subCommand_ = nullptr;
  for (QORIZEQ* made : created_.back()) QORZEQDimensionToolbox::Replace(made, nullptr);
  created_.pop_back();
  dialog_->RefreshList();
  StartSubCommand();
}

// A preview that was never placed goes with its sub-command.
void QORZEQCmdBasicDim::OnEndCreation() {
  subCommand_->ExecuteUndoAtEnd();
  subCommand_ = nullptr;
  dialog_->SetEditable(true);
}

QOR_COMMAND(QORZEQCmdBasicDim, QORStateCommand)
