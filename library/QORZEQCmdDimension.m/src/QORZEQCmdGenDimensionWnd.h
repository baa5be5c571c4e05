#pragma once

#include <set>

#include "QORZEQGeneratedSize.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"

// Lists the parameters of the picked features, each with the dimension that it drives and with what Apply will do.
// OK applies too; it goes on to the father, as Cancel and the close box do.
class QORZEQCmdGenDimensionWnd : public QORDlgDialog {
public:
  QORZEQCmdGenDimensionWnd();
  void Build() override;

  // A feature that is listed already leaves the list. `RefreshList` shows what has changed.
  HRESULT AddFeature(QORBaseUnknown* feature, QORPathElement* path);
  void RefreshList();
  // Mark or unmark the row of a picked object, and fail when there is none.
  HRESULT ToggleParameter(QORBaseUnknown* constraint);
  HRESULT ToggleDimension(QORBaseUnknown* dimension);

  // A row that is not possible doesn't stop the others.
  void Apply();
  QORIZEQ_var GetFirstDimension() const;
  // Takes constraints and highlights off the screen.
  void ResetConstraints();

private:
  // `Nothing` is for a dimension that is there and stays.
  enum Status { None, Create, Delete, Nothing, NotPossible };
  struct Row : QORZEQGeneratedSize {
    QORUnicodeString name;
    QORIZEQ_var dimension;
    Status status = None;
    bool marked = false;
  };

  void AddRows(QORIZEQFeatureDimensioning* feature, QORPathElement* path);
  void RemoveRows(QORIZEQFeatureDimensioning* feature, QORPathElement* path);
  static void Mark(Row& row, bool marked);
  void MarkAll(bool marked);
  void OnRowsChosen();
  HRESULT Toggle(std::vector<Row>::iterator row);
  void ShowRow(const Row& row, int line);
  QORUnicodeString TextOf(const char* key);
  static void CreateDimension(Row& row);
  void DeleteDimension(const Row& row);

  QORDlgMultiList* list_ = nullptr;
  QORDlgPushButton* selectAll_ = nullptr;
  QORDlgPushButton* unselectAll_ = nullptr;
  std::vector<Row> rows_;
  // The features and their parameters, each with the instance in which it was picked.
  std::set<std::pair<QORBaseUnknown*, QORBaseUnknown*>> listed_;
};
