#pragma once

#include "QORZEQToleranceCmd.h"

// Creates a tolerance of form, or of the positions within a pattern, or edits one.
class QORZEQTolWoDRFCmd : public QORZEQToleranceCmd {
public:
  // From the advisor. The context annotation may be null.
  QORZEQTolWoDRFCmd(int code, QORITTRS* support, QORBaseUnknown* context, const QORMathPoint& point, bool onPattern,
                    QORCommandMode commandMode);
  // The edition; the dialog opens at once.
  explicit QORZEQTolWoDRFCmd(QORBaseUnknown* tolerance);

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  HRESULT AnalyseZEQSelectedForOffset() override;
  QORZEQToleranceWnd* NewPanel() override;
};
