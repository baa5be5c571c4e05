#include "QORZEQCaptureStateCmd.h"
#include "component/Registration.h"

// With "SetCurrent" it makes the selected captures current; otherwise they no longer are.
class QORZEQCmdSetOrUnsetCurrent : public QORZEQCaptureStateCmd {
public:
  explicit QORZEQCmdSetOrUnsetCurrent(const QORString* option)
      : QORZEQCaptureStateCmd("QORZEQCmdSetOrUnsetCurrent"), current_(option && *option == "SetCurrent") {}

  HRESULT BuildGraph() override {
    agent_ = new QORPathElementAgent("ZEQCaptureAgent", QORIZEQCapture::InterfaceName, QORAgentList);
    AddCSOClient(agent_);
    QORDialogState* state = GetInitialState("InitialState");
    On(agent_, state, nullptr, [this] {
      for (const QORPathElement_var& path : agent_->GetListOfValues()->Paths()) Apply(path->GetLeaf());
    });
    return S_OK;
  }

private:
  void Change(QORIZEQCapture& capture) override { capture.SetCurrentState(current_); }

  const bool current_;
  QOROwned<QORPathElementAgent> agent_;
};

QOR_COMMAND(QORZEQCmdSetOrUnsetCurrent, QORZEQCaptureStateCmd)
