#include "QORZEQQuickDimCmd.h"

// The quick-dimension tool of workbenches that resolve geometry in the object in work.
class QORZEQQuickDimResolutionInWorkObjectCmd : public QORZEQQuickDimCmd {
public:
  QORZEQQuickDimResolutionInWorkObjectCmd() { SetResolutionInWorkObject(true); }
};

QOR_COMMAND(QORZEQQuickDimResolutionInWorkObjectCmd, QORZEQQuickDimCmd)
