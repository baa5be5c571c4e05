#pragma once

#include "QORZEQNoaFrame.h"

// The type of the note.
class QORZEQNoaDefinitionFrame : public QORZEQNoaFrame {
public:
  QORZEQNoaDefinitionFrame(QORIZEQNoa* note, QORDialog* parent, const char* name, QORZEQNoaForm form);
};
