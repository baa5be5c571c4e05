#pragma once

#include "command/Command.h"
#include "command/SelectMove.h"

// Owns the agent that shows the handles of a selected annotation. One that is asked for while another is current is
// built at that one's end.
class QOREZEQ3DCustomHandle : public QORI3DCustomHandle {
public:
  HRESULT Build(QORBaseUnknown* annotation);
  // Ends the current agent; the waiting one takes its place.
  void Reset();

protected:
  // Null for an annotation of another kind.
  virtual QORCommand* CreateAgent(QORBaseUnknown* annotation) = 0;
  virtual void ReleaseAgent(QORCommand* agent) { QORCommandDeletion(agent); }

private:
  QORWeak<QORCommand> current_;
  QORWeak<QORBaseUnknown> pending_;
};
