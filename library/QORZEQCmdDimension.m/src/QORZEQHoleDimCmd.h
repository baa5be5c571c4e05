#pragma once

#include "QORZEQDimCmd.h"

// One size of a hole or pin that is no cylinder: the length of an edge, or the distance between two elements.
class QORZEQHoleDimCmd : public QORZEQDimCmd {
public:
  QORZEQHoleDimCmd() = default;
  // The index counts from 1. Of a slot with round ends, 1 is the length and 2 the width.
  QORZEQHoleDimCmd(QORDrwDimMode* mode, QORITTRS* hole, int index, const QORMathPoint* point, bool onPattern,
                   QORCommandMode commandMode, bool resolveInWorkObject);

protected:
  MeasuringModes Virtual_InitMeasuringMode() override {
    return Support ? MeasuringModes() : QORZEQQuickDimCmd::Virtual_InitMeasuringMode();
  }
  void Virtual_FilterDimensionDefinition(QORRawCollint& types) override;
};
