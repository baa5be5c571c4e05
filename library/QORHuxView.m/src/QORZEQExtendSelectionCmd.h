#pragma once

#include "command/StateCommand.h"

// Adds to the selection what belongs to the selected objects of one type, in the instance where each was selected.
class QORZEQExtendSelectionCmd : public QORStateCommand {
public:
  HRESULT BuildGraph() override;

protected:
  QORZEQExtendSelectionCmd(const char* agentName, const char* elementType);
  virtual std::vector<QORBaseUnknown_var> GetRelated(QORBaseUnknown* selected) = 0;

private:
  void SelectRelated();

  QOROwned<QORPathElementAgent> agent_;
};
