#pragma once

#include "annotation/Annotation.h"
#include "command/StateCommand.h"

// Makes a gap in a leader or an extension line. It has no graph yet, so nothing offers it.
class QORZEQCmdInterruptionAdd : public QORStateCommand {
public:
  static constexpr bool IsBuilt = false;

  QORZEQCmdInterruptionAdd(QORIDrwLeader* leader, QORIZEQ* annotation, QORCommandMode mode);
  HRESULT BuildGraph() override { return E_NOTIMPL; }

protected:
  const QORIDrwLeader_var Leader;
  const QORIZEQ_var Annotation;
};
