#include "QORZEQRenameWnd.h"

#include "component/Registration.h"

namespace {

constexpr int RenameStyle = 0x1000E00;

}  // namespace

QORZEQRenameWnd::QORZEQRenameWnd(const QORUnicodeString& name, QORDialog* parent)
    : QORDlgDialog(parent, "QORZEQRenameWnd", RenameStyle) {
  auto* label = new QORDlgLabel(this, "RenameLabel");
  editor_ = new QORDlgEditor(this, "RenameEditor");
  editor_->SetText(name);
  SetHorizontalAttachment(0, 0, {label, editor_});
  AddAnalyseNotificationCB(editor_, editor_->GetEdtModifyNotification(),
                           [this](auto...) { SetOKSensitivity(QORDlgEnabledIf(!GetTypedName().IsEmpty())); });
  SetVisibility(QORDlgShow);
}

QOR_CLASS(QORZEQRenameWnd, QORDlgDialog)
