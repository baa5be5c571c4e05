#include "QORZEQCmdAddOriLink.h"
#include "QORZEQLinkCmd.h"
#include "component/Registration.h"

class QORZEQCmdOriLink : public QORZEQLinkCmd {
public:
  explicit QORZEQCmdOriLink(const QORString* argument) : QORZEQLinkCmd("QORZEQCmdOriLink", argument) {}

private:
  void StartAdding() override { new QORZEQCmdAddOriLink; }
  void RemoveLink(QORIZEQLeaderServices& services, QORIZEQDrawable* annotation) override {
    services.BreakOrientationLink(annotation);
  }
};

QOR_COMMAND(QORZEQCmdOriLink, QORCommand)
