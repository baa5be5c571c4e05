#include "drafting/FrameDialog.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "dialog/ListControls.h"
#include "drafting/FrameStore.h"

using namespace host;

namespace {

constexpr int UsualLines = 2;
constexpr int UsualBoxes = 3;
constexpr int OuterTexts = 0;  // the line that holds the texts above and below

}  // namespace

QORDftGDTDialog::QORDftGDTDialog(const char* name)
    : QORDlgDialog(QORMainWindow(), name, QORDlgWndOK | QORDlgWndCancel) {}

void QORDftGDTDialog::Open(OpenMode mode) {
  if (const auto title = FindResource(mode == Edition ? "EditionTitle" : "Title")) SetTitle(*title);
  DisplayData();
  SetVisibility(QORDlgShow);
}

void QORDftGDTDialog::DisplayData() {
  if (!frame_) return;
  cells_ = new QORDlgFrame(this, "Cells");
  Attach4Sides(cells_);
  int lines = 0;
  frame_->GetLineCount(&lines);
  lines = std::max(lines, UsualLines);

  AddCell("Above", OuterTexts, 0, 0);
  for (int line = 1; line <= lines; ++line) {
    AddSymbol(line);
    AddCell(Concat("Value", line), line, 0, line);
    int boxes = 0;
    frame_->GetReferenceCount(line, &boxes);
    for (int box = 1; box <= std::max(boxes, UsualBoxes); ++box)
      AddCell(Concat("Reference", line, ".", box), line, box, line);
  }
  AddCell("Below", OuterTexts, 1, lines + 1);
}

void QORDftGDTDialog::AddSymbol(int line) {
  auto* symbols = new QORDlgCombo(cells_, Concat("Symbol", line).c_str());
  cells_->SetHorizontalAttachment(line, 1, {symbols});
  symbols->SetLine(FindResource("NoSymbol").value_or(""));
  for (int symbol = QORSymbolStraightness; symbol <= QORSymbolTotalRunOut; ++symbol)
    symbols->SetLine(NameOfSymbol(symbol));
  int shown = QORSymbolNone;
  frame_->GetToleranceType(line, &shown);
  symbols->SetSelect(shown);

  AddAnalyseNotificationCB(symbols, symbols->GetComboSelectNotification(), [this, symbols, line](auto...) {
    frame_->SetToleranceType(line, symbols->GetSelect());
    // No symbol clears the line.
    if (symbols->GetSelect() == QORSymbolNone) DisplayData();
    Feature::UpdateChanged();
  });
}

void QORDftGDTDialog::AddCell(const std::string& name, int line, int index, int row) {
  auto* field = new QORDlgEditor(cells_, name.c_str());
  cells_->SetHorizontalAttachment(row, 1, {field});
  if (QORReceivedText text; SUCCEEDED(frame_->GetText(line, index, text.Out()))) field->SetText(text.Text());
  AddAnalyseNotificationCB(field, field->GetEdtModifyNotification(), [this, field, line, index](auto...) {
    frame_->SetText(line, index, field->GetText().Wide().c_str());
    Feature::UpdateChanged();
  });
}

QOR_CLASS(QORDftGDTDialog, QORDlgDialog)
