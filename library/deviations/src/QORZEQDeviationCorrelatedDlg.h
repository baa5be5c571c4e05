#pragma once

#include "QORZEQDeviationListDlg.h"
#include "QORZEQDeviationMultiListForPoint.h"
#include "parameters/StatisticalLaws.h"

class QORZEQDeviationAnalysisTabPage;

// The dialog of correlated deviations. Of the file of measured values only the path is kept.
class QORZEQDeviationCorrelatedDlg : public QORZEQDeviationListDlg {
public:
  QORZEQDeviationCorrelatedDlg(QORIZEQ* annotation, Mode mode);

  HRESULT Apply() override;
  HRESULT AddPoint(QORIConnector* connector, bool redo) override;
  HRESULT RemovePoint() override;

private:
  void Build() override;
  void BuildLawPage(QORDialog* page);
  void InitFromAnnotation() override;
  void ShowStoredPoints();

  QORIStatLawParam_var LawToWrite();
  std::vector<double> ValuesToWrite() const;
  std::vector<QORMathVector> DirectionsToWrite() const;

  void OpenSampleFileChooser();
  void OnSampleFileChosen();
  void OnSampleFileCancelled() { chooser_ = nullptr; }

  QORZEQDeviationMultiListForPoint* list_ = nullptr;
  QORDlgEditor* value_ = nullptr;
  QORDlgEditor* path_ = nullptr;
  QORZEQDeviationAnalysisTabPage* analysis_ = nullptr;
  QOROwned<QORDlgStdFile> chooser_;

  // The dialog shows one value for all points, and directions rounded: what the user leaves alone is written back as it
  // was.
  std::vector<double> storedValues_;
  std::vector<QORMathVector> storedDirections_;
  bool valueTyped_ = false;
  std::vector<QORZEQDeviationMultiListForPoint::Cells> removedRows_;
};
