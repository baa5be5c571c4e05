#include "QORZEQCaptureStateCmd.h"
#include "component/Registration.h"

// Makes the capture that the user is in current, or no longer.
class QORZEQCmdSwitchCaptureCurrentState : public QORZEQCaptureStateCmd {
public:
  QORZEQCmdSwitchCaptureCurrentState() : QORZEQCaptureStateCmd("QORZEQCmdSwitchCaptureCurrentState") {}

private:
  void Change(QORIZEQCapture& capture) override {
    if (int current = 0; SUCCEEDED(capture.GetCurrentState(&current))) capture.SetCurrentState(!current);
  }
};

QOR_COMMAND(QORZEQCmdSwitchCaptureCurrentState, QORZEQCaptureStateCmd)
