#pragma once

#include "dialog/ListControls.h"

// The page on which a deviation is made local or global. Any other type selects nothing, and stays until the user
// chooses.
class QORZEQDeviationAnalysisTabPage : public QORDlgTabPage {
public:
  QORZEQDeviationAnalysisTabPage(QORDlgTabContainer* container, const char* name, int type);

  int GetType() const { return type_; }
  void SetType(int type);

private:
  int type_;
  QORDlgCombo* combo_ = nullptr;
};
