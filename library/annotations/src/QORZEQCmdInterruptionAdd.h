#pragma once

#include "annotation/Annotation.h"
#include "command/StateCommand.h"

// Makes a gap in a leader, between two points that the user indicates.
class QORZEQCmdInterruptionAdd : public QORStateCommand {
public:
  // Without an annotation, the one selected first gives the plane.
  QORZEQCmdInterruptionAdd(QORIDrwLeader* leader, QORIZEQ* annotation, QORCommandMode mode);
  HRESULT BuildGraph() override;

private:
  // In the product shown.
  std::optional<QORMathPlane> GetAnnotationPlane() const;
  void ActAddInterruption();

  const QORIDrwLeader_var leader_;
  const QORIZEQ_var annotation_;
  QOROwned<QORIndicationAgent> firstPoint_;
  QOROwned<QORIndicationAgent> secondPoint_;
};
