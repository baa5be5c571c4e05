#include "QORZEQCmdTextCreation.h"
#include "QORZEQPermissions.h"
#include "command/Editor.h"
#include "component/Registration.h"

// Edits the label of the selected flag note as a text is edited. That of a locked one stays as it is.
class QORZEQCmdEditFlagNotelabel : public QORZEQCmdTextCreation {
public:
  QORZEQCmdEditFlagNotelabel() : QORZEQCmdTextCreation(SelectedFlagNote()) {
    SetResourceIdentifier("QORZEQCmdEditFlagNotelabel");
  }

private:
  static QORIZEQ_var SelectedFlagNote() {
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    if (!editor) return nullptr;
    const auto selected = editor->GetCSO()->Paths();
    const QORIZEQ_var note = selected.empty() ? nullptr : selected.front()->Find<QORIZEQFlagNote>();
    return QORZEQEditionAllowed(note) ? note : nullptr;
  }
};

QOR_COMMAND(QORZEQCmdEditFlagNotelabel, QORZEQCmdTextCreation)
