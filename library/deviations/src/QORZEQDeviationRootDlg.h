#pragma once

#include "dialog/Windows.h"

// Base of the dialogs that are filled by picks and write their annotation at once, on OK.
class QORZEQDeviationRootDlg : public QORFrmDialog {
public:
  enum Mode { Creation = 0, Edition = 1 };

  virtual HRESULT Apply() = 0;
  virtual void InitFromAnnotation() = 0;
  void ApplyAndClose();
  void EnableOK() { SetOKSensitivity(QORDlgEnable); }

protected:
  QORZEQDeviationRootDlg(const char* name, Mode mode);
  bool IsEdition() const { return mode_ == Edition; }

private:
  const Mode mode_;
};
