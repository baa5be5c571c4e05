#pragma once

#include "annotation/Note.h"
#include "dialog/Controls.h"

// What the dialog of a note with attributes lets the user change.
enum class QORZEQNoaForm { Reference, ReadOnlyReference, Instance, ReadOnlyInstance };

// Base of that dialog's frames. They write every change straight into the note.
class QORZEQNoaFrame : public QORDlgFrame {
protected:
  QORZEQNoaFrame(QORIZEQNoa* note, QORDialog* parent, const char* name, QORZEQNoaForm form)
      : QORDlgFrame(parent, name, 1), Note(note), form_(form) {}

  bool IsReference() const { return form_ == QORZEQNoaForm::Reference || form_ == QORZEQNoaForm::ReadOnlyReference; }
  bool IsReadOnly() const {
    return form_ == QORZEQNoaForm::ReadOnlyReference || form_ == QORZEQNoaForm::ReadOnlyInstance;
  }
  bool MayDefine() const { return form_ == QORZEQNoaForm::Reference; }

  template <class Control>
  Control* Add(const char* name, int row, int column = 0, int columns = 1, int style = 0) {
    auto* control = new Control(this, name, style);
    control->SetGridConstraints(row, column, columns, 1, AllSides);
    return control;
  }

  QORUnicodeString Read(HRESULT (QORIZEQNoa::*getter)(wchar_t**)) const {
    QORReceivedText text;
    (Note.Get()->*getter)(text.Out());
    return text.Text();
  }

  static constexpr int AllSides = 30;
  const QORIZEQNoa_var Note;

private:
  const QORZEQNoaForm form_;
};
