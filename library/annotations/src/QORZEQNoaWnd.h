#pragma once

#include "dialog/Windows.h"

// The dialog of a note with attributes. What it offers depends on whether the note is a reference or an instance.
class QORZEQNoaWnd : public QORDlgDialog {
public:
  QORZEQNoaWnd();
  using QORDlgDialog::Build;
  void Build(QORBaseUnknown* note);

  // The option that lets references be made and changed.
  static bool IsAuthoringAllowed();
  // Whether the user can change the type of the note.
  static bool MayDefine(QORBaseUnknown* note);
};
