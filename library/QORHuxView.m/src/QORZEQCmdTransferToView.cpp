/*
 * Moves the selected annotations to a picked view. The main state loops while annotations are
 * picked, and picking a view runs the transfer and ends the command. The editor's selection is the
 * store between these steps: CollectAnnotations adds to it, TakeFromSelection reads and empties
 * it. The first annotation moved is what the overrides hand to the base class for its update.
 */
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQViewToolbox.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/CreationBase.h"
#include "services/ViewServices.h"

// Moves annotations into another view of their set: all of them, or none.
class QORZEQCmdTransferToView : public QORZEQCmdCreationBase {
public:
  HRESULT BuildGraph() override;

private:
  QORBaseUnknown_var GetFeatureToUpdate() override { return firstTransferred_; }
  QORIXOVSet_var GetSetOfFeatureToUpdate() override { return Ask(firstTransferred_, &QORIZEQ::GetSet); }

  bool IsTransferAllowed(QORPathElementAgent* agent);
  void CollectAnnotations();
  bool TransferAnnotations();
  QORIZEQList_var TakeFromSelection();

  QORIZEQ_var firstTransferred_;
};

HRESULT QORZEQCmdTransferToView::BuildGraph() {
  const QORDiaCondition inSameSet = Filter(&QORZEQCmdTransferToView::FilterSameZEQSet);
  SelectionAgent = new QORPathElementAgent("ZEQAgent", QORIZEQ::InterfaceName, QORAgentList);
  SelectionAgent->SetFilter(And(Filter(&QORZEQCmdTransferToView::IsTransferAllowed), inSameSet));
  AddCSOClient(SelectionAgent);
  SecondAgent = new QORPathElementAgent("ZEQViewAgent", QORIZEQView::InterfaceName);
  SecondAgent->SetFilter(inSameSet);

  MainState = GetInitialState("TransferState");
  On(SelectionAgent, MainState, MainState, &QORZEQCmdTransferToView::CollectAnnotations);
  On(SecondAgent, MainState, nullptr, &QORZEQCmdTransferToView::TransferAnnotations);
  return S_OK;
}

bool QORZEQCmdTransferToView::IsTransferAllowed(QORPathElementAgent* agent) {
  const QORIZEQPermissions_var permissions = agent->GetElementValue();
  int allowed = 0;
  // A missing interface or a failing query counts as not allowed.
  return permissions && SUCCEEDED(permissions->IsViewTransferAllowed(&allowed)) && allowed;
}

void QORZEQCmdTransferToView::CollectAnnotations() {
  const QORSO& picked = *SelectionAgent->GetListOfValues();
  // The first annotation collected decides the set, unless it is known already; later picks leave
  // it unchanged.
  if (!Set) Set = Ask(picked.PathAt(0)->GetLeaf(), &QORIZEQ::GetSet);
  if (GetEditor()) GetEditor()->GetCSO()->AddSO(picked);
}

// Also what was selected before the command began, and may not leave its view: that one stops the transfer.
QORIZEQList_var QORZEQCmdTransferToView::TakeFromSelection() {
  std::vector<QORBaseUnknown_var> annotations;
  if (GetEditor()) {
    for (const QORPathElement_var& path : GetEditor()->GetCSO()->Paths())
      if (const auto annotation = path->Find<QORIZEQ>()) annotations.push_back(annotation);
    // Emptied only after the annotations have been gathered from its paths.
    GetEditor()->GetCSO()->Empty();
  }
  return QORCreateQORIZEQList(std::move(annotations));
}

bool QORZEQCmdTransferToView::TransferAnnotations() {
  const QORIZEQView_var view = SecondAgent->GetElementValue();
  const QORIZEQList_var annotations = TakeFromSelection();
  const auto services = QORService<QORIZEQViewServices>();
  int refused = 0;
  // A successful call is not enough, as the service reports refusals separately. If one of three
  // annotations is refused, the undo below also takes back any that moved.
  if (!services || FAILED(services->TransferAnnotations(view, annotations, &refused)) || refused) {
    QORZEQViewToolbox::ShowRefusal(view, annotations);
    ExecuteUndoAtEnd();
    return false;
  }

  for (QORBaseUnknown* annotation : ItemsOf(annotations)) {
    // Kept from the first annotation on, and only after success, so a refused transfer leaves
    // nothing to update.
    if (!firstTransferred_) firstTransferred_ = annotation;
    QORZEQViewToolbox::ForceUpdate(annotation);
  }
  QORZEQRedraw(view);
  return true;
}

QOR_COMMAND(QORZEQCmdTransferToView, QORZEQCmdCreationBase)
