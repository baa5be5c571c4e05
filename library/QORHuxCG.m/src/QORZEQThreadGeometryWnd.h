#pragma once

#include "dialog/Controls.h"
#include "dialog/Windows.h"

// Whether the threads that the user picks get their geometry, or all of them.
class QORZEQThreadGeometryWnd : public QORDlgDialog {
public:
  QORZEQThreadGeometryWnd();
  void Build() override;

  QORDlgRadioButton* GetSelectedRadio() const { return selected_; }
  QORDlgRadioButton* GetAllRadio() const { return all_; }

private:
  QORDlgRadioButton *selected_ = nullptr, *all_ = nullptr;
};
