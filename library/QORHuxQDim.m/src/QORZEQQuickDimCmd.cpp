#include "QORZEQQuickDimCmd.h"

#include "component/Log.h"
#include "component/Registration.h"
#include "component/Text.h"

QORZEQQuickDimCmd::QORZEQQuickDimCmd(QORDrwDimMode* mode, QORCommandMode commandMode)
    : QORStateCommand("QORZEQQuickDimCmd", commandMode), DimensionMode(mode) {}

HRESULT QORZEQQuickDimCmd::BuildGraph() {
  host::Log::Write(host::Log::Level::Note, host::Concat("The command ", IsA(), " is not built"));
  return E_NOTIMPL;
}

QOR_CLASS(QORZEQQuickDimCmd, QORStateCommand)
