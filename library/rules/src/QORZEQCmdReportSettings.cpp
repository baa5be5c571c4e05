#include "QORZEQRuleBase.h"
#include "component/Registration.h"
#include "knowledge/ReportCommands.h"

// Hands the options of a new rule base to the host's dialog.
class QORZEQCmdReportSettings : public QORStateCommand {
public:
  QORZEQCmdReportSettings() : QORStateCommand("QORZEQCmdReportSettings") {}

  int Activate(QORCommand*, QORNotification*) override {
    new QORExpertKnowRuleBaseSettingsCmd(QORNew<QORZEQRuleBase>());
    RequestDelayedDestruction();
    return 0;
  }
};
QOR_COMMAND(QORZEQCmdReportSettings, QORStateCommand)
