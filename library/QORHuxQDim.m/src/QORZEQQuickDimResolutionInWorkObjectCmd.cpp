#include "QORZEQQuickDimResolutionInWorkObjectCmd.h"

QORZEQQuickDimResolutionInWorkObjectCmd::QORZEQQuickDimResolutionInWorkObjectCmd(QORDrwDimMode* mode,
                                                                                 QORCommandMode commandMode,
                                                                                 bool readSettings)
    : QORZEQQuickDimCmd(mode, commandMode, readSettings) {
  SetResolutionInWorkObject(true);
}

QOR_COMMAND(QORZEQQuickDimResolutionInWorkObjectCmd, QORZEQQuickDimCmd)
