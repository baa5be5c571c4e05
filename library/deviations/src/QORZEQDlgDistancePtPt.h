#pragma once

#include "QORZEQDeviationStatisticDlg.h"

// The dialog of a distance between two points.
class QORZEQDlgDistancePtPt : public QORZEQDeviationStatisticDlg {
public:
  QORZEQDlgDistancePtPt(QORIZEQ* annotation, Mode mode);

  HRESULT Apply() override;
  // The ends of a distance lie in two places.
  bool CanTake(const QORPathElement& picked) override;
  HRESULT AddPoint(QORIConnector* connector, bool redo) override;
  HRESULT RemovePoint() override;
  void SetDirection(const QORMathVector& direction) { direction_.Show(direction); }

private:
  static constexpr int Ends = 2;
  void Build() override;
  void InitFromAnnotation() override;
  void ShowStoredPoints();

  std::array<QORDlgEditor*, Ends> ends_{};
  QORZEQDeviationDirectionFields direction_;
};
