#pragma once

#include "QORZEQDimCmd.h"

// The length of a straight edge, or the distance between two elements.
class QORZEQLengthDistanceDimCmd : public QORZEQDimCmd {
public:
  QORZEQLengthDistanceDimCmd() = default;
  QORZEQLengthDistanceDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point, bool onPattern,
                             QORZEQDimensionType type, bool groupUpdate, QORCommandMode commandMode,
                             bool resolveInWorkObject);

protected:
  void Virtual_FilterDimensionDefinition(QORRawCollint& types) override;
};
