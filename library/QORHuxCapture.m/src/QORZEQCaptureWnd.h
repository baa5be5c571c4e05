#pragma once

#include "QORZEQMoreFrame.h"
#include "annotation/Capture.h"
#include "annotation/View.h"
#include "dialog/Controls.h"
#include "dialog/Windows.h"

// Name, viewpoint and hidden text of a new capture. It holds OK back while another member of the set bears the name.
class QORZEQCaptureWnd : public QORDlgDialog {
public:
  QORZEQCaptureWnd();
  using QORDlgDialog::Build;
  void Build(QORIXOVCapture* capture);

  QORUnicodeString GetCaptureName() const { return name_->GetText(); }
  QORUnicodeString GetHiddenText() const { return moreFrame_->GetTextEditor()->GetText(); }

private:
  void StoreViewpoint();
  void OnOK(QORCommand*, QORNotification* notification, void*);

  QORIXOVCapture_var capture_;
  QORDlgEditor* name_ = nullptr;
  QORDlgCheckButton* viewpoint_ = nullptr;
  QORZEQMoreFrame* moreFrame_ = nullptr;
  QORIZEQView_var viewOfLabel_;  // it was made for the label, and goes with it unless it is used by then
};
