#pragma once

#include "QORZEQQuickDimCmd.h"

// The quick-dimension tool of workbenches that resolve geometry in the object in work.
class QORZEQQuickDimResolutionInWorkObjectCmd : public QORZEQQuickDimCmd {
public:
  explicit QORZEQQuickDimResolutionInWorkObjectCmd(QORDrwDimMode* mode = nullptr,
                                                   QORCommandMode commandMode = QORCommandModeExclusive,
                                                   bool readSettings = true);
};
