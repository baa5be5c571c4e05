#pragma once

#include <vector>

#include "annotation/Deviations.h"
#include "dialog/ListControls.h"
#include "parameters/StatisticalLaws.h"

class QORZEQDeviationFrmLaw;

// The choice of a law, its parameters, and the statistics that follow from them. An edited law keeps its kind.
class QORZEQDeviationFrmMultiListLaw : public QORDlgFrame {
public:
  // Mode 1 is edition, any other creation. Without an annotation it stays empty.
  QORZEQDeviationFrmMultiListLaw(QORDialog* parent, const char* name, QORIZEQ* annotation, int commandMode);

  // The chosen law, with the typed values saved into it.
  HRESULT GetLaw(QORISpecObject** law);
  // The edited law is of a kind that has no frame.
  bool HasNothingToWrite() const { return isFrameless_; }
  // What the law doesn't have is left empty.
  HRESULT ShowStatistics(QORIStatLawParam* law);

private:
  void Build() override;
  HRESULT FillForCreation(QORIStatLawFactory* factory);
  HRESULT FillForEdition(QORIStatLawParam* law);
  QORZEQDeviationFrmLaw* Adopt(QORZEQDeviationFrmLaw* frame);
  void OnLawSelected();

  QORDlgCombo* combo_ = nullptr;
  QORDlgEditor* mean_ = nullptr;
  QORDlgEditor* deviation_ = nullptr;
  QORDlgEditor* interval_ = nullptr;
  std::vector<QORZEQDeviationFrmLaw*> frames_;  // one for each line
  QORZEQDeviationFrmLaw* chosen_ = nullptr;
  bool isFrameless_ = false;
};
