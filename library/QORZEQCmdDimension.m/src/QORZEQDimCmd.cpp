#include "QORZEQDimCmd.h"

#include "component/Registration.h"
#include "services/TTRSAgent.h"

QORZEQDimCmd::QORZEQDimCmd(QORDrwDimMode* mode, const QORSO& selection, const QORMathPoint* point, bool onPattern,
                           QORZEQDimensionType type, QORCommandMode commandMode, bool resolveInWorkObject)
    : QORZEQQuickDimCmd(mode, commandMode), Type(type), OnPattern(onPattern), ResolveInWorkObject(resolveInWorkObject) {
  if (point) Position = *point;
  if (selection.GetSize() > 0) QORNew<QORZEQTTRSAgent>(0)->GetTTRS(&selection, Support.Out());
}

QORZEQDimCmd::QORZEQDimCmd(QORIZEQAdvDim* dimension, QORCommandMode commandMode, bool resolveInWorkObject)
    : QORZEQQuickDimCmd(nullptr, commandMode), Edited(dimension), ResolveInWorkObject(resolveInWorkObject) {}

QOR_CLASS(QORZEQDimCmd, QORZEQQuickDimCmd)
