#pragma once

#include <map>

#include "QORZEQNotifProjectedView.h"
#include "dialog/Controls.h"
#include "dialog/Windows.h"

// A cross of buttons, one for each direction in which a front view can be projected.
class QORZEQCmdProjectedViewWnd : public QORDlgDialog {
public:
  QORZEQCmdProjectedViewWnd();
  void Build() override;

  // A direction can be used once while its view stands, and OK needs one at least.
  void RecordDirection(int direction);
  void UndoLastDirection();

private:
  void OnDirectionPushed(int direction);
  void ShowHistory();

  std::map<int, QORDlgPushButton*> buttons_;  // by direction
  std::vector<int> history_;
  QORZEQNotifProjectedView notification_;
};
