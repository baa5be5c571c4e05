#pragma once

#include "annotation/Lists.h"
#include "dialog/ListControls.h"

// Lists reference frames, datums or datum targets, each in the row of its place in the list. The owner listens to the
// list and to the buttons; only a list of targets looks after its own selection.
class QORZEQFrameWind : public QORDlgFrame {
public:
  enum Kind { ReferenceFrames = 1, Datums = 2, Targets = 3 };

  QORZEQFrameWind(QORDialog* parent, const QORString& name, int kind, int withButtons, int style, int lines,
                  int aliasColumn);

  // False for a datum or frame that is broken. Its row stays empty.
  static bool IsOffered(QORBaseUnknown* annotation);

  HRESULT SetList(QORIZEQList* objects);
  HRESULT Refresh();
  // The object in the first selected row; empty without one.
  QORBaseUnknown_var GetSelected() const;

  QORDlgMultiList* GetMultiList() const { return list_; }
  // Null without buttons.
  QORDlgPushButton* GetAddButton() const { return add_; }
  QORDlgPushButton* GetRemoveButton() const { return remove_; }
  QORDlgPushButton* GetEditButton() const { return edit_; }
  QORDlgPushButton* GetUnselectButton() const { return unselect_; }
  // 1 makes a button sensitive.
  void SetButtonsSensitivity(int add, int remove, int edit, int unselect);
  HRESULT SetColumnTextWidths(int first, int second);

private:
  void BuildColumns(int lines);
  QORDlgFrame* BuildButtons();
  void WatchSelection();
  std::vector<QORUnicodeString> CellsOf(QORBaseUnknown* object) const;
  static QORUnicodeString TextOfFrame(QORBaseUnknown* frame);
  QORUnicodeString Text(const QORString& key);
  bool ShowsNames() const { return kind_ != ReferenceFrames || aliasColumn_; }

  const int kind_;
  const bool aliasColumn_;
  QORIZEQList_var objects_;
  QORDlgMultiList* const list_;
  QORDlgPushButton *add_ = nullptr, *remove_ = nullptr, *edit_ = nullptr, *unselect_ = nullptr;
};
