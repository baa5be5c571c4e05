#pragma once

#include "command/StateCommand.h"
#include "drafting/Leader.h"
#include "services/AnnotationAgents.h"

// Base of the commands that add leaders, one after the other until the user breaks off. A picked annotation is a target
// when it can be one, else the next to get leaders. Undo takes the last leader back.
class QORDbcAddLeaderCmd : public QORStateCommand {
public:
  QORDbcAddLeaderCmd(const char* name, QORCommandMode mode) : QORStateCommand(name, mode) {}
  HRESULT BuildGraph() override;

protected:
  virtual void CreateReferenceAgents() = 0;
  virtual void CreateAssociationAgent() = 0;
  virtual bool CanGetLeaders(QORPathElement* picked) = 0;
  // The next leaders are for what was picked.
  virtual void TakeReference(QORPathElement* picked) = 0;
  // On the value of its agent.
  virtual bool CheckTarget() = 0;
  virtual bool InitIndication() = 0;
  virtual bool ReinitReferenceAgents() = 0;
  // After a capture, a target, a click. False: no leader was made.
  virtual bool AddLeaderAtOrigin() = 0;
  virtual bool AddTargetLeader() = 0;
  virtual bool AddFreeLeader() = 0;

  QOROwned<QORPathElementAgentForXOV> ReferenceAgent;
  QOROwned<QORPathElementAgentForXOV> CaptureAgent;
  QOROwned<QORPathElementAgentForXOV> TargetAgent;
  QOROwned<QORDbcIndicationAgent> IndicationAgent;

  QORBaseUnknown_var Annotation;
  QORBaseUnknown_var Target;
  // With a leader the command asks for no annotation, and makes further ends that leave the leader at that point.
  QORIDrwLeader_var HandleLeader;
  int HandleIndex = 0;

private:
  QORDiaCondition Taken(QORPathElementAgent* agent);
  // It stays where the user has clicked.
  bool AddLeaderOnPick();
};
