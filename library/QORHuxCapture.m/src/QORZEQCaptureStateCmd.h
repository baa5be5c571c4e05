#pragma once

#include "annotation/Capture.h"
#include "command/StateCommand.h"

// Base of the commands that change a state of captures. Unless it builds another graph, a command acts on the capture
// that the user is in, and ends at once.
class QORZEQCaptureStateCmd : public QORStateCommand {
public:
  using QORStateCommand::QORStateCommand;
  HRESULT BuildGraph() override;

protected:
  virtual void Change(QORIZEQCapture& capture) = 0;
  // Leaves anything but a capture alone.
  void Apply(const QORIZEQCapture_var& capture);
};
