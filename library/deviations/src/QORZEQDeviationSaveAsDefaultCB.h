#pragma once

#include "dialog/Controls.h"

// Offered, but never sensitive: no defaults are kept.
class QORZEQDeviationSaveAsDefaultCB : public QORDlgCheckButton {
public:
  QORZEQDeviationSaveAsDefaultCB(QORDialog* parent, const char* name, int style = 0);
};
