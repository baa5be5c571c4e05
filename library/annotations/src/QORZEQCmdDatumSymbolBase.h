#pragma once

#include "QORZEQPanelCmd.h"
#include "component/Settings.h"

// What the symbols of datums and of their targets share.
class QORZEQCmdDatumSymbolBase : public QORZEQPanelCmd<QORZEQCmdCreationBaseForPropagationSel> {
protected:
  using QORZEQPanelCmd::QORZEQPanelCmd;
  static constexpr const char* FirstLabel = "A";
  static constexpr const char* ModificationDialog = "ModifyText";

  HRESULT OverloadToolbar() override { return SetAnchorKind(DatumAnchorKind); }
  bool OpensCreationDialog() const { return !IsEdition() && !QORGetEnv("ZEQDatumAndTarget"); }

private:
  static constexpr int DatumAnchorKind = 5;
};
