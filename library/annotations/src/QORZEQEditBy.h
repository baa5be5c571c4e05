#pragma once

#include "command/Behaviours.h"

// A double click on an object that answers the interface starts the command's edition of it.
template <class Command, class Edited>
class QORZEQEditBy : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORHandle<Edited> edited = this;
    return edited ? new Command(edited.Get()) : nullptr;
  }
};
