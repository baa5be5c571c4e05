#include "QORZEQNoaHyperLinksFrame.h"

#include "component/Registration.h"

QORZEQNoaHyperLinksFrame::QORZEQNoaHyperLinksFrame(QORIZEQNoa* note, QORDialog* parent, const char* name,
                                                   QORZEQNoaForm form)
    : QORZEQNoaFrame(note, parent, name, form) {
  auto* button = Add<QORDlgPushButton>("LinkFramePbt", 0, 0, 2);
  AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(), [this](auto...) { OpenDialog(); });
}

void QORZEQNoaHyperLinksFrame::OpenDialog() {
  if (dialog_) return;
  dialog_ = new QORZEQURLInsertDlg(QORIURLLinkable_var(Note));
  dialog_->SetFather(this);
  dialog_->HideMore();
  dialog_->SetURLEditorAliasValue(Read(&QORIZEQNoa::GetTypeText));
  if (IsReadOnly()) dialog_->LimitEditability();
  for (QORNotification* closing : dialog_->GetClosingNotifications())
    AddAnalyseNotificationCB(dialog_, closing, [this](auto...) { dialog_ = nullptr; });
  dialog_->SetVisibility(QORDlgShow);
}

QOR_CLASS(QORZEQNoaHyperLinksFrame, QORDlgFrame)
