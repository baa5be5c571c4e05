#pragma once

#include "dialog/Controls.h"
#include "dialog/Windows.h"

// The two buttons below a long text: Add appends a text file to the editor, Reset empties it. Both notify as typing
// does. Without an editor they do nothing.
class QORZEQHideTextButtons : public QORDlgFrame {
public:
  QORZEQHideTextButtons(QORDialog* parent, QORDlgEditor* editor);

private:
  void OpenFileBox();
  void OnFileBoxClosed(QORCommand*, QORNotification* notification, void*);

  QORDlgEditor* const editor_;
  QOROwned<QORDlgFile> fileBox_;
};
