#pragma once

#include "annotation/Datum.h"

// All that the user can set on a datum target.
struct QORZEQTargetSettings {
  static QORZEQTargetSettings Of(QORBaseUnknown* target);
  // The target is redrawn.
  void WriteTo(QORBaseUnknown* target) const;

  bool isNamedAutomatically = true;
  QORUnicodeString freeLabel;
  QORZEQTargetForm form = QORZEQNoForm;
  double firstSize = 0, secondSize = 0;  // of a rectangle; a circle has only the first
};
