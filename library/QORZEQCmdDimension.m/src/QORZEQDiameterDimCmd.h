#pragma once

#include "QORZEQDimCmd.h"

// The diameter of something round, or of a thread.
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
