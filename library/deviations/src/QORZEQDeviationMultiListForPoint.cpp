/*
 * Keeps a table of points with their directions as text. Directions are formatted into cells by
 * CellsOf and read back by GetDirection, which parses and normalises them. Because that way may
 * change the numbers, Shows compares the text of a row instead, which tells whether the user has
 * edited it.
 */
#include "QORZEQDeviationMultiListForPoint.h"

#include "QORZEQEditorUIToolbox.h"
#include "component/Registration.h"
#include "component/Text.h"

QORZEQDeviationMultiListForPoint::QORZEQDeviationMultiListForPoint(QORDialog* parent, const char* name, int style)
    : QORDlgMultiList(parent, name, style) {
  constexpr int Columns = 4, NameWidth = 5, NumberWidth = 4;
  QORUnicodeString titles[Columns];
  // The titles have the keys ColumnTitle1 to ColumnTitle4. Column 0 holds the name, which is wider
  // and can't be edited.
  for (int column = 0; column < Columns; ++column) {
    GetResourceValueFromKey(host::Concat("ColumnTitle", column + 1).c_str(), titles[column]);
    SetColumnTextWidth(column, column ? NumberWidth : NameWidth);
    SetEditableColumn(column, column > 0);
  }
  SetColumnTitles(Columns, titles);
  SetVisibleColumnCount(Columns);
}

auto QORZEQDeviationMultiListForPoint::CellsOf(const QORUnicodeString& name, const QORMathVector& direction) -> Cells {
  Cells cells{name};
  for (const double component : {direction.x, direction.y, direction.z}) cells.emplace_back().BuildFromNum(component);
  return cells;
}

void QORZEQDeviationMultiListForPoint::AddPointLine(const QORUnicodeString& name, const QORMathVector* direction) {
  AddLine(direction ? CellsOf(name, *direction) : Cells{name, {}, {}, {}});
}

void QORZEQDeviationMultiListForPoint::AddLine(const Cells& cells) {
  // Read once before the loop, because writing the first cell adds the line and changes the count.
  const int row = GetLineCount();
  for (int column = 0; column < std::ssize(cells); ++column) SetColumnItem(column, cells[column], row);
}

bool QORZEQDeviationMultiListForPoint::Resolve(int& row) const {
  // In an empty list LastRow becomes -1 again and is refused by the range test.
  if (row == LastRow) row = GetLineCount() - 1;
  return row >= 0 && row < GetLineCount();
}

HRESULT QORZEQDeviationMultiListForPoint::GetPointName(QORUnicodeString& name, int row) const {
  return Resolve(row) ? GiveValue(&name, GetLine(row)) : E_FAIL;
}

HRESULT QORZEQDeviationMultiListForPoint::GetDirection(QORMathVector& direction, int row) const {
  if (!Resolve(row)) return E_FAIL;
  // A direction has no thousands, so a comma can only separate decimals.
  const auto typedIn = [&](int column) {
    // A cell with "0,5" is read as 0.5. With the other two cells empty the typed vector is (0.5,
    // 0, 0), and the direction given is (1, 0, 0).
    std::string text = GetColumnItem(column, row).Utf8();
    std::ranges::replace(text, ',', '.');
    double number = 0;
    QORUnicodeString(text).ConvertToNum(&number);
    return number;
  };
  const QORMathVector typed(typedIn(1), typedIn(2), typedIn(3));
  return GiveValue(&direction, QORZEQEditorUIToolbox::UnitDirection(typed));
}

bool QORZEQDeviationMultiListForPoint::Shows(int row, const QORMathVector& direction) const {
  QORUnicodeString name;
  // Resolve comes first because it replaces LastRow in `row` by a real index, which GetRow then
  // uses.
  return Resolve(row) && SUCCEEDED(GetPointName(name, row)) && GetRow(row) == CellsOf(name, direction);
}

QOR_CLASS(QORZEQDeviationMultiListForPoint, QORDlgMultiList)
