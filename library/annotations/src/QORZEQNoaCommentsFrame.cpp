#include "QORZEQNoaCommentsFrame.h"

#include "QORZEQHideTextButtons.h"
#include "component/Registration.h"

QORZEQNoaCommentsFrame::QORZEQNoaCommentsFrame(QORIZEQNoa* note, QORDialog* parent, const char* name,
                                               QORZEQNoaForm form)
    : QORZEQNoaFrame(note, parent, name, form) {
  auto* comments = Add<QORDlgEditor>("ComFrameEdt", 0, 0, 1, QORDlgEdtMultiline);
  comments->SetReadOnly(IsReadOnly());
  comments->SetVisibleTextWidth(36);
  comments->SetVisibleTextHeight(5);
  comments->SetText(Read(&QORIZEQNoa::GetComments));
  AddAnalyseNotificationCB(comments, comments->GetEdtModifyNotification(),
                           [this, comments](auto...) { Note->SetComments(comments->GetText().Wide().c_str()); });

  auto* buttons = new QORZEQHideTextButtons(this, comments);
  buttons->SetGridConstraints(3, 0, 1, 1, AllSides);
  buttons->SetSensitivity(QORDlgEnabledIf(!IsReadOnly()));
  if (IsReference()) AddPermission();
}

void QORZEQNoaCommentsFrame::AddPermission() {
  auto* check = Add<QORDlgCheckButton>("ComFrameAllowModifOnInstancesCbt", 4);
  int allowed = 0;
  Note->GetAllowModificationOnInstances(&allowed);
  check->SetState(QORDlgCheckedIf(allowed));
  check->SetSensitivity(QORDlgEnabledIf(MayDefine()));
  AddAnalyseNotificationCB(check, check->GetChkBModifyNotification(),
                           [this, check](auto...) { Note->SetAllowModificationOnInstances(check->IsChecked()); });
}

QOR_CLASS(QORZEQNoaCommentsFrame, QORDlgFrame)
