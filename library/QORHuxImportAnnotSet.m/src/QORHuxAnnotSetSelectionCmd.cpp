/*
 * Runs a pick of one step: the agent asks FilterSet about a candidate, and a set that passes ends
 * the command.
 */
#include "QORHuxAnnotSetSelectionCmd.h"

#include "annotation/Set.h"
#include "annotation/SpecialSets.h"
#include "component/Registration.h"

HRESULT QORHuxAnnotSetSelectionCmd::BuildGraph() {
  setAgent_ = new QORPathElementAgentForXOV("XOVSetAgent", QORIXOVSet::InterfaceName);
  setAgent_->SetFilter(Filter(&QORHuxAnnotSetSelectionCmd::FilterSet));
  AddCSOClient(setAgent_);
  QORDialogState* picking = GetInitialState("InitStateGetAnnotSet");
  On(setAgent_, picking, nullptr);
  return S_OK;
}

void QORHuxAnnotSetSelectionCmd::InitializeAcquisition() {
  QORStateCommand::InitializeAcquisition();
  // The agent is null until BuildGraph has run. Clearing it along with the command allows the same
  // command to pick again.
  if (setAgent_) setAgent_->InitializeAcquisition();
}

bool QORHuxAnnotSetSelectionCmd::FilterSet(QORPathElementAgent* agent) {
  const QORIPrtPart_var holder = agent->GetValue()->Find<QORIPrtPart>();
  // The set must lie in a part, and not in part_ itself, so a part cannot import its own set.
  return holder && holder != part_ && IsImportableSet(agent->GetElementValue());
}

bool QORHuxAnnotSetSelectionCmd::IsImportableSet(QORBaseUnknown* set) {
  return !Is<QORIXOVResultSet>(set) && !Is<QORIZEQLightSet>(set) && !Is<QORIConvertEntity>(set);
}

QOR_CLASS(QORHuxAnnotSetSelectionCmd, QORStateCommand)
