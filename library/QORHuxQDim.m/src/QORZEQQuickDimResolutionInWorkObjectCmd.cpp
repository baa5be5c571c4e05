/*
 * Switches on resolution in the object in work when the command is constructed, and leaves the
 * picks, the making of dimensions and the end to QORZEQQuickDimCmd.
 */
#include "QORZEQQuickDimResolutionInWorkObjectCmd.h"

#include "component/Registration.h"

QORZEQQuickDimResolutionInWorkObjectCmd::QORZEQQuickDimResolutionInWorkObjectCmd(QORDrwDimMode* mode,
                                                                                 QORCommandMode commandMode,
                                                                                 bool readSettings)
    : QORZEQQuickDimCmd(mode, commandMode, readSettings) {
  SetResolutionInWorkObject(true);
}

QOR_COMMAND(QORZEQQuickDimResolutionInWorkObjectCmd, QORZEQQuickDimCmd)
