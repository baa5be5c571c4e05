#include "command/Behaviours.h"

#include "command/Editor.h"
#include "component/Registration.h"

HRESULT QORExtIContextualMenu::GetContextualMenu(QORCmdContainer*& menu) {
  menu = &Menu;
  return S_OK;
}

void QORExtIUIActivate::UIActivate(QORPathElement*) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor) return;
  editor->SetWorkshop(workshop_);
  editor->SetDefaultCommand(defaultCommand_);
}

// Parts and products are worked on in the workbench itself.
class WorkbenchActivation : public QORExtIUIActivate {
public:
  WorkbenchActivation() : QORExtIUIActivate("", QORFrmEditor::SelectCommand) {}
};
QOR_EXTENSION(WorkbenchActivation, "QORPart QORProduct", QORIUIActivate)

QOR_CLASS(QOREndContext, QORNotification)
