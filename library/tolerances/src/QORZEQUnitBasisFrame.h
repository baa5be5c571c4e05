#pragma once

#include "QORZEQTolFrame.h"
#include "QORZEQToleranceEditFrame.h"

// States that a tolerance applies per unit length or area, perhaps with a value of its own beside that of the whole.
class QORZEQUnitBasisFrame : public QORZEQToleranceEditFrame {
public:
  QORZEQUnitBasisFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style);

private:
  void BuildRestrictiveValue();
  void BuildLengths();
  bool HasTwoLengths() const;

  void OnUnitBasisChanged(bool on);
  void OnRestrictiveValueChanged(bool on);
  void OnSquareAreaChanged(bool square);
  void KeepSquare();
  void UpdateSensitivities();

  QORDlgCheckButton* unitBasis_ = nullptr;
  QORDlgFrame* restrictiveFrame_ = nullptr;
  QORDlgCheckButton* restrictive_ = nullptr;
  QORZEQTolFrame* restrictiveValue_ = nullptr;
  QORDlgFrame* lengthFrame_ = nullptr;
  // Only where the unit basis is an area.
  QORDlgCheckButton* square_ = nullptr;
  QORDlgLabel* secondLabel_ = nullptr;
  QORVbeParamFrame* secondLength_ = nullptr;
};
