#include "QORZEQNoaDefinitionFrame.h"

#include "component/Registration.h"

QORZEQNoaDefinitionFrame::QORZEQNoaDefinitionFrame(QORIZEQNoa* note, QORDialog* parent, const char* name,
                                                   QORZEQNoaForm form)
    : QORZEQNoaFrame(note, parent, name, form) {
  Add<QORDlgLabel>("DefFrameNoaLabel", 0);
  auto* type = Add<QORDlgEditor>("DefFrameNoaEdt", 0, 1, 2);
  type->SetVisibleTextWidth(34);
  type->SetText(Read(&QORIZEQNoa::GetTypeText));
  type->SetSensitivity(QORDlgEnabledIf(MayDefine()));
  AddAnalyseNotificationCB(type, type->GetEdtModifyNotification(),
                           [this, type](auto...) { Note->SetTypeText(type->GetText().Wide().c_str()); });
}

QOR_CLASS(QORZEQNoaDefinitionFrame, QORDlgFrame)
