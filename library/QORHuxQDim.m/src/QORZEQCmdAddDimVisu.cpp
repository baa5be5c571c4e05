#include "QORZEQCmdAddDimVisu.h"

#include "component/Registration.h"

QORZEQCmdAddDimVisu::QORZEQCmdAddDimVisu(QORBaseUnknown* object, unsigned char flag, QORCommandMode mode)
    : QORZEQCmdCreationBase(QORZEQModeAddDimensionDisplay, mode), Object(object), Flag(flag) {
  SetResourceIdentifier("QORZEQCmdAddDimVisu");
}

QOR_CLASS(QORZEQCmdAddDimVisu, QORZEQCmdCreationBase)
