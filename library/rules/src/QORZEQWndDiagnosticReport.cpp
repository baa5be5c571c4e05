#include "QORZEQWndDiagnosticReport.h"

#include <numeric>

#include "QORZEQRuleAdapter.h"
#include "command/Application.h"
#include "component/Text.h"
#include "dialog/ListControls.h"

namespace {

constexpr int ModalStyle = 0x1000600;
constexpr int ModelessStyle = 0x1000400;
constexpr int ListStyle = 0x40000;
constexpr int FrameStyle = 0x80000;
constexpr int EditorStyle = 0x4180000;
constexpr int AllSides = 30;

struct Paragraph {
  const char* labelKey;
  const char* suffix;
};
constexpr Paragraph Paragraphs[] = {
    {"ErrorType", ".Name"}, {"Description", ".Help"}, {"Correction", ".CorrectFunction"}};

}  // namespace

QORZEQWndDiagnosticReport::QORZEQWndDiagnosticReport(QORDialog* parent, bool modal)
    : QORDlgDialog(parent ? parent : QORMainWindow(), "ZEQDiagnosticReportPanel", modal ? ModalStyle : ModelessStyle) {}

void QORZEQWndDiagnosticReport::BuildWithRuleIds(const wchar_t* ruleIds) {
  Build();
  SetRuleIds(ruleIds);
}

void QORZEQWndDiagnosticReport::BuildForAnnotation(QORBaseUnknown* annotation) {
  QORReceivedText ruleIds;
  int code = 0;
  if (const QORIZEQValidity_var validity = annotation) validity->GetValidity(ruleIds.Out(), &code);
  BuildWithRuleIds(ruleIds.Get());
}

void QORZEQWndDiagnosticReport::Build() {
  BuildRuleList();
  rules_->SetGridConstraints(0, 0, 1, 1, AllSides);
  BuildDescriptionFrame()->SetGridConstraints(0, 1, 1, 1, AllSides);
  SetGridRowResizable(0, 1);
  SetGridColumnResizable(1, 1);
  SetVisibility(QORDlgShow);

  AddAnalyseNotificationCB(this, GetDiaOKNotification(),
                           [this](QORCommand*, QORNotification* ok, void*) { SendNotification(GetFather(), ok); });
  AddAnalyseNotificationCB(rules_, rules_->GetListSelectNotification(),
                           [this](auto...) { ShowDescriptions(rules_->GetSelectedRows()); });
}

void QORZEQWndDiagnosticReport::BuildRuleList() {
  const QORUnicodeString title = Resource("ErrorTypeTitle", "Error type");
  rules_ = new QORDlgMultiList(this, "ZEQErrorList", ListStyle);
  rules_->SetVisibleColumnCount(1);
  rules_->SetColumnTextWidth(0, 15);
  rules_->SetColumnTitles(1, &title);
}

QORDlgFrame* QORZEQWndDiagnosticReport::BuildDescriptionFrame() {
  auto* frame = new QORDlgFrame(this, "frame0", FrameStyle);
  auto* label = new QORDlgLabel(frame, "DescripLabel");
  description_ = new QORDlgEditor(frame, "DescripEditor", EditorStyle);
  description_->SetVisibleTextWidth(45);
  label->SetGridConstraints(0, 0, 1, 1, AllSides);
  description_->SetGridConstraints(1, 0, 1, 1, AllSides);
  frame->SetGridRowResizable(1, 1);
  frame->SetGridColumnResizable(0, 1);
  return frame;
}

void QORZEQWndDiagnosticReport::SetRuleIds(const wchar_t* ruleIds) {
  if (!ruleIds || !rules_) return;
  ruleIds_ = host::Split(QORUnicodeString(ruleIds).Utf8(), " ");
  rules_->ClearLine();
  for (const std::string& rule : ruleIds_) rules_->SetColumnItem(0, QORZEQRuleAdapter::GetRuleText(rule, ".Name"));

  std::vector<int> allRows(ruleIds_.size());
  std::iota(allRows.begin(), allRows.end(), 0);
  ShowDescriptions(allRows);
}

void QORZEQWndDiagnosticReport::ShowDescriptions(std::span<const int> rows) {
  if (!description_) return;
  description_->ClearLine();
  int indent = 0;
  for (const Paragraph& paragraph : Paragraphs)
    indent = std::max(indent, Resource(paragraph.labelKey).GetLengthInChar());

  for (const int row : rows) {
    if (row < 0 || row >= std::ssize(ruleIds_)) continue;
    for (const auto& [labelKey, suffix] : Paragraphs)
      AppendParagraph(Resource(labelKey) + QORZEQRuleAdapter::GetRuleText(ruleIds_[row], suffix), indent);
    description_->AppendLine(" ");
  }
}

void QORZEQWndDiagnosticReport::AppendParagraph(const QORUnicodeString& text, int indent) {
  std::string blanks;
  for (const std::string& line : host::Split(text.Utf8(), "\n")) {
    description_->AppendLine(blanks + line);
    blanks.assign(indent, ' ');
  }
}

QORUnicodeString QORZEQWndDiagnosticReport::Resource(const char* key, QORUnicodeString preset) {
  GetResourceValueFromKey(key, preset);
  return preset;
}

QOR_CLASS(QORZEQWndDiagnosticReport, QORDlgDialog)
