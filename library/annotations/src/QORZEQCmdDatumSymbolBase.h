#pragma once

#include "QORZEQMessageBoxes.h"
#include "QORZEQPanelCmd.h"
#include "component/Settings.h"

// What the symbols of datums and of their targets share.
class QORZEQCmdDatumSymbolBase : public QORZEQPanelCmd<QORZEQCmdCreationBaseForPropagationSel> {
protected:
  using QORZEQPanelCmd::QORZEQPanelCmd;
  static constexpr const char* FirstLabel = "A";
  static constexpr const char* ModificationDialog = "ModifyText";

  HRESULT OverloadToolbar() override { return SetAnchorKind(DatumAnchorKind); }
  bool ConfirmPanel() override {
    const QORIDrwSimpleText_var symbol = Annotation;
    QORUnicodeString label;
    const bool isRead = symbol && SUCCEEDED(symbol->GetString(Is<QORIDrwDatumTarget>(symbol) ? 2 : 1, &label));
    if (!isRead || !QORToken(label).GetToken().IsEmpty()) return true;
    QORZEQWarn("NoLabel", "QORZEQCommand", "QORZEQ.NoLabel");
    return false;
  }
  bool OpensCreationDialog() const { return !IsEdition() && !QORGetEnv("ZEQDatumAndTarget"); }

private:
  static constexpr int DatumAnchorKind = 5;
};
