#include "QORZEQLinkCmd.h"

#include "QORZEQPermissions.h"
#include "command/Decline.h"
#include "command/Editor.h"
#include "command/Undo.h"
#include "drafting/Drawing.h"

int QORZEQLinkCmd::Activate(QORCommand*, QORNotification*) {
  if (!std::exchange(started_, true)) deletes_ ? RemoveSelectedLinks() : StartAdding();
  return 0;
}

void QORZEQLinkCmd::RemoveSelectedLinks() {
  const auto services = QORService<QORIZEQLeaderServices>();
  if (!services || !GetEditor()) return;
  bool hasRemoved = false;
  for (const QORPathElement_var& path : GetEditor()->GetCSO()->Paths()) {
    const QORIZEQDrawable_var annotation = path->Find<QORIDrwAnnotation>();
    if (!QORZEQModificationAllowed(annotation) || !HasLink(annotation)) continue;
    const int transaction = QORDiaNoEngine::Instance().NewTransaction();
    RemoveLink(*services, annotation);
    QORUndoCommand(nullptr, FindResource("Delete.Title").value_or(GetName())).AddTransaction(transaction);
    hasRemoved = true;
  }
  if (!hasRemoved) QORDecline(*this, "NoLink");
}
