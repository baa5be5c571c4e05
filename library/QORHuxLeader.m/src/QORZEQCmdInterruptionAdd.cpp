#include "QORZEQCmdInterruptionAdd.h"

#include "component/Registration.h"

QORZEQCmdInterruptionAdd::QORZEQCmdInterruptionAdd(QORIDrwLeader* leader, QORIZEQ* annotation, QORCommandMode mode)
    : QORStateCommand("QORZEQCmdInterruptionAdd", mode), Leader(leader), Annotation(annotation) {
  SetResourceIdentifier(GetName());
}

QOR_CLASS(QORZEQCmdInterruptionAdd, QORStateCommand)
