#pragma once

#include <map>

#include <functional>

#include "dialog/Controls.h"

enum QORDlgLineMode { QORDlgLineInsert = 64, QORDlgLineRewrite = 128 };

// Rows of texts, from 0, with a selection: what combos and lists have in common. None is selected at first.
class QORDlgRows : public QORDlgControl {
public:
  using QORDlgControl::QORDlgControl;

  int GetLineCount() const { return static_cast<int>(rows_.size()); }
  QORUnicodeString GetLine(int line) const { return GetColumnItem(0, line); }
  QORUnicodeString GetColumnItem(int column, int row) const;
  std::vector<QORUnicodeString> GetRow(int row) const { return source_ ? source_(row) : rows_.at(row).cells; }
  // For long lists: replaces all rows by ones that are asked for when they are looked at. They can't be edited.
  using RowSource = std::function<std::vector<QORUnicodeString>(int row)>;
  void SetRows(int count, RowSource source);
  // Without a mode it rewrites a line that exists and appends otherwise.
  void SetLine(const QORUnicodeString& text, int line = -1, int mode = 0);
  // One line, or all; the selection stays on the lines that remain.
  void ClearLine(int line = -1);

  // Ascending.
  std::vector<int> GetSelectedRows() const;
  int GetSelectCount() const { return static_cast<int>(GetSelectedRows().size()); }
  // Replaces the selection; rows that don't exist are left out.
  void SetSelect(const int* rows, int count, int notify = 0);
  void ClearSelect() { SetSelect(nullptr, 0); }

  // The row of the user's last right click; -1 for none.
  int GetContextualLine() const { return rightClicked_; }
  void NoteRightClick(int row) { rightClicked_ = row; }

protected:
  void SetCell(int column, const QORUnicodeString& text, int row, int mode);
  QORNotification selected_;

private:
  struct Row {
    std::vector<QORUnicodeString> cells;
    bool selected = false;
  };
  std::vector<Row> rows_;
  RowSource source_;
  int rightClicked_ = -1;
};

class QORDlgCombo : public QORDlgRows {
public:
  using QORDlgRows::QORDlgRows;
  void SetSelect(int line, int notify = 0) { QORDlgRows::SetSelect(&line, 1, notify); }
  // -1 for none.
  int GetSelect() const;
  QORNotification* GetComboSelectNotification() { return &selected_; }
};

// Mostly one line: a field that shows a picked element and, when clicked, asks for another pick.
class QORDlgSelectorList : public QORDlgRows {
public:
  using QORDlgRows::QORDlgRows;
  void SelectLine(const QORUnicodeString& text);
  QORNotification* GetListSelectNotification() { return &selected_; }
};

class QORDlgMultiList : public QORDlgRows {
public:
  using QORDlgRows::QORDlgRows;

  // -1 appends a row; a row past the end makes the empty rows before it.
  void SetColumnItem(int column, const QORUnicodeString& text, int row = -1, int mode = 0) {
    SetCell(column, text, row, mode);
  }
  void SetColumnTitles(int count, const QORUnicodeString* titles) { titles_.assign(titles, titles + count); }
  const std::vector<QORUnicodeString>& GetColumnTitles() const { return titles_; }
  void SetVisibleColumnCount(int count) { visibleColumns_ = count; }
  int GetVisibleColumnCount() const { return visibleColumns_; }
  void SetColumnTextWidth(int column, int width);
  void SetEditableColumn(int column, int editable) { editable_[column] = editable != 0; }
  bool IsEditableColumn(int column) const { return editable_.contains(column) && editable_.at(column); }
  QORNotification* GetListSelectNotification() { return &selected_; }

private:
  std::vector<QORUnicodeString> titles_;
  std::map<int, int> widths_;
  std::map<int, bool> editable_;
  int visibleColumns_ = 1;
};
