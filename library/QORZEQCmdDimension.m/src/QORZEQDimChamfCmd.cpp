#include "QORIZEQDimFactoryAdvanced.h"
#include "command/StateCommand.h"

// Dimensions the chamfer whose face the user picks. Any other pick is refused, and the command waits for the next.
class QORZEQDimChamfCmd : public QORStateCommand {
public:
  QORZEQDimChamfCmd() : QORStateCommand("QORZEQDimChamfCmd", QORCommandModeExclusive) {}

  HRESULT BuildGraph() override {
    agent_ = new QORPathElementAgent("AgentGeometry", "QORChamferSurface");
    AddCSOClient(agent_);
    QORDialogState* state = GetInitialState("pSelectState");
    On(agent_, state, nullptr, &QORZEQDimChamfCmd::CreateDimension);
    return S_OK;
  }

private:
  bool CreateDimension() {
    const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
    const QORRawCollint types{QORDrwDimChamfer};
    QORIZEQNonSemanticDimension_var dimension;
    return factory &&
           SUCCEEDED(factory->CreateDimensionOnSelection(agent_->GetListOfValues(), nullptr, QORAnnOtherElement,
                                                         nullptr, &types, dimension.Out(), false));
  }

  QOROwned<QORPathElementAgent> agent_;
};

QOR_COMMAND(QORZEQDimChamfCmd, QORStateCommand)
