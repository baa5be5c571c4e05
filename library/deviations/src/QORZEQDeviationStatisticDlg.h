#pragma once

#include "QORZEQDeviationListDlg.h"

class QORZEQDeviationTabPageStatLawPub;

// A definition page for the derived dialog to fill, and the page of the law.
class QORZEQDeviationStatisticDlg : public QORZEQDeviationListDlg {
protected:
  using QORZEQDeviationListDlg::QORZEQDeviationListDlg;
  void Build() override;

  QORDlgTabPage* DefinitionPage = nullptr;
  QORZEQDeviationTabPageStatLawPub* LawPage = nullptr;
};
