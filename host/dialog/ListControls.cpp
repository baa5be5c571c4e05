/*
 * Each row keeps its cells and its selected flag together, so a selection moves along when lines
 * are inserted or erased around it. Edits go through SetCell, where a plain line is column 0.
 * Reads go through GetRow, which asks the row source instead of the stored cells when one is set.
 */
#include "dialog/ListControls.h"

#include <algorithm>
#include <span>

#include "component/Registration.h"

QORUnicodeString QORDlgRows::GetColumnItem(int column, int row) const {
  if (row < 0 || row >= GetLineCount()) return {};
  const std::vector<QORUnicodeString> cells = GetRow(row);
  return column >= 0 && column < std::ssize(cells) ? cells[column] : QORUnicodeString();
}

// The new rows have no cells and no selection. They still give the line count and hold the
// selected flags while the source supplies the texts.
void QORDlgRows::SetRows(int count, RowSource source) {
  rows_.assign(count, {});
  source_ = std::move(source);
}

void QORDlgRows::SetLine(const QORUnicodeString& text, int line, int mode) {
  const bool exists = line >= 0 && line < GetLineCount();
  if (exists || mode != QORDlgLineRewrite) SetCell(0, text, exists ? line : -1, mode);
}

void QORDlgRows::SetCell(int column, const QORUnicodeString& text, int row, int mode) {
  if (column < 0) return;
  if (row < 0) row = GetLineCount();
  // With 2 rows, row 4 resizes to 5 and leaves rows 2 and 3 empty. Inserting past the end does the
  // same.
  if (row >= GetLineCount())
    rows_.resize(row + 1);
  else if (mode == QORDlgLineInsert)
    rows_.emplace(rows_.begin() + row);
  // Taken only now, because resizing or inserting above can move the rows in memory.
  std::vector<QORUnicodeString>& cells = rows_[row].cells;
  if (column >= std::ssize(cells)) cells.resize(column + 1);
  cells[column] = text;
}

void QORDlgRows::ClearLine(int line) {
  if (line < 0)
    SetRows(0, nullptr);
  else if (line < GetLineCount())
    rows_.erase(rows_.begin() + line);
}

std::vector<int> QORDlgRows::GetSelectedRows() const {
  std::vector<int> selected;
  for (int row = 0; row < GetLineCount(); ++row)
    if (rows_[row].selected) selected.push_back(row);
  return selected;
}

void QORDlgRows::SetSelect(const int* rows, int count, int notify) {
  for (Row& row : rows_) row.selected = false;
  for (int row : std::span(rows, count))
    if (row >= 0 && row < GetLineCount()) rows_[row].selected = true;
  if (notify) Notify(&selected_);
}

int QORDlgCombo::GetSelect() const { return GetSelectCount() ? GetSelectedRows().front() : -1; }

void QORDlgSelectorList::SelectLine(const QORUnicodeString& text) {
  // The first of several equal lines wins. Without a match, line ends at the line count, which
  // SetSelect leaves out, so nothing stays selected.
  int line = 0;
  while (line < GetLineCount() && GetLine(line) != text) ++line;
  SetSelect(&line, 1);
}

void QORDlgMultiList::SetColumnTextWidth(int column, int width) {
  widths_[column] = width;
  // Added up anew because a column may be set twice: widths 10 and 20, then 15 for the first, give
  // 35.
  int total = 0;
  for (const auto& [index, each] : widths_) total += each;
  SetVisibleTextWidth(total);
}

QOR_CLASS(QORDlgCombo, QORDlgControl)
QOR_CLASS(QORDlgSelectorList, QORDlgControl)
QOR_CLASS(QORDlgMultiList, QORDlgControl)
