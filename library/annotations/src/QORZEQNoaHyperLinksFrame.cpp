#include "QORZEQNoaHyperLinksFrame.h"

#include "component/Registration.h"

QORZEQNoaHyperLinksFrame::QORZEQNoaHyperLinksFrame(QORIZEQNoa* note, QORDialog* parent, const char* name,
                                                   QORZEQNoaForm form)
    : QORZEQNoaFrame(note, parent, name, form) {
  auto* button = Add<QORDlgPushButton>("LinkFramePbt", 0, 0, 2);
  AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(), [this](auto...) { OpenDialog(); });
}

// Links without a name of their own are offered the type of the note.
void QORZEQNoaHyperLinksFrame::OpenDialog() {
  if (dialog_) return;
  dialog_ = new QORZEQURLInsertDlg(QORIURLLinkable_var(Note));
  dialog_->SetFather(this);
  dialog_->HideMore();
  if (dialog_->GetAlias().IsEmpty()) dialog_->SetURLEditorAliasValue(Read(&QORIZEQNoa::GetTypeText));
  if (IsReadOnly()) dialog_->LimitEditability();
  for (QORNotification* closing : dialog_->GetClosingNotifications())
    AddAnalyseNotificationCB(dialog_, closing, &QORZEQNoaHyperLinksFrame::OnDialogClosed);
  dialog_->SetVisibility(QORDlgShow);
}

void QORZEQNoaHyperLinksFrame::OnDialogClosed(QORCommand*, QORNotification* notification, void*) {
  if (notification == dialog_->GetDiaOKNotification() && dialog_->IsAliasModified())
    QORIKLDURLLink_var(Note)->SetAlias(dialog_->GetAlias());
  dialog_ = nullptr;
}

QOR_CLASS(QORZEQNoaHyperLinksFrame, QORDlgFrame)
