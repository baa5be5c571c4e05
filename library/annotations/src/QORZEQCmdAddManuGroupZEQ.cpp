#include "QORZEQAnnotGroupWnd.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQViewToolbox.h"
#include "annotation/View.h"
#include "component/Registration.h"
#include "model/Attempt.h"
#include "services/CreationBase.h"
#include "services/ViewServices.h"

// Groups annotations pick by pick: each is placed against the one before it, and follows that.
class QORZEQCmdAddManuGroupZEQ : public QORZEQCmdCreationBase {
public:
  HRESULT BuildGraph() override;

private:
  void CreatePanel();
  bool FilterCandidate(QORPathElementAgent* agent);
  void TakeFirstAnnotation();
  void GroupPickedAnnotation();
  bool MoveToReferenceView(QORIZEQ* candidate);

  QORPathElement reference_;
  QORIZEQView_var view_;
  QORWeak<QORZEQAnnotGroupWnd> dialog_;
};

HRESULT QORZEQCmdAddManuGroupZEQ::BuildGraph() {
  using Self = QORZEQCmdAddManuGroupZEQ;
  SelectionAgent = new QORPathElementAgent("ZEQSelectionAgent", QORIZEQ::InterfaceName);
  SelectionAgent->SetFilter(Filter(&Self::FilterCandidate));
  AddCSOClient(SelectionAgent);
  SecondAgent = new QORPathElementAgent("ExtremityAgent", QORIZEQDrawable::InterfaceName);
  SecondAgent->SetFilter(Filter(&Self::FilterCandidate));

  QORDialogState* initial = GetInitialState("InitialStateForAddGroup");
  MainState = AddDialogState("SecondStateForAddGroup");
  On(SelectionAgent, initial, MainState, Action(&Self::TakeFirstAnnotation, [this] { view_ = nullptr; }));
  On(SecondAgent, MainState, MainState, &Self::GroupPickedAnnotation);
  Panel.EndsCommandIn({MainState});
  return S_OK;
}

void QORZEQCmdAddManuGroupZEQ::CreatePanel() {
  dialog_ = new QORZEQAnnotGroupWnd;
  Panel = dialog_;
  dialog_->Build();
  dialog_->SetVisibility(QORDlgShow);
}

// Only what is drawn and not locked can be placed, and a group stands on one piece of geometry.
bool QORZEQCmdAddManuGroupZEQ::FilterCandidate(QORPathElementAgent* agent) {
  const QORIZEQ_var candidate = agent->GetElementValue();
  if (!Is<QORIDrwAnnotationComponent>(candidate)) return false;
  if (!view_) return true;
  const QORITTRS_var support = QORZEQSupportOf(candidate);
  return FilterModifiable(agent) && candidate != reference_.GetLeaf() && Set == Ask(candidate, &QORIZEQ::GetSet) &&
         (!support || support == Support);
}

void QORZEQCmdAddManuGroupZEQ::TakeFirstAnnotation() {
  reference_ = *SelectionAgent->GetValue();
  Annotation = reference_.GetLeaf();
  Set = Ask(Annotation, &QORIZEQ::GetSet);
  Support = QORZEQSupportOf(Annotation);
  view_ = Ask(Annotation, &QORIZEQDrawable::GetView);
}

void QORZEQCmdAddManuGroupZEQ::GroupPickedAnnotation() {
  const QORPathElement picked = *SecondAgent->GetValue();
  const QORIZEQ_var candidate = picked.GetLeaf(), reference = reference_.GetLeaf();
  if (!MoveToReferenceView(candidate)) return;
  if (!dialog_) CreatePanel();
  dialog_->SetCandidate(candidate);
  dialog_->CheckDimensionPick(reference, reference_);
  dialog_->SetReference(reference);
  reference_ = picked;
}

// One that can't go there stays as it is: by the coordinates of another plane it would be placed anywhere.
bool QORZEQCmdAddManuGroupZEQ::MoveToReferenceView(QORIZEQ* candidate) {
  const auto services = QORService<QORIZEQViewServices>();
  QORAttempt attempt;
  QORZEQAnnotGroupWnd::SetFree(candidate);
  const QORIZEQList_var annotations = QORCreateQORIZEQList({candidate});
  int refused = 0;
  const bool moved = services && SUCCEEDED(services->TransferAnnotations(view_, annotations, &refused)) && !refused;
  if (!moved) QORZEQViewToolbox::ShowRefusal(view_, annotations);
  return SUCCEEDED(attempt.KeepIf(OkIf(moved)));
}

QOR_COMMAND(QORZEQCmdAddManuGroupZEQ, QORZEQCmdCreationBase)
