#pragma once

#include "annotation/Capture.h"
#include "dialog/Controls.h"
#include "dialog/Windows.h"

// Name, viewpoint and hidden text of a new capture. It holds OK back while another member of the set bears the name.
class QORZEQCaptureWnd : public QORDlgDialog {
public:
  QORZEQCaptureWnd();
  using QORDlgDialog::Build;
  void Build(QORIXOVCapture* capture);

  QORUnicodeString GetCaptureName() const { return name_->GetText(); }
  QORUnicodeString GetHiddenText() const { return hiddenText_->GetText(); }

private:
  void BuildHiddenText();
  void ShowHiddenText(bool shown);
  void StoreViewpoint();
  void OnOK(QORCommand*, QORNotification* notification, void*);

  QORIXOVCapture_var capture_;
  QORDlgEditor* name_ = nullptr;
  QORDlgCheckButton* viewpoint_ = nullptr;
  QORDlgPushButton* more_ = nullptr;
  QORDlgFrame* mainFrame_ = nullptr;
  QORDlgFrame* hiddenTextFrame_ = nullptr;
  QORDlgEditor* hiddenText_ = nullptr;
};
