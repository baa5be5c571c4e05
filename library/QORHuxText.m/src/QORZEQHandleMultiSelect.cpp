/*
 * A handle that can give up a multi-selection press to its grandfather command. After construction
 * it waits for one idle event and sets a trap if no activation has been counted by then.
 * InterpretNotification counts the presses, and IsPassedOn decides from the count, the trap and
 * the modifier key.
 */
#include "QORZEQHandleMultiSelect.h"

#include "command/Application.h"
#include "component/Log.h"
#include "component/Registration.h"

QORZEQHandleMultiSelect::QORZEQHandleMultiSelect(QORCommand* father, const char* name, ManipulationStyle style,
                                                 QOR3DRep* rep)
    : QORZEQHandle(father, name, style, rep) {
  if (QORApplication* application = QORApplication::MainApplication(); QORAssertPointer(application))
    application->Subscribe(QORApplication::IdleEvent, this, &OnIdle, nullptr);
}

// The subscription refers to this object, so it must not outlive it, even if no idle event ever
// came.
QORZEQHandleMultiSelect::~QORZEQHandleMultiSelect() { StopWaitingForIdle(); }

void QORZEQHandleMultiSelect::StopWaitingForIdle() {
  if (QORApplication* application = QORApplication::MainApplication(); QORAssertPointer(application))
    application->RemoveSubscribe(QORApplication::IdleEvent, this);
}

void QORZEQHandleMultiSelect::OnIdle(QORCommand* command, int, void*) {
  auto* handle = dynamic_cast<QORZEQHandleMultiSelect*>(command);
  if (!QORAssertPointer(handle)) return;
  handle->StopWaitingForIdle();
  if (handle->GetNbActivate() == 0) handle->SetTrap();
}

void QORZEQHandleMultiSelect::InterpretNotification(QORCommand* command, QORNotification* notification, void* data) {
  const bool isPress = dynamic_cast<QORActivate*>(notification);
  if (isPress) ++activations_;
  QORCommand* grandfather = GetFather() ? GetFather()->GetFather() : nullptr;
  // A press that is passed on skips the handle's own interpretation.
  if (isPress && grandfather && IsPassedOn(command, notification)) return SendNotification(grandfather, notification);
  QORZEQHandle::InterpretNotification(command, notification, data);
}

bool QORZEQHandleMultiSelect::IsPassedOn(QORCommand* command, QORNotification* press) const {
  const QORMouseEvent_var mouse = QORMouseEvent::Of(command, press);
  // Without the trap the first press stays here and the second is passed on; with it the first
  // already goes. Both need the multi-selection modifier.
  return mouse && (mouse->GetModifiers() & QORMouseEvent::MultiSelection) && (activations_ >= 2 || trap_);
}

QOR_CLASS(QORZEQHandleMultiSelect, QORZEQHandle)
