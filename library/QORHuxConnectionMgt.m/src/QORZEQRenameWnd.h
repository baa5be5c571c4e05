#pragma once

#include "dialog/Controls.h"
#include "dialog/Windows.h"

// Asks for a name; an empty one can't be confirmed. Its opener listens to OK, Cancel and the close box.
class QORZEQRenameWnd : public QORDlgDialog {
public:
  QORZEQRenameWnd(const QORUnicodeString& name, QORDialog* parent);

  QORUnicodeString GetTypedName() const { return editor_->GetText(); }

private:
  QORDlgEditor* editor_;
};
