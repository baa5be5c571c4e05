/*
 * Offers the choice between a local and a global deviation in a combo and keeps the chosen type
 * for the dialog to read when it applies.
 */
#include "QORZEQDeviationAnalysisTabPage.h"

#include "annotation/Deviations.h"
#include "component/Registration.h"

namespace {

// Positions in the combo. They must follow the order in which the constructor adds the two lines,
// or a choice would set the other type.
constexpr int LocalLine = 0, GlobalLine = 1;

}  // namespace

QORZEQDeviationAnalysisTabPage::QORZEQDeviationAnalysisTabPage(QORDlgTabContainer* container, const char* name,
                                                               int type)
    : QORDlgTabPage(container, name), type_(type) {
  constexpr int ComboWidth = 9;
  auto* frame = new QORDlgFrame(this, "Frame");
  auto* label = new QORDlgLabel(frame, "LabeType");
  combo_ = new QORDlgCombo(frame, "ComboDevType");
  combo_->SetVisibleTextWidth(ComboWidth);
  frame->SetHorizontalAttachment(0, 0, {label, combo_});
  Attach4Sides(frame);
  for (const char* key : {"ComboDevType.LocalItem", "ComboDevType.GlobalItem"}) {
    QORUnicodeString line;
    GetResourceValueFromKey(key, line);
    combo_->SetLine(line);
  }
  AddAnalyseNotificationCB(combo_, combo_->GetComboSelectNotification(), [this](auto...) {
    if (combo_->GetSelect() == LocalLine) type_ = QORIZEQDeviationType::Local;
    if (combo_->GetSelect() == GlobalLine) type_ = QORIZEQDeviationType::Global;
  });
  // Comes last because a line can be selected only once the combo has been filled.
  SetType(type);
}

// Moves the selection only. After construction `type_` changes solely in the combo's callback.
void QORZEQDeviationAnalysisTabPage::SetType(int type) {
  if (type == QORIZEQDeviationType::Local) combo_->SetSelect(LocalLine, 1);
  if (type == QORIZEQDeviationType::Global) combo_->SetSelect(GlobalLine, 1);
}

QOR_CLASS(QORZEQDeviationAnalysisTabPage, QORDlgTabPage)
