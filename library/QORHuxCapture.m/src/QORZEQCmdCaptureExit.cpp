#include "QORIZEQCaptureController.h"
#include "command/Behaviours.h"
#include "command/Editor.h"
#include "command/StateCommand.h"
#include "component/Registration.h"

// Leaves the capture for what was in work before; without that, for the part or product above it.
class QORZEQCmdCaptureExit : public QORStateCommand {
public:
  QORZEQCmdCaptureExit() : QORStateCommand("QORZEQCmdCaptureExit") {}

  HRESULT BuildGraph() override {
    QORDialogState* state = GetInitialState("InitialState");
    if (!GetEditor()) return E_FAIL;
    if (const QORPathElement_var next = NextInWork()) {
      GetEditor()->SetUIActiveObject(*next);
      GetEditor()->SetActiveObject(*next);
    }
    AddTransition(state, nullptr, nullptr);
    return S_OK;
  }

private:
  QORPathElement_var NextInWork() const {
    if (const QORPathElement_var before = GetEditor()->GetActiveBeforeWorkshop()) return before;
    QORPathElement path = GetEditor()->GetUIActiveObject();
    path.RemoveLeaf();
    if (const auto above = QORPathElement_var::Take(path.GetSubPath(QORIUIActivate::InterfaceId))) return above;
    // At the top of its own window the user is in no capture, and the owner is that of an earlier visit.
    if (!Is<QORIXOVCapture>(GetEditor()->GetUIActiveObject().GetLeaf())) return nullptr;
    const QORBaseUnknown_var owner = Ask(GetEditor(), &QORIZEQCaptureController::GetCaptureOwner);
    return owner ? QORNew<QORPathElement>(owner->GetImpl()) : nullptr;
  }
};

QOR_COMMAND(QORZEQCmdCaptureExit, QORStateCommand)
