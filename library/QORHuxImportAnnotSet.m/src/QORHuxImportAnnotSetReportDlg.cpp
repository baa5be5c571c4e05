#include "QORHuxImportAnnotSetReportDlg.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "dialog/Controls.h"

namespace {

struct ImportReports {
  int count = 0;
};

std::string NextReportName() {
  return host::Concat("QORHuxImportAnnotSetReportDlg", ++host::InSession<ImportReports>().count);
}

}  // namespace

QORHuxImportAnnotSetReportDlg::QORHuxImportAnnotSetReportDlg()
    : QORFrmDialog(QORMainWindow(), NextReportName().c_str(), QORDlgWndOnlyClose) {}

void QORHuxImportAnnotSetReportDlg::Show(const QORUnicodeString& report) {
  constexpr int LabelSides = 26, AllSides = 30;
  SetGridRowResizable(1, 1);
  SetGridColumnResizable(0, 1);
  (new QORDlgLabel(this, "lblReport"))->SetGridConstraints(0, 0, 1, 1, LabelSides);
  auto* text = new QORDlgEditor(this, "QORHuxImportAnnotSetReportEdt", QORDlgEdtMultiline | QORDlgEdtReadOnly);
  text->SetGridConstraints(1, 0, 1, 1, AllSides);
  text->SetText(report);
  for (QORNotification* closing : GetClosingNotifications())
    AddAnalyseNotificationCB(this, closing, [this](auto...) { RequestDelayedDestruction(); });
  SetVisibility(QORDlgShow);
}

QOR_CLASS(QORHuxImportAnnotSetReportDlg, QORDlgDialog)
