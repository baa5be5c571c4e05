#include "QORZEQCmdAddPosLink.h"
#include "QORZEQLinkCmd.h"
#include "component/Registration.h"

class QORZEQCmdPosLink : public QORZEQLinkCmd {
public:
  explicit QORZEQCmdPosLink(const QORString* argument) : QORZEQLinkCmd("QORZEQCmdPosLink", argument) {}

private:
  void StartAdding() override { new QORZEQCmdAddPosLink; }
  void RemoveLink(QORIZEQLeaderServices& services, QORIZEQDrawable* annotation) override {
    services.BreakPositionLink(annotation);
  }
};

QOR_COMMAND(QORZEQCmdPosLink, QORCommand)
