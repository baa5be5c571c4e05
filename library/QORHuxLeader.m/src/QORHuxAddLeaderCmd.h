#pragma once

#include "services/AddLeaderCmd.h"

// Adds leaders to an annotation or capture: free ones, and those that hold on its geometry or on another annotation.
class QORHuxAddLeaderCmd : public QORDbcAddLeaderCmd {
public:
  explicit QORHuxAddLeaderCmd(QORCommandMode mode = QORCommandModeExclusive);
  // Gives the leader further ends, which leave it at that point.
  QORHuxAddLeaderCmd(QORBaseUnknown* annotation, QORIDrwLeader* leader, int pointIndex, QORCommandMode mode);

private:
  void CreateReferenceAgents() override;
  void CreateAssociationAgent() override;
  bool CanGetLeaders(QORPathElement* picked) override;
  void TakeReference(QORPathElement* picked) override;
  bool CheckTarget() override;
  bool InitIndication() override;
  bool ReinitReferenceAgents() override;
  bool AddLeaderAtOrigin() override;
  bool AddTargetLeader() override;
  bool AddFreeLeader() override { return CreateFreeLeader(IndicationAgent->GetValue()); }

  bool CreateFreeLeader(const QORMathPoint2D& end);
  bool CreateTargetLeader(const QORPathElement& picked);
  void LiftRoughness();
  void ShowAnnotation();

  // From the annotation's document to the product shown.
  QORMathTransformation context_;
};
