#pragma once

#include "QORZEQDeviationTabPageStatLaw.h"

// The law page for dialogs that write the annotation themselves.
class QORZEQDeviationTabPageStatLawPub : public QORZEQDeviationTabPageStatLaw {
public:
  using QORZEQDeviationTabPageStatLaw::QORZEQDeviationTabPageStatLaw;
  // With the typed values saved into it.
  HRESULT GetLaw(QORIStatLawParam** law);
};
