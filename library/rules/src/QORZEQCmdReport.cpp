#include "QORZEQRuleBase.h"
#include "component/Registration.h"
#include "knowledge/ReportCommands.h"

// Hands a new rule base to the host's report, in the output format of its options.
class QORZEQCmdReport : public QORStateCommand {
public:
  QORZEQCmdReport() : QORStateCommand("QORZEQCmdReport") {}

  int Activate(QORCommand*, QORNotification*) override {
    const auto ruleBase = QORNew<QORZEQRuleBase>();
    const auto util = QORNew<QORGeneReportUtil>(ruleBase);
    const int format = ruleBase->GetOutputFormat();
    if (format == QORIReportOptions::HtmlPage) new QORGeneHtmlReportCmd(util);
    if (format == QORIReportOptions::FileDialog) AskForFile(util);
    RequestDelayedDestruction();
    return 0;
  }

private:
  static void AskForFile(QORGeneReportUtil* util) {
    auto* dialog = new QORGeneFileReport(util);
    dialog->Build();
    dialog->SetVisibility(QORDlgShow);
  }
};
QOR_COMMAND(QORZEQCmdReport, QORStateCommand)
