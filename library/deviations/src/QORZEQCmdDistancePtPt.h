#pragma once

#include "QORZEQDeviationRefFrameCmd.h"

// Creates or edits the distance between two points.
class QORZEQCmdDistancePtPt : public QORZEQDeviationRefFrameCmd {
public:
  using Edited = QORIZEQDistancePtPt;
  explicit QORZEQCmdDistancePtPt(QORIZEQDistancePtPt* edited = nullptr);
  HRESULT BuildGraph() override;

private:
  QORIZEQ_var CreateAnnotation(QORITasAnnotFactory* factory) override;
  QORZEQDeviationListDlg* CreateDialog(DialogMode mode) override;
};
