#include "QORZEQCmdTextCreation.h"
#include "command/Editor.h"
#include "component/Registration.h"

// Edits the label of the selected flag note as a text is edited.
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
    return selected.empty() ? nullptr : selected.front()->Find<QORIZEQFlagNote>();
  }
};

QOR_COMMAND(QORZEQCmdEditFlagNotelabel, QORZEQCmdTextCreation)
