#pragma once

#include "dialog/Dialog.h"

// The menu of its owner control. Its items stand in the order of creation.
class QORDlgContextualMenu : public QORDialog {
public:
  QORDlgContextualMenu(QORDialog* owner, const char* name, int style = 0);

  // Sent when it is about to show. When somebody listens, the menu is emptied first and the handler fills it anew.
  QORNotification* GetVisibilityNotification() { return &aboutToShow_; }
  void Open();
  void Clear();

private:
  QORNotification aboutToShow_;
};

class QORDlgPushItem : public QORDialog {
public:
  using QORDialog::QORDialog;
  QORNotification* GetPushIActivateNotification() { return &chosen_; }

private:
  QORNotification chosen_;
};

class QORDlgSeparatorItem : public QORDialog {
public:
  using QORDialog::QORDialog;
};

class QORDlgSubMenu : public QORDialog {
public:
  using QORDialog::QORDialog;
};
