#pragma once

#include "command/StateCommand.h"
#include "dialog/Windows.h"

namespace host {

// What `Panel` does for every kind of dialog.
class AnyPanel {
public:
  // OK runs `confirm` first. When that answers false, the dialog stays open.
  explicit AnyPanel(QORStateCommand& command, QORDiaAction confirm = nullptr);

  // Closed in any other state, it ends the command as soon as one of these is entered.
  void EndsCommandIn(std::initializer_list<QORDialogState*> states);
  // As if the user had closed it. There need be no dialog.
  void Close(bool withOK);
  // While the dialog is open, neither.
  bool IsConfirmed() const { return end_ == Confirmed; }
  bool IsRefused() const { return end_ == Refused; }

protected:
  void Hold(QORDlgDialog* dialog);
  const QOROwned<QORDlgDialog>& Held() const { return dialog_; }

private:
  QORStateCommand& command_;
  const QORDiaAction confirm_;
  const QOROwned<QORDialogAgent> closed_ = new QORDialogAgent("AgentPanel");
  QOROwned<QORDlgDialog> dialog_;
  enum { None, Confirmed, Refused } end_ = None;
};

// The dialog of a command. However the user closes it, the command ends.
//
//     host::Panel<QORDlgDialog> panel_{*this, Action(&Command::Apply)};
//     ...
//     panel_ = new QORDlgDialog(...);
//     panel_.EndsCommandIn({picking, editing});
template <class Dialog>
class Panel : public AnyPanel {
public:
  using AnyPanel::AnyPanel;

  // The dialog belongs to the command from now on, and the one before goes. With null there is none.
  Panel& operator=(Dialog* dialog) {
    Hold(dialog);
    return *this;
  }
  Dialog* Get() const { return static_cast<Dialog*>(Held().Get()); }
  operator Dialog*() const { return Get(); }
  Dialog* operator->() const { return static_cast<Dialog*>(Held().operator->()); }
};

}  // namespace host
