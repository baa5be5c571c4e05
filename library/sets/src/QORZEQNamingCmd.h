#pragma once

#include "command/StateCommand.h"
#include "dialog/Windows.h"

// Base of the commands that make something at once and then ask for its name. Unless they confirm, it is taken back.
class QORZEQNamingCmd : public QORStateCommand {
public:
  using QORStateCommand::QORStateCommand;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  // Shows the dialog. However that is closed, the command ends.
  void RunWith(QORDlgDialog& dialog);
  // After OK. False when what was typed won't do.
  virtual bool Confirm() = 0;
  bool IsConfirmed() const { return confirmed_; }

private:
  bool confirmed_ = false;
};
