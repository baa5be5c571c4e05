#pragma once

#include "QORZEQToleranceWnd.h"

// The dialog of a tolerance with a reference frame. Where the kind allows it, it adds the second line of a composite
// tolerance: a value of its own, and the first so many datums.
class QORZEQTolWiDRFWnd : public QORZEQToleranceWnd {
public:
  explicit QORZEQTolWiDRFWnd(QORIZEQ* tolerance);
  void Build() override;

private:
  void BuildComposite();
  void BuildDatumButtons();
  void OnCompositeTol();
  void OnDatumRef(int place);
  void InitCompositeFromAnnotation();

  QORDlgCheckButton* composite_ = nullptr;
  QORZEQTolFrame* refinement_ = nullptr;
  QORDlgLabel* datumsLabel_ = nullptr;
  std::vector<QORDlgCheckButton*> datums_;  // one for each box that is filled
};
