/*
 * Turns the findings on a rule base into files, and lets the user edit the options that steer
 * them. The page command and the file dialog both get their report from a QORGeneReportUtil, which
 * makes it at the first request and keeps it, and hand it to Write with a path. Write stores the
 * text, then remembers the report in the session for LastWrittenReport and tells the narrator if
 * there is one; a failure goes through Complain and comes back as false. The options dialog takes
 * no part in this: it only reads and changes a QORIReportOptions.
 */
#include "knowledge/ReportCommands.h"

#include <unistd.h>

#include <filesystem>

#include "command/Application.h"
#include "command/Engine.h"
#include "component/Files.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Settings.h"
#include "component/Text.h"
#include "dialog/ListControls.h"

using namespace host;

namespace {

// Held by the session and not by a command, as commands end after their work. Until a file has
// been written, last is empty.
struct Reports {
  std::optional<WrittenReport> last;
  HeldFolder folder;
};

// The result is false in every case, so that Write can tell of the failure and return it in one
// statement.
bool Complain(const std::string& path, const std::error_code& reason) {
  QORDlgNotify::Show("ReportNotWritten", QORDlgNfyError, ReportText("NotWritten.Message", {path, reason.message()}),
                     ReportText("NotWritten.Title"));
  return false;
}

bool Write(const RuleReport& report, const std::string& path, const std::string& contents) {
  if (const std::error_code error = StoreFile(path, contents)) return Complain(path, error);
  // Set only once the file is stored, so a failed attempt leaves the former entry as it was. The
  // report is copied, because the caller's own goes away with its QORGeneReportUtil.
  InSession<Reports>().last = {path, report};
  if (const auto& narrate = TheEngine().narrator)
    narrate(Concat(report.Headline(), ". ", report.Summary(), "\n", ReportText("Written", {path})));
  return true;
}

// Under a name that nobody can foresee, since others may write in that folder too.
void WriteNewPage(const RuleReport& report, const std::string& folder) {
  constexpr std::string_view Ending = ".html";
  std::string path = Concat(folder, "/rule-report-XXXXXX", Ending);
  // Creates the file and replaces the six X within path, which from then on holds the real name.
  // The second argument says that the 5 characters of ".html" follow the X.
  const int file = mkstemps(path.data(), Ending.size());
  if (file < 0) {
    Complain(folder, {errno, std::generic_category()});
    return;
  }
  // Write works with the path, so the descriptor would only stay open.
  close(file);
  // The file exists already, and after a failure it would be left behind.
  if (!Write(report, path, report.AsHtml())) std::filesystem::remove(path);
}

std::string TemporaryFolder() {
  // A variable that is set but empty counts as unset; otherwise the folder would become
  // "/rule-reports" at the root.
  const char* folder = QORGetEnv("TMPDIR");
  return folder && *folder ? folder : "/tmp";
}

// In place of the former page of that document.
void WritePage(const RuleReport& report) {
  HeldFolder& folder = InSession<Reports>().folder;
  if (const std::error_code error = folder.Take(TemporaryFolder() + "/rule-reports"))
    Complain(TemporaryFolder(), error);
  else
    Write(report, Concat(folder.Path(), "/", report.document, ".html"), report.AsHtml());
}

// The list counts from 1, and only its first path is used. Null options, a null list and an empty
// list all give an empty path.
std::string PathIn(const QORIReportOptions_var& options) {
  const auto paths = options ? options->GetReportPath() : nullptr;
  return paths && paths->Size() > 0 ? (*paths)[1].Utf8() : "";
}

}  // namespace

const std::optional<WrittenReport>& host::LastWrittenReport() { return InSession<Reports>().last; }

// Later calls return the same findings, even if the document or the options have changed since.
// The reference holds as long as this object.
const RuleReport& QORGeneReportUtil::GetReport() {
  if (!report_) report_ = RuleReport::Of(*root_);
  return *report_;
}

std::string QORGeneReportUtil::GetReportPath() const { return PathIn(root_); }

QORGeneHtmlReportCmd::QORGeneHtmlReportCmd(QORGeneReportUtil* util)
    : QORCommand(nullptr, "QORGeneHtmlReportCmd"), util_(util) {}

int QORGeneHtmlReportCmd::Activate(QORCommand*, QORNotification*) {
  const RuleReport& report = util_->GetReport();
  const std::string path = util_->GetReportPath();
  // Takes the error instead of an exception. A path that doesn't exist yet is no directory, and so
  // is written as a file.
  std::error_code unreadable;
  if (path.empty())
    WritePage(report);
  else if (std::filesystem::is_directory(path, unreadable))
    WriteNewPage(report, path);
  else
    Write(report, path, report.AsHtml());
  return 0;
}
QOR_CLASS(QORGeneHtmlReportCmd, QORCommand)

QORGeneFileReport::QORGeneFileReport(QORGeneReportUtil* util)
    : QORDlgFile(QORMainWindow(), "ReportFile"), util_(util) {}

void QORGeneFileReport::Build() {
  // Runs the rules now. Otherwise they would first run in OnClosing, on a document that may have
  // changed meanwhile, and even when the user cancels.
  util_->GetReport();
  SetFilterPattern({ReportText("TextFiles")}, {"*.txt"});
  for (QORNotification* closing : GetClosingNotifications())
    AddAnalyseNotificationCB(this, closing, &QORGeneFileReport::OnClosing);
}

