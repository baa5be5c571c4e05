#pragma once

#include "QORZEQDeviationCmdAnnotTasBase.h"

// Creates or edits the deviation of one point.
class QORZEQDeviationCmd : public QORZEQDeviationCmdAnnotTasBase {
public:
  QORZEQDeviationCmd() : QORZEQDeviationCmdAnnotTasBase(QORZEQModeDeviation) {}
  explicit QORZEQDeviationCmd(QORIZEQ* annotation);

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  HRESULT CreatePanel() override;
};
