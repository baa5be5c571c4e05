#include "command/Behaviours.h"

#include "command/Editor.h"
#include "component/Registration.h"

HRESULT QORExtIContextualMenu::GetContextualMenu(QORCmdContainer*& menu) {
  menu = &Menu;
  return S_OK;
}

void QORExtIUIActivate::UIActivate(QORPathElement* path) {
  // A window in the background turns to another object when the one that was in work there is deleted.
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  for (QORFrmEditor* each : QORFrmEditor::All())
    if (path && each->GetUIActiveObject() == *path) editor = each;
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
