#pragma once

#include "QORZEQDimCmd.h"

// The diameter of something round, of a thread, or between two elements, as of a circle of holes.
class QORZEQDiameterDimCmd : public QORZEQDimCmd {
public:
  QORZEQDiameterDimCmd();
  QORZEQDiameterDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point, bool onPattern,
                       QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype, bool groupUpdate,
                       QORCommandMode commandMode, bool resolveInWorkObject);
  QORZEQDiameterDimCmd(QORDrwDimMode* mode, const QORSO& selection, const QORMathPoint* point, bool onPattern,
                       QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject);

protected:
  void Virtual_FilterDimensionDefinition(QORRawCollint& types) override;
};
