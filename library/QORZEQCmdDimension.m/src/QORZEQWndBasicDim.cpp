/*
 * Lists the basic dimensions of a tolerance with their validity, and changes that list on the
 * tolerance. The rows of list_ and the entries of dimensions_ run in parallel, so one index serves
 * both. Adding and removing change dimensions_ first; WriteList then stores it and RefreshList
 * reads it back, so the window shows what the tolerance really holds. Build has to run before
 * SetTolerance, which fills the controls made there.
 */
#include "QORZEQWndBasicDim.h"

#include <ranges>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDimensionToolbox.h"
#include "annotation/Set.h"
#include "annotation/Tolerance.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"

namespace {

constexpr int NameWidth = 10, ValidityWidth = 5, Lines = 7;

}  // namespace

QORZEQWndBasicDim::QORZEQWndBasicDim()
    : QORDlgDialog(QORMainWindow(), "QORZEQWndBasicDim", QORDlgWndOK | QORDlgWndCancel) {}

// A key without a resource is shown itself.
QORUnicodeString QORZEQWndBasicDim::Text(const char* key) { return FindResource(key).value_or(key); }

void QORZEQWndBasicDim::Build() {
  list_ = new QORDlgMultiList(this, "QORZEQMultiListBD");
  const QORUnicodeString titles[] = {Text("Dimensions"), Text("Validity")};
  list_->SetColumnTitles(2, titles);
  list_->SetVisibleColumnCount(2);
  list_->SetColumnTextWidth(0, NameWidth);
  list_->SetColumnTextWidth(1, ValidityWidth);
  list_->SetVisibleLineCount(Lines);
  AddAnalyseNotificationCB(list_, list_->GetListSelectNotification(), [this](auto...) { OnLinesSelected(); });

  auto* control = new QORDlgFrame(this, "QORZEQFrameControl");
  SetVerticalAttachment(0, 0, {list_, control});
  auto* buttons = new QORDlgFrame(control, "QORZEQFrameBD");
  remove_ = AddButton(buttons, "QORZEQButRemoveBD", nullptr);
  start_ = AddButton(buttons, "QORZEQBtnStartMode", &create_);
  automation_ = AddButton(buttons, "QORZEQBtnBDAutomation", &automatic_);
  BuildPatternType(control);
  control->SetVerticalAttachment(0, 0, {buttons, patternType_});
  SetEditable(true);
}

// The callback keeps the pointer sent, so the notification must live as long as the button. The
// callers pass members of the window, or null for a button that gets no callback here.
QORDlgPushButton* QORZEQWndBasicDim::AddButton(QORDlgFrame* frame, const char* name, QORNotification* sent) {
  auto* button = new QORDlgPushButton(frame, name);
  frame->SetHorizontalAttachment(0, 0, {button});
  if (sent)
    AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(),
                             [=, this](auto...) { SendNotification(GetFather(), sent); });
  return button;
}

void QORZEQWndBasicDim::BuildPatternType(QORDlgFrame* control) {
  patternType_ = new QORDlgFrame(control, "QORZEQFramePatternType");
  cartesian_ = new QORDlgRadioButton(patternType_, "QORZEQBtnCartesian");
  cartesian_->SetIconName("I_ZEQCartesianSystem");
  auto* cylindrical = new QORDlgRadioButton(patternType_, "QORZEQBtnCylindrical");
  cylindrical->SetIconName("I_ZEQCylindricalSystem");
  // Cylindrical is the choice at the start. Its button needs no member, as the state of cartesian_
  // answers for both.
  cylindrical->SetState(QORDlgCheck);
  patternType_->SetHorizontalAttachment(0, 0, {cartesian_, cylindrical});
}

void QORZEQWndBasicDim::SetEditable(bool editable) {
  SetOKSensitivity(QORDlgEnabledIf(editable));
  SetCancelSensitivity(QORDlgEnabledIf(editable));
  list_->SetSensitivity(QORDlgEnabledIf(editable));
  list_->ClearSelect();
  // The selection has just been cleared, so there is nothing to remove.
  remove_->SetSensitivity(QORDlgDisable);
  // The start button itself stays enabled, because during a creation it is the way to end it; only
  // its title changes.
  start_->SetTitle(Text(editable ? "QORZEQBtnStartMode" : "QORZEQBtnEndMode"));
}

