#pragma once

#include "QORZEQDeviationAnalysisTabPage.h"
#include "annotation/Deviations.h"

// The analysis page that reads and writes the annotation itself.
class QORZEQDeviationTabPageAnalysis : public QORZEQDeviationAnalysisTabPage {
public:
  QORZEQDeviationTabPageAnalysis(QORDlgTabContainer* container, const char* name, QORIZEQ* annotation);
  static int TypeOf(const QORIZEQDeviationType_var& annotation);
  HRESULT Apply() { return annotation_ ? annotation_->SetType(GetType()) : E_FAIL; }

private:
  const QORIZEQDeviationType_var annotation_;
};
