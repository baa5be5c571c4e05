#include "QORZEQMessageBoxes.h"
#include "QORZEQWndCreateSet.h"
#include "command/Headers.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "model/Document.h"
#include "model/FeatureInterfaces.h"
#include "model/ModificationLog.h"
#include "services/SetAccess.h"

namespace {

constexpr const char* OwnHeader = "QORZEQNewPrdXOVHdr";

void LogModificationOf(QORIProduct* root) {
  const QORILinkableObject_var linkable = root;
  if (const QORIPDMLog_var log = linkable ? linkable->GetDocument() : nullptr)
    log->LogModification(root, QORIPDMLog::Modified, {});
}

void WarnOfMissingName() {
  QORZEQWarn("WarningNoNameCantCreateAssemblySet", "QORZEQCommand", "QORZEQ.NoNameCantCreateAssemblySet");
}

// An undo that takes the set or its name back gives the header back too, and so does work in another root.
void DisableHeaderWhileNamed(QORBaseUnknown_var set, QORUnicodeString name) {
  QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(OwnHeader);
  if (!header) return;
  header->SetUnavailableWhile([set, name] {
    const QORIAlias_var inWork = QORSetInWork();
    return inWork && inWork->IsEqual(set) && inWork->GetAlias() == name;
  });
}

}  // namespace

// Makes the annotation set of the current root and lets the user name it. A root has one set: one that exists is
// renamed.
class QORZEQCmdCreationSet : public QORStateCommand {
public:
  QORZEQCmdCreationSet() : QORStateCommand("QORZEQCmdSetCreation") {}

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  HRESULT CreateSet();
  void CreatePanel();
  void EndOn(QORNotification* closing, const char* agentName, QORDiaAction action);
  void OnPanelOK(QORCommand*, QORNotification*, void*) { dialog_->ApplyName(); }
  void ActOK();
  void ActClose() { undoAtEnd_ = true; }

  QOROwned<QORZEQWndCreateSet> dialog_;
  QORIXOVSet_var set_;
  bool undoAtEnd_ = false;
};

HRESULT QORZEQCmdCreationSet::BuildGraph() {
  if (const HRESULT result = CreateSet(); FAILED(result)) {
    undoAtEnd_ = true;
    return result;
  }
  CreatePanel();
  EndOn(dialog_->GetDiaCANCELNotification(), "CancelAgent", Action(&QORZEQCmdCreationSet::ActClose));
  EndOn(dialog_->GetWindCloseNotification(), "CloseAgent", Action(&QORZEQCmdCreationSet::ActClose));
  EndOn(dialog_->GetDiaOKNotification(), "OkAgent", Action(&QORZEQCmdCreationSet::ActOK));
  return S_OK;
}

HRESULT QORZEQCmdCreationSet::CreateSet() {
  const auto service = QORService<QORIXOVSetAccess>();
  const QORIProduct_var root = Ask(service, &QORIXOVSetAccess::GetCurrentProduct);
  int created = 0;
  if (!root || FAILED(service->GetSetOfProduct(root, QORIXOVSetAccess::FindOrMake, set_.Out(), &created)))
    return E_FAIL;

  const HRESULT result = service->CompleteSet(set_);
  if (const QORIZEQDisplayUpdate_var display = set_; display && SUCCEEDED(result)) display->Refresh(0);
  LogModificationOf(root);
  return result;
}

void QORZEQCmdCreationSet::CreatePanel() {
  dialog_ = new QORZEQWndCreateSet;
  dialog_->SetFather(this);
  dialog_->Build(set_);
  dialog_->SetVisibility(QORDlgShow);
  AddAnalyseNotificationCB(dialog_, dialog_->GetDiaOKNotification(), &QORZEQCmdCreationSet::OnPanelOK);
}

void QORZEQCmdCreationSet::EndOn(QORNotification* closing, const char* agentName, QORDiaAction action) {
  QORDialogState* state = GetInitialState("InitialState");
  auto* agent = new QORDialogAgent(agentName);
  agent->AcceptOnNotify(dialog_, closing);
  state->AddDialogAgent(agent);
  AddTransition(state, nullptr, IsOutputSetCondition(agent), std::move(action));
}

void QORZEQCmdCreationSet::ActOK() {
  const QORUnicodeString name = dialog_->GetTypedName();
  if (!name.IsEmpty()) return DisableHeaderWhileNamed(set_->GetImpl(), name);
  WarnOfMissingName();
  undoAtEnd_ = true;
}

int QORZEQCmdCreationSet::Cancel(QORCommand*, QORNotification* notification) {
  if (undoAtEnd_ || QORStateCancelNotification::TypeOf(notification) == QORStateCancelNotification::Aborted)
    ExecuteUndoAtEnd();
  return 0;
}

QOR_COMMAND(QORZEQCmdCreationSet, QORStateCommand)