void QORZEQWndBasicDim::SetTolerance(QORIZEQ* tolerance) {
  tolerance_ = tolerance;
  RefreshList();
}

void QORZEQWndBasicDim::RefreshList() {
  dimensions_ = ItemsOf(Ask(tolerance_, &QORIZEQBasicDimensions::GetBasicDimensions));
  list_->ClearLine();
  // The row number goes up in the second SetColumnItem, once both cells of the line are filled.
  for (int row = 0; const QORIZEQ_var dimension : dimensions_) {
    const QORUnicodeString name = QORIAlias_var(dimension)->GetAlias();
    const bool isValid = QORZEQDimensionToolbox::ComputeZEQStatus(dimension) == QORZEQValid;
    list_->SetColumnItem(0, name.IsEmpty() ? Text("NoName") : name, row);
    list_->SetColumnItem(1, Text(isValid ? "ValidityOK" : "ValidityKO"), row++);
  }
  remove_->SetSensitivity(QORDlgDisable);
  // All dimensions of the tolerance are highlighted again, in place of those of a former
  // selection.
  QORZEQHighlightOnly(dimensions_);
}

void QORZEQWndBasicDim::AddDimension(QORIZEQ* dimension) {
  // A dimension that isn't found gives the size as its row. With three entries that is 3, which is
  // not below 3, so it is appended; one found at row 1 is only selected and nothing is written.
  const int row = static_cast<int>(std::ranges::find(dimensions_, QORBaseUnknown_var(dimension)) - dimensions_.begin());
  if (row < std::ssize(dimensions_)) return list_->SetSelect(&row, 1, 1);
  dimensions_.emplace_back(dimension);
  WriteList();
}

void QORZEQWndBasicDim::OnLinesSelected() {
  std::vector<QORBaseUnknown_var> selected;
  for (const int row : list_->GetSelectedRows()) selected.push_back(dimensions_[row]);
  remove_->SetSensitivity(QORDlgEnabledIf(!selected.empty()));
  // With no line selected the highlight stays as it was.
  if (!selected.empty()) QORZEQHighlightOnly(selected);
}

void QORZEQWndBasicDim::RemoveSelected() {
  const std::vector<int> rows = list_->GetSelectedRows();
  std::vector<QORBaseUnknown_var> supports;
  // Going from the last row to the first keeps the remaining numbers valid: of rows 1 and 3,
  // erasing 3 leaves 1 in its place, while erasing 1 first would move 3 to 2. This needs the
  // selected rows in ascending order.
  for (const int row : rows | std::views::reverse) {
    // The support is asked for while the entry still exists, since the next line erases it.
    supports.push_back(QORZEQSupportOf(dimensions_[row]));
    dimensions_.erase(dimensions_.begin() + row);
  }
  WriteList();
  // Comes after WriteList, when the tolerance no longer lists the removed dimensions that stood on
  // these supports.
  QORZEQReleaseSupports(supports);
}

void QORZEQWndBasicDim::WriteList() {
  const QORIZEQSetServices_var set = Ask(tolerance_, &QORIZEQ::GetSet);
  // If there is no set or the preparation fails, nothing is stored, and RefreshList then puts the
  // old list of the tolerance back into dimensions_.
  if (set && SUCCEEDED(set->PrepareBasicDimensions(tolerance_)))
    QORIZEQBasicDimensions_var(tolerance_)->SetBasicDimensions(QORCreateQORIZEQList(dimensions_));
  RefreshList();
}

QOR_CLASS(QORZEQCreateNotification, QORNotification)
QOR_CLASS(QORZEQAutomaticNotification, QORNotification)
QOR_CLASS(QORZEQWndBasicDim, QORDlgDialog)
