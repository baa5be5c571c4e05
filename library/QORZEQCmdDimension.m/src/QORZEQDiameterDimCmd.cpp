#include "QORZEQDiameterDimCmd.h"

#include "component/Registration.h"

QORZEQDiameterDimCmd::QORZEQDiameterDimCmd(QORDrwDimMode* mode, const QORSO& selection, const QORMathPoint* point,
                                           bool onPattern, QORZEQDimensionType type, QORCommandMode commandMode,
                                           bool resolveInWorkObject)
    : QORZEQDimCmd(mode, selection, point, onPattern, type, commandMode, resolveInWorkObject) {
  SubType = QORZEQDiameterSubType;
}

QOR_CLASS(QORZEQDiameterDimCmd, QORZEQDimCmd)
