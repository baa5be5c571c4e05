#pragma once

#include "command/StateCommand.h"
#include "drafting/Leader.h"

// Gives a leader a further end, which leaves it at one of its points. It has no graph yet, so nothing offers it.
class QORHuxAddLeaderCmd : public QORStateCommand {
public:
  static constexpr bool IsBuilt = false;

  QORHuxAddLeaderCmd(QORBaseUnknown* annotation, QORIDrwLeader* leader, int pointIndex, QORCommandMode mode);
  HRESULT BuildGraph() override { return E_NOTIMPL; }

protected:
  const QORBaseUnknown_var Annotation;
  const QORIDrwLeader_var HandleLeader;
  const int HandleIndex;
};
