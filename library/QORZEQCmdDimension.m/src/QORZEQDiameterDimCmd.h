#pragma once

#include "QORZEQDimCmd.h"

class QORZEQDiameterDimCmd : public QORZEQDimCmd {
public:
  QORZEQDiameterDimCmd(QORDrwDimMode* mode, const QORSO& selection, const QORMathPoint* point, bool onPattern,
                       QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject);
};
