#pragma once

#include "QORZEQDimCmd.h"

// The radius of something round, or between two elements.
class QORZEQRadiusDimCmd : public QORZEQDimCmd {
public:
  QORZEQRadiusDimCmd();
  QORZEQRadiusDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point, bool onPattern,
                     QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject);

protected:
  void Virtual_FilterDimensionDefinition(QORRawCollint& types) override;
};
