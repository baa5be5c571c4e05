#pragma once

#include "dialog/ListControls.h"
#include "math/Math.h"

// A row for each point: its name, and the three components of its direction for the user to edit.
class QORZEQDeviationMultiListForPoint : public QORDlgMultiList {
public:
  using Cells = std::vector<QORUnicodeString>;
  static constexpr int LastRow = -1;
  QORZEQDeviationMultiListForPoint(QORDialog* parent, const char* name, int style = 0);

  // Without a direction its cells stay empty.
  void AddPointLine(const QORUnicodeString& name, const QORMathVector* direction);
  void AddLine(const Cells& cells);
  HRESULT GetPointName(QORUnicodeString& name, int row) const;
  // Of unit length. What is no number counts as 0.
  HRESULT GetDirection(QORMathVector& direction, int row) const;
  // Whether the row still reads as that direction was written into it.
  bool Shows(int row, const QORMathVector& direction) const;

private:
  static Cells CellsOf(const QORUnicodeString& name, const QORMathVector& direction);
  bool Resolve(int& row) const;
};
