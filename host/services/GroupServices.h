#pragma once

#include "annotation/Annotation.h"
#include "component/Services.h"

// Lays annotations out as one block, which moves with its first member.
QOR_HANDLE(QORIXOVGroupServices)
class QORIXOVGroupServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVGroupServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 50};

  // Changes nothing. The group begins with the first dimension of the collection, else with its first annotation. Then
  // come, each once, the others on the same geometry that may be moved there.
  virtual HRESULT GroupCollection(QORIZEQList* collection, QORIZEQList** group) = 0;
  // Stacks the members below the first, in its plane, and ties them to it. Only datums and targets keep their leaders.
  // All or nothing.
  virtual HRESULT CreateGroup(QORIZEQList* group) = 0;
};
