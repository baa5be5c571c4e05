#pragma once

#include "QORZEQDeviationRefFrameCmd.h"

// Creates or edits correlated deviations: on points picked one by one, or on all those of a geometrical set.
class QORZEQDeviationCorrelatedCmd : public QORZEQDeviationRefFrameCmd {
public:
  using Edited = QORIZEQDeviationCorrelated;
  explicit QORZEQDeviationCorrelatedCmd(QORIZEQDeviationCorrelated* edited = nullptr);
  HRESULT BuildGraph() override;

private:
  QORIZEQ_var CreateAnnotation(QORITasAnnotFactory* factory) override;
  QORZEQDeviationListDlg* CreateDialog(DialogMode mode) override;
};
