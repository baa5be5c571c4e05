#include "QORZEQViewAssocCmd.h"
#include "QORZEQViewCreationBase.h"
#include "component/Registration.h"
#include "services/ContextServices.h"

// Makes a front view and lets the user orient it at once. The view stays only when that is confirmed.
class QORZEQProjectionViewCreation : public QORZEQViewCreationBase {
public:
  QORZEQProjectionViewCreation() : QORZEQViewCreationBase(QORZEQFrontView) {}
  HRESULT BuildGraph() override;

private:
  bool CreateAndSelectView();
  void CancelEdition() { ExecuteUndoAtEnd(); }
};

HRESULT QORZEQProjectionViewCreation::BuildGraph() {
  QORDialogState* editing = AddDialogState("EditionState");
  BuildCreationGraph(editing, Action(&QORZEQProjectionViewCreation::CreateAndSelectView));

  auto* edition = new QORZEQViewAssocCmd(QORZEQViewAssocCmd::AfterCreation);
  On(edition, editing, nullptr);
  AddTransition(editing, nullptr, IsOutputNotSetCondition(edition),
                Action(&QORZEQProjectionViewCreation::CancelEdition));
  return S_OK;
}

// The edition takes its view from the selection, and must never get one that was selected before.
bool QORZEQProjectionViewCreation::CreateAndSelectView() {
  if (CreateView() && EditorServices && SUCCEEDED(EditorServices->Select(GetFeatureToUpdate(), nullptr))) return true;
  Abort();
  return false;
}

QOR_COMMAND(QORZEQProjectionViewCreation, QORZEQViewCreationBase)
