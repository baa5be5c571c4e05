#pragma once

#include "annotation/Datum.h"

// The two sizes belong to a rectangle; a circle has only the first.
struct QORZEQTargetArea {
  bool HasSize() const { return form == QORZEQCircularForm || form == QORZEQRectangularForm; }

  QORZEQTargetForm form = QORZEQNoForm;
  double firstSize = 0, secondSize = 0;
};

// All that the user can set on a datum target.
struct QORZEQTargetSettings {
  static QORZEQTargetSettings Of(QORBaseUnknown* target);
  // The target is redrawn.
  void WriteTo(QORBaseUnknown* target) const;

  bool isNamedAutomatically = true;
  QORUnicodeString freeLabel;
  QORZEQTargetArea area;
};
