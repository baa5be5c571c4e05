/*
 * Runs the general dimension command for a type given by the caller, with length and distance as
 * the types that remain to choose from.
 */
#include "QORZEQLengthDistanceDimCmd.h"

#include "component/Registration.h"

QORZEQLengthDistanceDimCmd::QORZEQLengthDistanceDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point,
                                                       bool onPattern, QORZEQDimensionType type, bool groupUpdate,
                                                       QORCommandMode commandMode, bool resolveInWorkObject)
    : QORZEQDimCmd(mode, ttrs, point, onPattern, type, commandMode, resolveInWorkObject) {
  // Set in the body, as the base constructor takes no such argument.
  GroupUpdate = groupUpdate;
}

void QORZEQLengthDistanceDimCmd::Virtual_FilterDimensionDefinition(QORRawCollint& types) {
  KeepTypes(types, {QORDrwDimLength, QORDrwDimDistance});
}

QOR_COMMAND(QORZEQLengthDistanceDimCmd, QORZEQDimCmd)
