#pragma once

#include "annotation/Dimensions.h"
#include "command/Command.h"
#include "command/Selection.h"
#include "drafting/DimensionDefinition.h"

// Of the component "QORZEQCommandServices": dimension commands for other libraries. The engine runs what is handed out.
QOR_HANDLE(QORIZEQCommandServices)
class QORIZEQCommandServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCommandServices, QORBaseUnknown, "A327EBD8-4E42-4AA4-83D6-5708F4050543")
  // Edits the dimension.
  virtual HRESULT CreateDimCmd(QORCommand** command, QORIZEQAdvDim* dimension, QORCommandMode commandMode) = 0;
  // Mode and point may be null.
  virtual HRESULT CreateDiameterDimCmd(QORCommand** command, QORDrwDimMode* mode, const QORSO* selection,
                                       const QORMathPoint* point, bool onPattern, QORZEQDimensionType type,
                                       QORCommandMode commandMode) = 0;
};
