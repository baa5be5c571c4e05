#pragma once

#include "drafting/HandleMenus.h"

// The menu on the handle where a leader leaves its annotation. Each change is an undo step of its own.
class QORZEQAnnotLdrAnchorMenuHandle : public QORHandleMenu {
public:
  // The handle is known by its place, from 1, among the translation handles of the agent.
  QORZEQAnnotLdrAnchorMenuHandle(QORCommand* father, const char* name, QORDialog& menu,
                                 QORIDrwAnnotationComponent* annotation, int handleNumber);

private:
  void AddChange(QORDialog& menu, const char* name, void (QORZEQAnnotLdrAnchorMenuHandle::*change)(), bool isSensitive);
  void OnAutoModeOn();
  void OnStandardBehaviorOn() { SetStandardBehavior(1); }
  void OnStandardBehaviorOff() { SetStandardBehavior(0); }
  void SetStandardBehavior(int on);

  const QORIDftElementWithLeader_var element_;
  const QORIDrwLeader_var leader_;
};
