#pragma once

#include "annotation/Dimensions.h"
#include "dialog/ListControls.h"

// Whether the dimension of a thread names the pitch, and its tolerance class. Every change is written at once.
class QORZEQThreadDiameterFrame : public QORDlgFrame {
public:
  // On a thread, or on the hole or shaft that has it. Without one the frame stays empty.
  QORZEQThreadDiameterFrame(QORBaseUnknown* threaded, QORDialog* parent, const char* name, int style = 0);
  HRESULT SetDimension(QORIZEQAdvDim* dimension);

private:
  void BuildPitchSpinner(double metres);
  void InitFromDimension();
  void OnPitchChecked();
  void OnTabulatedChecked();
  void SetTabulatedValue(const QORUnicodeString& name);
  void UpdateDimension();

  QORDlgCheckButton* pitchButton_ = nullptr;
  QORDlgCheckButton* classButton_ = nullptr;
  QORDlgSpinner* pitch_ = nullptr;
  QORDlgCombo* classes_ = nullptr;
  QORIZEQAdvDim_var dimension_;
};
