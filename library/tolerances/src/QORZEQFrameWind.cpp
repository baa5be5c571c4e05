/*
 * Fills a list control with one row per annotation of a QORIZEQList and, if asked, puts four
 * buttons beside it. SetList keeps the list object and Refresh builds the rows from it, so whoever
 * changes the contents of that list has to call Refresh afterwards. A row's number is the object's
 * position in the list, and GetSelected depends on that to get from a row back to its object. For
 * targets the frame switches the buttons itself as the selection changes.
 */
#include "QORZEQFrameWind.h"

#include "QORZEQLabels.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "knowledge/Validity.h"
#include "model/FeatureInterfaces.h"

namespace {

constexpr int ListStyle = 0x80000, ButtonFrameStyle = 0xC0000;
constexpr int LinesOfSingleColumn = 6;

}  // namespace

QORZEQFrameWind::QORZEQFrameWind(QORDialog* parent, const QORString& name, int kind, int withButtons, int style,
                                 int lines, int aliasColumn)
    : QORDlgFrame(parent, name, style),
      kind_(kind),
      aliasColumn_(aliasColumn),
      list_(new QORDlgMultiList(this, "MultiList", ListStyle)) {
  BuildColumns(lines);
  if (!withButtons) return;
  SetHorizontalAttachment(0, 0, {list_, BuildButtons()});
  if (kind_ == Targets) WatchSelection();
}

QORUnicodeString QORZEQFrameWind::Text(const QORString& key) {
  return QORMsgCatalog::BuildMessage("QORZEQFrameWind", key);
}

void QORZEQFrameWind::BuildColumns(int lines) {
  const QORUnicodeString titles[] = {Text("FrameMain.MultiList.ColumnTitle1"),
                                     Text("FrameMain.MultiList.ColumnTitle2")};
  const int columns = ShowsNames() ? 2 : 1;
  list_->SetColumnTitles(columns, titles);
  list_->SetVisibleColumnCount(columns);
  // The caller's number of lines counts only with two columns. A single column, that is, reference
  // frames without aliases, gets 6 lines whatever was passed.
  list_->SetVisibleLineCount(ShowsNames() ? lines : LinesOfSingleColumn);
  if (ShowsNames())
    SetColumnTextWidths(4, 10);
  else
    list_->SetColumnTextWidth(0, 10);
}

QORDlgFrame* QORZEQFrameWind::BuildButtons() {
  auto* frame = new QORDlgFrame(this, "FrameButton", ButtonFrameStyle);
  const auto button = [&](const QORString& name) {
    auto* made = new QORDlgPushButton(frame, name);
    made->SetTitle(Text(QORString("FrameButton.") + name + ".Title"));
    return made;
  };
  add_ = button("AddButton");
  remove_ = button("RemoveButton");
  edit_ = button("EditButton");
  unselect_ = button("UnselectButton");
  frame->SetVerticalAttachment(1, 0, {add_, remove_, edit_, unselect_});
  // Nothing is sensitive until the selection callback or the owner says so.
  SetButtonsSensitivity(0, 0, 0, 0);
  return frame;
}

void QORZEQFrameWind::WatchSelection() {
  AddAnalyseNotificationCB(list_, list_->GetListSelectNotification(), [this](auto...) {
    const bool isSelected = GetSelected();
    SetButtonsSensitivity(1, isSelected, isSelected, isSelected);
  });
  AddAnalyseNotificationCB(unselect_, unselect_->GetPushBActivateNotification(), [this](auto...) {
    list_->ClearSelect();
    // The selection is gone, so only Add stays sensitive. Before a list has been set, the buttons
    // are left as they are.
    if (objects_) SetButtonsSensitivity(1, 0, 0, 0);
  });
}

bool QORZEQFrameWind::IsOffered(QORBaseUnknown* annotation) {
  const QORIZEQBreakage_var breakage = annotation;
  // What has no breakage interface counts as unbroken.
  return !breakage || !breakage->IsBroken();
}

HRESULT QORZEQFrameWind::SetList(QORIZEQList* objects) {
  objects_ = objects;
  return Refresh();
}

HRESULT QORZEQFrameWind::Refresh() {
  // Objects without cells are dropped at the end of the list only. One in the middle keeps an
  // empty row, or the rows after it would no longer match their positions: with the second of
  // three datums broken, the third still stands in row 2, counted from 0.
  std::vector<QORBaseUnknown_var> objects = ItemsOf(objects_);
  while (!objects.empty() && CellsOf(objects.back()).empty()) objects.pop_back();
  // Taken before the vector is moved into the callback, after which it can't be asked for its
  // size.
  const int count = static_cast<int>(objects.size());
  list_->SetRows(count, [this, objects = std::move(objects)](int row) { return CellsOf(objects[row]); });
  return S_OK;
}

std::vector<QORUnicodeString> QORZEQFrameWind::CellsOf(QORBaseUnknown* object) const {
  // No cells at all is the sign for a row that isn't offered, which Refresh looks for. Targets are
  // listed even when broken.
  if (kind_ != Targets && !IsOffered(object)) return {};
  std::vector<QORUnicodeString> cells{kind_ == ReferenceFrames ? TextOfFrame(object) : QORZEQLabelOf(object)};
  if (const QORIAlias_var name = object; name && ShowsNames()) cells.push_back(name->GetAlias());
  return cells;
}

QORUnicodeString QORZEQFrameWind::TextOfFrame(QORBaseUnknown* frame) {
  const QORUnicodeString labels = QORZEQTextOfBoxes(frame);
  const QORIZEQBreakage_var breakage = frame;
  const bool lacksDatum = breakage && breakage->LacksDatum();
  return lacksDatum ? QORMsgCatalog::BuildMessage("QORZEQFrameWind", "Incomplete", &labels, 1) : labels;
}

QORBaseUnknown_var QORZEQFrameWind::GetSelected() const {
  QORBaseUnknown_var selected;
  // With several rows selected the first one counts. The count is checked beforehand because
  // front() must not be called on an empty selection.
  if (objects_ && list_->GetSelectCount()) objects_->GetItem(list_->GetSelectedRows().front(), selected.Out());
  return selected;
}

void QORZEQFrameWind::SetButtonsSensitivity(int add, int remove, int edit, int unselect) {
  // BuildButtons sets the four pointers together, so add_ stands for them all.
  if (!add_) return;
  add_->SetSensitivity(QORDlgEnabledIf(add == 1));
  remove_->SetSensitivity(QORDlgEnabledIf(remove == 1));
  edit_->SetSensitivity(QORDlgEnabledIf(edit == 1));
  unselect_->SetSensitivity(QORDlgEnabledIf(unselect == 1));
}

HRESULT QORZEQFrameWind::SetColumnTextWidths(int first, int second) {
  list_->SetColumnTextWidth(0, first);
  list_->SetColumnTextWidth(1, second);
  return S_OK;
}

QOR_CLASS(QORZEQFrameWind, QORDlgFrame)
