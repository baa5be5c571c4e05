#include "QORZEQLinkCmd.h"

#include "QORZEQPermissions.h"
#include "command/Editor.h"
#include "command/Undo.h"
#include "drafting/Dimension.h"

int QORZEQLinkCmd::Activate(QORCommand*, QORNotification*) {
  if (!std::exchange(started_, true)) deletes_ ? RemoveSelectedLinks() : StartAdding();
  return 0;
}

// A dimension has a link only while it stands in a group.
void QORZEQLinkCmd::RemoveSelectedLinks() {
  const auto services = QORService<QORIZEQLeaderServices>();
  if (!services || !GetEditor()) return;
  for (const QORPathElement_var& path : GetEditor()->GetCSO()->Paths()) {
    const QORIZEQDrawable_var annotation = path->Find<QORIDrwAnnotation>();
    const bool isFree = Is<QORIDrwDimDimension>(annotation) && !Ask(annotation, &QORIDrwAnnotation::GetPositionLink);
    if (!QORZEQModificationAllowed(annotation) || isFree) continue;
    const int transaction = QORDiaNoEngine::Instance().NewTransaction();
    RemoveLink(*services, annotation);
    QORUndoCommand(nullptr, FindResource("Delete.Title").value_or(GetName())).AddTransaction(transaction);
  }
}
