/*
 * Creates a chamfer dimension from a single pick. The filter admits only faces within the object
 * in work, and the handler passes the path of the face to the dimension factory.
 */
#include "QORIZEQDimFactoryAdvanced.h"
#include "QORZEQDimensionToolbox.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "services/SetAccess.h"

// Dimensions the chamfer whose face the user picks. Any other pick is refused, and the command waits for the next.
class QORZEQDimChamfCmd : public QORStateCommand {
public:
  QORZEQDimChamfCmd() : QORStateCommand("QORZEQDimChamfCmd", QORCommandModeExclusive) {}

  HRESULT BuildGraph() override {
    agent_ = new QORPathElementAgent("AgentGeometry", "QORChamferSurface");
    agent_->SetFilter(Filter([this](QORDialogAgent*) { return QORPathInWork(*agent_->GetValue()) != nullptr; }));
    agent_->SetExplanation(&QORWhyNotInWork);
    AddCSOClient(agent_);
    QORDialogState* state = GetInitialState("pSelectState");
    // The null target ends the command. It is reached only when CreateDimension returns true;
    // otherwise the state remains for another pick.
    On(agent_, state, nullptr, &QORZEQDimChamfCmd::CreateDimension);
    return S_OK;
  }

private:
  bool CreateDimension() {
    const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
    const QORRawCollint types{QORDrwDimChamfer};
    QORSO chamfer;
    chamfer.AddElement(QORPathInWork(*agent_->GetValue()));
    QORIZEQNonSemanticDimension_var dimension;
    // Counted before the creation, so that a rise, say from 2 to 3, shows that the dimension
    // needed a new view.
    const int views = QORZEQDimensionToolbox::CountViews();
    if (!factory || FAILED(factory->CreateDimensionOnSelection(&chamfer, nullptr, QORAnnOtherElement, nullptr, &types,
                                                               dimension.Out(), false)))
      return false;
    QORZEQDimensionToolbox::TellOfOtherView(QORIZEQ_var(dimension), QORZEQDimensionToolbox::CountViews() > views);
    return true;
  }

  QOROwned<QORPathElementAgent> agent_;
};

QOR_COMMAND(QORZEQDimChamfCmd, QORStateCommand)
