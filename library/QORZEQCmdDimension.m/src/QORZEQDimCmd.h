#pragma once

#include "QORZEQQuickDimCmd.h"
#include "annotation/Annotation.h"
#include "annotation/Dimensions.h"

// Makes one semantic dimension on a given support, or edits the limits of one.
class QORZEQDimCmd : public QORZEQQuickDimCmd {
public:
  // With `onPattern` one member of the support is dimensioned. The point may be null.
  QORZEQDimCmd(QORDrwDimMode* mode, const QORSO& selection, const QORMathPoint* point, bool onPattern,
               QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject);
  QORZEQDimCmd(QORIZEQAdvDim* dimension, QORCommandMode commandMode, bool resolveInWorkObject);

  bool IsInCreation() const { return !Edited; }
  QORZEQDimensionType GetDimensionType() const { return Type; }
  QORZEQLinearDimensionSubType GetLinearDimensionSubType() const { return SubType; }

protected:
  QORZEQDimensionType Type = QORZEQLinearDimension;
  QORZEQLinearDimensionSubType SubType = QORZEQDistanceSubType;
  bool OnPattern = false;
  QORITTRS_var Support;
  std::optional<QORMathPoint> Position;
  QORIZEQ_var Edited;
  bool ResolveInWorkObject;
};
