#pragma once

#include "QORZEQLeaderToolbox.h"
#include "services/CreationBase.h"
#include "services/LeaderServices.h"

// Adds one leader to an annotation or capture; repeated, it goes on with the same annotation.
class QORZEQCmdAddLeader : public QORZEQCmdCreationBase, public QORIRepeatableCommand {
public:
  HRESULT BuildGraph() override;
  HRESULT SetRepeatMode() override;

protected:
  // For the commands that link the annotation itself. The action runs on the picked target.
  void BuildLinkStates(QORDiaAction action);
  bool LinkToTarget(QORIZEQLinkServices::Sort sort, int anchor);
  QORBaseUnknown_var GetFeatureToUpdate() override { return Current; }

  QORIZEQDrawable_var Current;
  QORBaseUnknown_var Target;

private:
  void BuildPickStates(const char* annotationState, const char* targetState, QORZEQLeaderToolbox::Use use,
                       QORDiaAction action);
  bool FilterAnnotation(QORPathElementAgent* agent);
  bool FilterExtremity(QORPathElementAgent* agent);
  void ActAnnotationSelected();
  bool ActAddLeader();
  bool ActEmptySpaceClick();
  void FinishLeader();

  QOROwned<QORIndicationAgent> positionAgent_;
  QORZEQLeaderToolbox::Use use_ = QORZEQLeaderToolbox::ForLeader;
  bool repeated_ = false;
};
