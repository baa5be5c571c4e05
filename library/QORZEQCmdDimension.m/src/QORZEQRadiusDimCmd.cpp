/*
 * Narrows the general dimension command to radii: both constructors set the same subtype, and the
 * filter leaves only the radius types and the plain distance for the base to work with.
 */
#include "QORZEQRadiusDimCmd.h"

#include "component/Registration.h"

QORZEQRadiusDimCmd::QORZEQRadiusDimCmd() { SubType = QORZEQRadiusSubType; }

QORZEQRadiusDimCmd::QORZEQRadiusDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point, bool onPattern,
                                       QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject)
    : QORZEQDimCmd(mode, ttrs, point, onPattern, type, commandMode, resolveInWorkObject) {
  // The base constructor is given no subtype, so it is set once the base is built.
  SubType = QORZEQRadiusSubType;
}

void QORZEQRadiusDimCmd::Virtual_FilterDimensionDefinition(QORRawCollint& types) {
  KeepTypes(types,
            {QORDrwDimRadius, QORDrwDimRadiusTangent, QORDrwDimRadiusCylinder, QORDrwDimRadiusEdge, QORDrwDimDistance});
}

QOR_COMMAND(QORZEQRadiusDimCmd, QORZEQDimCmd)
