#pragma once

#include "QORZEQCaptureSelection.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"

// The captures that display the whole selection and those that don't, with buttons that move them to and fro.
class QORZEQCaptureMgtWnd : public QORDlgDialog {
public:
  QORZEQCaptureMgtWnd();
  void Build() override;

  // Fails when none of the captures can manage the selection.
  HRESULT Init(QORZEQCaptureSelection selection, std::vector<QORIXOVCapture_var> captures);
  void Apply() const;

private:
  // Row by row.
  struct Side {
    std::vector<QORIXOVCapture_var> captures;
    QORDlgMultiList* list = nullptr;
    void Fill() const;
  };

  QORDlgMultiList* BuildList(int column, const char* frame, const char* label, const char* list);
  void BuildButtons();
  void Move(Side& from, Side& to);

  QORZEQCaptureSelection selection_;
  Side available_;
  Side displaying_;
};
