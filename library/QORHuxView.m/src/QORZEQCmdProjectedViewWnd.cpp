/*
 * Shows five direction buttons and reports each press to the command. A press changes no button by
 * itself: the command calls RecordDirection once the view exists, or UndoLastDirection after an
 * undo, and ShowHistory derives the state of the buttons and of OK from history_.
 */
#include "QORZEQCmdProjectedViewWnd.h"

#include <algorithm>

#include "annotation/View.h"
#include "command/Application.h"
#include "component/Registration.h"

namespace {

constexpr int DialogStyle = 0x1040C00;
constexpr int FrameStyle = 1;
constexpr int AllSides = 126;

// Row and column place the buttons: TopView at 0, 1 stands right above RearView at 1, 1.
constexpr struct {
  const char* name;
  int direction, row, column;
} Cross[] = {
    {"TopView", QORZEQTopView, 0, 1},     {"LeftView", QORZEQLeftView, 1, 0},     {"RearView", QORZEQRearView, 1, 1},
    {"RightView", QORZEQRightView, 1, 2}, {"BottomView", QORZEQBottomView, 2, 1},
};

}  // namespace

QORZEQCmdProjectedViewWnd::QORZEQCmdProjectedViewWnd()
    : QORDlgDialog(QORMainWindow(), "ProjectedViewPanel", DialogStyle) {}

void QORZEQCmdProjectedViewWnd::Build() {
  auto* frame = new QORDlgFrame(this, "PushButtonsFrame", FrameStyle);
  for (const auto& each : Cross) {
    auto* button = buttons_[each.direction] = new QORDlgPushButton(frame, each.name);
    button->SetGridConstraints(each.row, each.column, 1, 1, AllSides);
    // Capturing the entry by reference works because Cross has static storage and outlives the
    // dialog.
    AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(),
                             [this, &each](auto...) { OnDirectionPushed(each.direction); });
  }
  ShowHistory();
  SetVisibility(QORDlgShow);
}

void QORZEQCmdProjectedViewWnd::OnDirectionPushed(int direction) {
  notification_.SetDirection(direction);
  SendNotification(GetFather(), &notification_);
}

void QORZEQCmdProjectedViewWnd::RecordDirection(int direction) {
  history_.push_back(direction);
  ShowHistory();
}

void QORZEQCmdProjectedViewWnd::UndoLastDirection() {
  if (!history_.empty()) history_.pop_back();
  ShowHistory();
}

void QORZEQCmdProjectedViewWnd::ShowHistory() {
  // With top and left in the history, those two buttons are greyed, the other three stay enabled
  // and OK is available.
  for (const auto& [direction, button] : buttons_)
    button->SetSensitivity(QORDlgEnabledIf(std::ranges::count(history_, direction) == 0));
  SetOKSensitivity(QORDlgEnabledIf(!history_.empty()));
}

QOR_CLASS(QORZEQCmdProjectedViewWnd, QORDlgDialog)
