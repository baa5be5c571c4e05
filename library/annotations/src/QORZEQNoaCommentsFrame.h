#pragma once

#include "QORZEQNoaFrame.h"

// The comments of the note, and for a reference whether its instances may change theirs.
class QORZEQNoaCommentsFrame : public QORZEQNoaFrame {
public:
  QORZEQNoaCommentsFrame(QORIZEQNoa* note, QORDialog* parent, const char* name, QORZEQNoaForm form);

private:
  void AddPermission();
};
