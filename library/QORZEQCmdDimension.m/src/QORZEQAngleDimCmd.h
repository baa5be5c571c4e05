#pragma once

#include "QORZEQDimCmd.h"

// The angle between two elements, or of a cone.
class QORZEQAngleDimCmd : public QORZEQDimCmd {
public:
  QORZEQAngleDimCmd();
  QORZEQAngleDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point, bool onPattern,
                    QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject);
};
