#pragma once

#include "command/StateCommand.h"
#include "drafting/DimensionDefinition.h"

// The base of the commands that make dimensions. It has no graph yet, so nothing offers it.
class QORZEQQuickDimCmd : public QORStateCommand {
public:
  // The mode may be null.
  QORZEQQuickDimCmd(QORDrwDimMode* mode, QORCommandMode commandMode);
  HRESULT BuildGraph() override;

protected:
  QORDrwDimMode* const DimensionMode;
};