// After a failure the dialog stays, so that another file can be chosen.
void QORGeneFileReport::OnClosing(QORCommand*, QORNotification* notification, void*) {
  // Anything but OK ends the dialog without writing. OK ends it only after a successful Write;
  // with an empty selection nothing is written and the dialog stays.
  const RuleReport& report = util_->GetReport();
  const std::string path = GetSelection().Utf8();
  if (notification != GetDiaOKNotification() || (!path.empty() && Write(report, path, report.AsText())))
    RequestDelayedDestruction();
}
QOR_CLASS(QORGeneFileReport, QORDlgFile)

// The lines of both combos stand in the order of their codes, which begin at 1.
class QORReportOptionsDialog : public QORDlgDialog {
public:
  explicit QORReportOptionsDialog(QORIReportOptions* options)
      : QORDlgDialog(QORMainWindow(), "ReportOptions", QORDlgWndOKCancel), options_(options) {}

  void Build() override {
    results_ = AddCheck("ShowResults", options_->GetShowResults());
    objects_ = AddCombo("Objects", {"Failed", "Passed", "Both"}, options_->GetVisualizationType());
    descriptions_ = AddCheck("Descriptions", options_->GetDescriptionLength());
    output_ = AddCombo("Output", {"Page", "File"}, options_->GetOutputFormat());
    path_ = Add<QORDlgEditor>("Path");
    path_->SetText(PathIn(options_));
    AddAnalyseNotificationCB(this, GetDiaOKNotification(), &QORReportOptionsDialog::OnOK);
  }

private:
  template <class Control>
  Control* Add(const char* name) {
    // Counted before the control is made with this dialog as its father, so that the controls
    // follow each other in rows, in the order of the calls in Build.
    const int row = static_cast<int>(GetChildren().size());
    auto* control = new Control(this, name);
    control->SetGridConstraints(row, 0, 1, 1, 0);
    return control;
  }

  QORDlgCheckButton* AddCheck(const char* name, int on) {
    auto* check = Add<QORDlgCheckButton>(name);
    check->SetState(QORDlgCheckedIf(on));
    return check;
  }

  QORDlgCombo* AddCombo(const char* name, std::initializer_list<const char*> lines, int code) {
    auto* combo = Add<QORDlgCombo>(name);
    // Looks for a text such as "Objects.Failed", and shows the plain word "Failed" if there is
    // none.
    for (const char* line : lines) combo->SetLine(FindResource(Concat(name, ".", line)).value_or(line));
    if (code >= 1) combo->SetSelect(code - 1);
    return combo;
  }

  // What the user has left alone isn't written: somebody else may be changing it.
  void Change(int (QORIReportOptions::*get)(), void (QORIReportOptions::*set)(int), int value) {
    if ((options_.Get()->*get)() != value) (options_.Get()->*set)(value);
  }

  // A combo with a negative index keeps its option untouched. The notification goes to the father
  // last, so that whoever reacts to it finds the new values.
  void OnOK(QORCommand*, QORNotification* ok, void*) {
    using Options = QORIReportOptions;
    Change(&Options::GetShowResults, &Options::SetShowResults, results_->IsChecked());
    Change(&Options::GetDescriptionLength, &Options::SetDescriptionLength, descriptions_->IsChecked());
    if (objects_->GetSelect() >= 0)
      Change(&Options::GetVisualizationType, &Options::SetVisualizationType, objects_->GetSelect() + 1);
    if (output_->GetSelect() >= 0)
      Change(&Options::GetOutputFormat, &Options::SetOutputFormat, output_->GetSelect() + 1);
    if (path_->GetText() != QORUnicodeString(PathIn(options_))) options_->SetReportPath({path_->GetText()});
    SendNotification(GetFather(), ok);
  }

  QORIReportOptions_var options_;
  QORDlgCheckButton* results_ = nullptr;
  QORDlgCombo* objects_ = nullptr;
  QORDlgCheckButton* descriptions_ = nullptr;
  QORDlgCombo* output_ = nullptr;
  QORDlgEditor* path_ = nullptr;
};
QOR_CLASS(QORReportOptionsDialog, QORDlgDialog)

QORExpertKnowRuleBaseSettingsCmd::QORExpertKnowRuleBaseSettingsCmd(QORIReportOptions* options)
    : QORStateCommand("QORExpertKnowRuleBaseSettingsCmd"), options_(options) {}

HRESULT QORExpertKnowRuleBaseSettingsCmd::BuildGraph() {
  // Checked before anything is built, as the dialog reads the options in Build without a check of
  // its own. Build in turn comes before the dialog is shown, so that it appears with its values.
  if (!options_) return E_FAIL;
  dialog_ = new QORReportOptionsDialog(options_);
  dialog_->Build();
  dialog_.EndsCommandIn({GetInitialState("PanelState")});
  dialog_->SetVisibility(QORDlgShow);
  return S_OK;
}
QOR_CLASS(QORExpertKnowRuleBaseSettingsCmd, QORStateCommand)
