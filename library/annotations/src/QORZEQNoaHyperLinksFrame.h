#pragma once

#include "QORZEQNoaFrame.h"
#include "QORZEQURLInsertDlg.h"

// Opens the hyperlink dialog on the note.
class QORZEQNoaHyperLinksFrame : public QORZEQNoaFrame {
public:
  QORZEQNoaHyperLinksFrame(QORIZEQNoa* note, QORDialog* parent, const char* name, QORZEQNoaForm form);

private:
  void OpenDialog();
  void OnDialogClosed(QORCommand*, QORNotification* notification, void*);

  QOROwned<QORZEQURLInsertDlg> dialog_;
};
