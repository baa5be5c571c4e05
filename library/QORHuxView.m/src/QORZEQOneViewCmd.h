#pragma once

#include "command/StateCommand.h"
#include "services/ViewServices.h"

// Hands the one selected view to an operation of the view services. With any other selection it ends at once.
class QORZEQOneViewCmd : public QORStateCommand {
public:
  HRESULT BuildGraph() override;

protected:
  using Operation = HRESULT (QORIZEQViewServices::*)(QORIZEQView*);
  QORZEQOneViewCmd(const char* name, Operation operation) : QORStateCommand(name), operation_(operation) {}

private:
  bool ActOnSelectedView();

  Operation operation_;
  QOROwned<QORPathElementAgent> viewAgent_;
};
