#pragma once

// What the dialogs of deviations and distances have in common.

#include <array>

#include "annotation/Deviations.h"
#include "dialog/Controls.h"

// A new last row of the frame: "Label<stem>" and "Editor<stem>".
QORDlgEditor* QORZEQAddField(QORDialog* frame, const char* stem, int style = 0);
// A new last row of the parent.
template <class Control>
Control* QORZEQAddRow(QORDialog* parent, Control* control) {
  control->SetGridConstraints(static_cast<int>(parent->GetChildren().size()), 0, 1, 1, 0);
  return control;
}

// Empty for what has none.
QORUnicodeString QORZEQAliasOf(const QORIAlias_var& object);
// The same, but a missing object reads "Deleted".
QORUnicodeString QORZEQAliasOrDeleted(const QORIAlias_var& object);
// An emptied field leaves the annotation the name that it has.
QORUnicodeString QORZEQNameTyped(const QORDlgEditor& field, const QORIAlias_var& annotation);
// Empty when it was deleted.
QORBaseUnknown_var QORZEQPointOf(const QORIZEQPointList_var& points, int index);

// The three components of a direction, as they are typed.
class QORZEQDeviationDirectionFields {
public:
  // Adds them to the frame. Precision 0 shows as many decimals as a value has.
  void Build(QORDialog* frame, int precision);
  void Show(const QORMathVector& direction);
  QORMathVector Typed() const;
  const std::array<QORDlgEditor*, 3>& Editors() const { return editors_; }

private:
  std::array<QORDlgEditor*, 3> editors_{};
};
