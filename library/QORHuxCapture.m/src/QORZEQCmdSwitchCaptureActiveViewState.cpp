#include "QORZEQCaptureStateCmd.h"
#include "component/Registration.h"
#include "services/Placement.h"

// Lets the capture that the user is in keep the active view, or no longer.
class QORZEQCmdSwitchCaptureActiveViewState : public QORZEQCaptureStateCmd {
public:
  QORZEQCmdSwitchCaptureActiveViewState() : QORZEQCaptureStateCmd("QORZEQCmdSwitchCaptureActiveViewState") {}

private:
  void Change(QORIZEQCapture& capture) override {
    bool keepsView = false;
    if (FAILED(capture.GetActiveViewState(&keepsView))) return;
    if (keepsView && SUCCEEDED(capture.ResetActiveView()))
      if (const auto filter = QORService<QORIZEQViewFilter>()) filter->Switch(0);
    capture.SetActiveViewState(!keepsView);
  }
};

QOR_COMMAND(QORZEQCmdSwitchCaptureActiveViewState, QORZEQCaptureStateCmd)
