#pragma once

#include "workbench/Painter.h"

// What the painters of annotations have in common. The object that is extended is the source.
class QORZEQPainterProperties : public QORDrwPainterPropertiesAdapt {
public:
  HRESULT ApplyProperties(QORSO* targets) override;

private:
  // Called for a dimension, and for each of a system.
  virtual void PaintDimension(QORBaseUnknown* target) = 0;
};
