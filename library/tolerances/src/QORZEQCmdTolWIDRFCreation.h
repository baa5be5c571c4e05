#pragma once

#include "QORZEQToleranceCmd.h"
#include "annotation/Datum.h"

// Creates a geometric tolerance that refers to a reference frame, or edits one.
class QORZEQCmdTolWIDRFCreation : public QORZEQToleranceCmd {
public:
  // From the advisor. The context annotation and the reference frame may be null.
  QORZEQCmdTolWIDRFCreation(int code, QORITTRS* support, QORBaseUnknown* context, QORBaseUnknown* referenceFrame,
                            const QORMathPoint& point, bool onPattern, QORCommandMode commandMode);
  // The edition; the dialog opens at once.
  explicit QORZEQCmdTolWIDRFCreation(QORBaseUnknown* tolerance);

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  HRESULT AnalyseZEQSelectedForOffset() override;
  QORZEQToleranceWnd* NewPanel() override;

private:
  const QORIZEQReferenceFrame_var referenceFrame_;
};
