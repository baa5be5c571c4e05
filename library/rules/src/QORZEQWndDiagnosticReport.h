#pragma once

#include <span>

#include "dialog/Windows.h"

class QORDlgEditor;
class QORDlgMultiList;

// Lists the rules that an annotation violates, and explains those that the user selects; all of them at first. Its
// opener listens to OK, Cancel and the close box, and closes it.
class QORZEQWndDiagnosticReport : public QORDlgDialog {
public:
  // Without a parent it stands under the main window.
  explicit QORZEQWndDiagnosticReport(QORDialog* parent, bool modal = true);

  // Both build and show it. Rule identifiers are the late types of the rules, between blanks.
  void BuildWithRuleIds(const wchar_t* ruleIds);
  void BuildForAnnotation(QORBaseUnknown* annotation);

  void SetRuleIds(const wchar_t* ruleIds);
  // Rows count from 0.
  void ShowDescriptions(std::span<const int> rows);

private:
  void Build() override;
  void BuildRuleList();
  QORDlgFrame* BuildDescriptionFrame();
  QORUnicodeString Resource(const char* key, QORUnicodeString preset = {});
  void AppendParagraph(const QORUnicodeString& text, int indent);

  QORDlgMultiList* rules_ = nullptr;
  QORDlgEditor* description_ = nullptr;
  std::vector<std::string> ruleIds_;  // by row
};
