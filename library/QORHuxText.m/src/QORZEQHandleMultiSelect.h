#pragma once

#include "QORZEQHandle.h"

// The handle that lies over an annotation. A press with the multi-selection key starts no drag but goes on to the
// command above the agent, unless it is the very click that selected the annotation and so brought the handle out.
class QORZEQHandleMultiSelect : public QORZEQHandle {
public:
  QORZEQHandleMultiSelect(QORCommand* father, const char* name, ManipulationStyle style, QOR3DRep* rep);
  ~QORZEQHandleMultiSelect() override;

  int GetNbActivate() const { return activations_; }
  // No click has brought it out: already the first press may be passed on.
  void SetTrap() { trap_ = true; }

protected:
  void InterpretNotification(QORCommand* command, QORNotification* notification, void* data) override;

private:
  static void OnIdle(QORCommand* command, int event, void* data);
  void StopWaitingForIdle();
  bool IsPassedOn(QORCommand* command, QORNotification* press) const;

  int activations_ = 0;
  bool trap_ = false;
};
