#pragma once

#include "command/Command.h"
#include "services/LeaderServices.h"

// Behind the headers of one sort of link. It starts the command that adds one; with the argument "Delete" it removes
// those of the selected annotations, each as an undo step of its own.
class QORZEQLinkCmd : public QORCommand {
public:
  int Activate(QORCommand* from, QORNotification* notification) override;

protected:
  QORZEQLinkCmd(const char* name, const QORString* argument)
      : QORCommand(nullptr, name), deletes_(argument && *argument == "Delete") {}

private:
  virtual void StartAdding() = 0;
  virtual bool HasLink(const QORIDrwAnnotation_var& annotation) const = 0;
  virtual void RemoveLink(QORIZEQLeaderServices& services, QORIZEQDrawable* annotation) = 0;
  void RemoveSelectedLinks();

  const bool deletes_;
  bool started_ = false;
};
