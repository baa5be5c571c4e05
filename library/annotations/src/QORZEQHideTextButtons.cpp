#include "QORZEQHideTextButtons.h"

#include "QORZEQURLInsertDlg.h"
#include "component/Registration.h"

namespace {

constexpr int FrameStyle = 0xc0000;
constexpr int FileBoxStyle = 512;

}  // namespace

QORZEQHideTextButtons::QORZEQHideTextButtons(QORDialog* parent, QORDlgEditor* editor)
    : QORDlgFrame(parent, "ZEQHideTextButton", FrameStyle), editor_(editor) {
  auto* add = new QORDlgPushButton(this, "AddButtonHideText");
  auto* reset = new QORDlgPushButton(this, "ResetButtonHideText");
  SetHorizontalAttachment(0, 1, {add, reset});
  if (!editor) return;
  AddAnalyseNotificationCB(add, add->GetPushBActivateNotification(), [this](auto...) { OpenFileBox(); });
  AddAnalyseNotificationCB(reset, reset->GetPushBActivateNotification(), [editor](auto...) { editor->SetText({}, 1); });
}

void QORZEQHideTextButtons::OpenFileBox() {
  fileBox_ = new QORDlgFile(this, "FileView", FileBoxStyle);
  fileBox_->SetTitle("Import File");
  fileBox_->SetFilterPattern({"Text Files (*.txt)", "All Files (*.*)"}, {"*.txt", "*.*"});
  for (QORNotification* closing : fileBox_->GetClosingNotifications())
    AddAnalyseNotificationCB(fileBox_, closing, &QORZEQHideTextButtons::OnFileBoxClosed);
  fileBox_->SetVisibility(QORDlgShow);
}

void QORZEQHideTextButtons::OnFileBoxClosed(QORCommand*, QORNotification* notification, void*) {
  const QORUnicodeString path = notification == fileBox_->GetDiaOKNotification() ? fileBox_->GetSelection() : "";
  fileBox_->SetVisibility(QORDlgHide);
  fileBox_ = nullptr;
  if (path.IsEmpty()) return;

  QORUnicodeString text, reason;
  if (SUCCEEDED(QORZEQURLInsertDlg::ReadTextFile(path, text, &reason)))
    editor_->SetText(editor_->GetText() + text, 1);
  else
    QORDlgNotify::Show("FileNotImported", QORDlgNfyWarning, reason, FindResource("NotImported").value_or(""));
}

QOR_CLASS(QORZEQHideTextButtons, QORDlgFrame)
