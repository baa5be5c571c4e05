#pragma once

#include "drafting/Leader.h"
#include "services/CreationBase.h"

// Shows the size of an annotation's support as a dimension that belongs to the annotation.
class QORZEQCmdAddDimVisu : public QORZEQCmdCreationBase {
public:
  // With a leader, its annotation isn't asked for, and the dimension stands at its end.
  explicit QORZEQCmdAddDimVisu(QORIDftLeader* leader = nullptr, QORCommandMode mode = QORCommandModeExclusive);

  HRESULT BuildGraph() override;

private:
  QORDialogState* AddAnnotationState(QORDialogState* next);
  bool IsExtremity(QORPathElementAgent* agent);
  void CreateDisplay();

  const QORIDftLeader_var leader_;
};
