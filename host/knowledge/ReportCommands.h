#pragma once

// How a rule base gets its report and its options dialog. Commands and dialog outlive their maker and end themselves.

#include "dialog/Panel.h"
#include "knowledge/RuleReport.h"
#include "knowledge/Rules.h"

// Keeps the rule base alive, and runs its rules once, when the report is first wanted.
QOR_HANDLE(QORGeneReportUtil)
class QORGeneReportUtil : public virtual QORBaseUnknown {
public:
  explicit QORGeneReportUtil(QORICheckReport* root) : root_(root) {}

  const host::RuleReport& GetReport();
  // The path of the options, or empty.
  std::string GetReportPath() const;

private:
  QORICheckReport_var root_;
  std::optional<host::RuleReport> report_;
};

// Writes the page to the report path; to a new file, when that names a folder. Without a path there is one page for
// each document, in the temporary folder.
class QORGeneHtmlReportCmd : public QORCommand {
public:
  explicit QORGeneHtmlReportCmd(QORGeneReportUtil* util);
  int Activate(QORCommand* from, QORNotification* notification) override;

private:
  QORGeneReportUtil_var util_;
};

// Asks for a file, and writes into it as text what the rules said when the dialog was built.
class QORGeneFileReport : public QORDlgFile {
public:
  explicit QORGeneFileReport(QORGeneReportUtil* util);
  void Build() override;

private:
  void OnClosing(QORCommand* from, QORNotification* notification, void* data);

  QORGeneReportUtil_var util_;
};

// Shows the options, and writes them on OK.
class QORExpertKnowRuleBaseSettingsCmd : public QORStateCommand {
public:
  explicit QORExpertKnowRuleBaseSettingsCmd(QORIReportOptions* options);
  HRESULT BuildGraph() override;

private:
  QORIReportOptions_var options_;
  host::Panel<QORDlgDialog> dialog_{*this};
};

namespace host {

struct WrittenReport {
  std::string path;
  RuleReport report;
};

// The one that the user was shown or saved last.
const std::optional<WrittenReport>& LastWrittenReport();

}  // namespace host
