/*
 * Sets up the dimension command for angles: the default constructor presets the angular type,
 * while the other one passes the caller's type through unchanged.
 */
#include "QORZEQAngleDimCmd.h"

#include "component/Registration.h"

QORZEQAngleDimCmd::QORZEQAngleDimCmd() { Type = QORZEQAngularDimension; }

QORZEQAngleDimCmd::QORZEQAngleDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point, bool onPattern,
                                     QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject)
    : QORZEQDimCmd(mode, ttrs, point, onPattern, type, commandMode, resolveInWorkObject) {}

QOR_COMMAND(QORZEQAngleDimCmd, QORZEQDimCmd)
