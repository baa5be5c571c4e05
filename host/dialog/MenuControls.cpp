/*
 * A contextual menu stays hidden until Open shows it, and a listener then refills it on each
 * opening.
 */
#include "dialog/MenuControls.h"

#include "command/Post.h"
#include "component/Registration.h"

QORDlgContextualMenu::QORDlgContextualMenu(QORDialog* owner, const char* name, int style)
    : QORDialog(owner, name, style) {
  QORDialog::SetVisibility(QORDlgHide);
}

void QORDlgContextualMenu::Open() {
  SetVisibility(QORDlgShow);
  // Without a listener nobody would refill the menu, so its present items must stay.
  if (!host::ThePost().IsListenedTo(*this, aboutToShow_)) return;
  Clear();
  // Sent after Clear, which would otherwise remove the handler's new items too.
  Notify(&aboutToShow_);
}

void QORDlgContextualMenu::Clear() {
  for (QORDialog* item : GetChildren()) item->RequestDelayedDestruction();
}

QOR_CLASS(QORDlgContextualMenu, QORDialog)
QOR_CLASS(QORDlgPushItem, QORDialog)
QOR_CLASS(QORDlgSeparatorItem, QORDialog)
QOR_CLASS(QORDlgSubMenu, QORDialog)
