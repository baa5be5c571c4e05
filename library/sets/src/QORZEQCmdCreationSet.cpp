/*
 * Finds or makes the set of the current root as soon as the command starts, then shows a dialog
 * for its name. The set thus exists before the user has agreed to anything: a confirmed name keeps
 * it, and a cancel without one undoes the command. Confirming also makes the command's header
 * unavailable for as long as that set, under that name, is the one in work.
 */
#include "QORZEQMessageBoxes.h"
#include "QORZEQWndCreateSet.h"
#include "command/Headers.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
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

// An undo that takes the set or its name back gives the header back too, and so does work in another root.
void DisableHeaderWhileNamed(QORBaseUnknown_var set, QORUnicodeString name) {
  QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(OwnHeader);
  if (!header) return;
  // The condition may be evaluated when this command is long gone, so it holds the set and the
  // name by value. Once a set confirmed as "A" is called "B", or another set is in work, it is
  // false and the header is available again.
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
  bool Confirm();

  host::Panel<QORZEQWndCreateSet> dialog_{*this, Action([this] { isConfirmed_ = Confirm(); })};
  bool isConfirmed_ = false;
  QORIXOVSet_var set_;
};

HRESULT QORZEQCmdCreationSet::BuildGraph() {
  if (const HRESULT result = CreateSet(); FAILED(result)) return result;
  dialog_ = new QORZEQWndCreateSet;
  dialog_->Build(set_);
  dialog_->SetVisibility(QORDlgShow);
  dialog_.EndsCommandIn({GetInitialState("InitialState")});
  return S_OK;
}

HRESULT QORZEQCmdCreationSet::CreateSet() {
  const auto service = QORService<QORIXOVSetAccess>();
  const QORIProduct_var root = Ask(service, &QORIXOVSetAccess::GetCurrentProduct);
  int created = 0;
  if (!root || FAILED(service->GetSetOfProduct(root, QORIXOVSetAccess::FindOrMake, set_.Out(), &created)))
    return E_FAIL;

  // The set exists from here on, so the modification is logged even when completing it fails; only
  // the refresh of the display depends on success.
  const HRESULT result = service->CompleteSet(set_);
  if (const QORIZEQDisplayUpdate_var display = set_; display && SUCCEEDED(result)) display->Refresh(0);
  LogModificationOf(root);
  return result;
}

bool QORZEQCmdCreationSet::Confirm() {
  const QORUnicodeString name = dialog_->GetTypedName();
  // A refused name leaves isConfirmed_ false, so cancelling afterwards still undoes the set.
  if (name.IsEmpty()) {
    QORZEQWarn("WarningNoNameCantCreateAssemblySet", "QORZEQCommand", "QORZEQ.NoNameCantCreateAssemblySet");
    return false;
  }
  dialog_->ApplyName();
  DisableHeaderWhileNamed(set_->GetImpl(), name);
  return true;
}

int QORZEQCmdCreationSet::Cancel(QORCommand* from, QORNotification* notification) {
  if (!isConfirmed_) ExecuteUndoAtEnd();
  return QORStateCommand::Cancel(from, notification);
}

QOR_COMMAND(QORZEQCmdCreationSet, QORStateCommand)
