/*
 * Specialises the general dimension command for diameters: the constructors choose the subtype,
 * and an override narrows the kinds of dimension on offer.
 */
#include "QORZEQDiameterDimCmd.h"

#include "component/Registration.h"

QORZEQDiameterDimCmd::QORZEQDiameterDimCmd() { SubType = QORZEQDiameterSubType; }

QORZEQDiameterDimCmd::QORZEQDiameterDimCmd(QORDrwDimMode* mode, QORITTRS* ttrs, const QORMathPoint* point,
                                           bool onPattern, QORZEQDimensionType type,
                                           QORZEQLinearDimensionSubType subtype, bool groupUpdate,
                                           QORCommandMode commandMode, bool resolveInWorkObject)
    : QORZEQDimCmd(mode, ttrs, point, onPattern, type, commandMode, resolveInWorkObject) {
  // Both members are inherited, so they are set in the body, after the base constructor has run.
  SubType = subtype;
  GroupUpdate = groupUpdate;
}

QORZEQDiameterDimCmd::QORZEQDiameterDimCmd(QORDrwDimMode* mode, const QORSO& selection, const QORMathPoint* point,
                                           bool onPattern, QORZEQDimensionType type, QORCommandMode commandMode,
                                           bool resolveInWorkObject)
    : QORZEQDimCmd(mode, selection, point, onPattern, type, commandMode, resolveInWorkObject) {
  // A selection gets the plain diameter subtype, whereas the constructor for a TTRS leaves that
  // choice to its caller.
  SubType = QORZEQDiameterSubType;
}

// Only the listed types may remain in `types`. The distance is among them because a diameter can
// also be measured between two elements.
void QORZEQDiameterDimCmd::Virtual_FilterDimensionDefinition(QORRawCollint& types) {
  KeepTypes(types, {QORDrwDimDiameter, QORDrwDimDiameterTangent, QORDrwDimDiameterCylinder, QORDrwDimDiameterEdge,
                    QORDrwDimDistance});
}

QOR_COMMAND(QORZEQDiameterDimCmd, QORZEQDimCmd)
