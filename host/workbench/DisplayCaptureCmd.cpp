/*
 * Waits for a capture to be picked, then has the display service show it. The option given to the
 * constructor decides what follows: the capture either becomes current, or is checked for being
 * empty.
 */
#include "command/Decline.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "services/CaptureDisplay.h"

// Shows a capture without entering it. With "SetCurrent" it also makes it current.
class QORZEQDisplayCaptureCmd : public QORStateCommand {
public:
  explicit QORZEQDisplayCaptureCmd(const QORString* option)
      : QORStateCommand("QORZEQDisplayCaptureCmd"), setsCurrent_(option && *option == "SetCurrent") {}

  HRESULT BuildGraph() override {
    agent_ = new QORPathElementAgent("ZEQCaptureAgent", QORIXOVCapture::InterfaceName);
    AddCSOClient(agent_);
    QORDialogState* state = GetInitialState("InitialState");
    On(agent_, state, nullptr, &QORZEQDisplayCaptureCmd::Display);
    return S_OK;
  }

private:
  void Display() {
    const QORIXOVCapture_var capture = agent_->GetElementValue();
    const auto display = QORService<QORIZEQCaptureDisplay>();
    // Without the service nothing is shown, and the capture does not become current either.
    if (!display) return;
    display->DisplayCapture(capture);
    if (setsCurrent_)
      QORIZEQCapture_var(capture)->SetCurrentState(1);
    else if (display->IsEmpty(capture))
      QORDecline(*this, "EmptyCapture");
  }

  const bool setsCurrent_;
  QOROwned<QORPathElementAgent> agent_;
};

QOR_COMMAND(QORZEQDisplayCaptureCmd, QORStateCommand)
