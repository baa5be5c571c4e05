/*
 * Runs the pick of a set in another document's window for the agent that started it. That agent
 * supplies the target part, and the picked path goes back through ReturnValue.
 */
#include "QORHuxAnnotSetSelectionCmd.h"
#include "QORHuxImportAnnotSetOtherDocAgent.h"
#include "component/Log.h"
#include "component/Registration.h"

// The import's pick of a set, for the windows of other documents.
class QORHuxImportAnnotSetMultiDocCmd : public QORMultiDocumentCommand {
public:
  QORHuxImportAnnotSetMultiDocCmd() : QORMultiDocumentCommand("QORHuxImportAnnotSetMultiDocCmd") {}
  HRESULT BuildGraph() override;

private:
  QOROwned<QORHuxAnnotSetSelectionCmd> selection_;
};

HRESULT QORHuxImportAnnotSetMultiDocCmd::BuildGraph() {
  const auto* agent = dynamic_cast<QORHuxImportAnnotSetOtherDocAgent*>(GetAgent());
  // The cast gives null for an agent of another type. Without a part the selection could not
  // exclude the target's own set.
  if (!QORAssertPointer(agent) || !QORAssertPointer(agent->GetPart())) return E_FAIL;
  selection_ = new QORHuxAnnotSetSelectionCmd(agent->GetPart());
  QORDialogState* picking = GetInitialState("InitState");
  On(selection_, picking, nullptr, [this] { ReturnValue(selection_->GetValue()); });
  return S_OK;
}

QOR_COMMAND(QORHuxImportAnnotSetMultiDocCmd, QORMultiDocumentCommand)
