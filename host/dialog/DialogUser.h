#pragma once

#include <string>
#include <vector>

#include "dialog/Windows.h"

class QORDlgContextualMenu;
class QORDlgPushItem;
struct QORDlgSort;

// The user's hand in dialogs, for scenarios and tests. An act that a user couldn't do raises host::Refusal.
// A control is named by its name or by a path such as "Frame/Value", whose steps may skip levels.
class QORDlgUser {
public:
  // In the dialog of that name, class or resource name; without a name, in any that is open, the last opened first.
  explicit QORDlgUser(const std::string& dialog = {});

  // A push, check or radio button, or one of the dialog's own: "OK", "Cancel", "Apply", "Close", "Preview", "Window".
  void Click(const std::string& control);
  // Replaces the whole contents.
  void Type(const std::string& control, const QORUnicodeString& text);
  void TypeCell(const std::string& control, int row, int column, const QORUnicodeString& text);
  void Leave(const std::string& control);
  void Choose(const std::string& control, const QORUnicodeString& line);
  void ChooseRows(const std::string& control, const std::vector<int>& rows);
  void ChooseItem(const std::string& control, int row, const std::string& item);
  void ChooseFile(const QORUnicodeString& path);

  // Whatever its state; a shown one is preferred.
  QORDialog& Find(const std::string& control) const;
  const std::vector<QORDlgWindow*>& Windows() const { return windows_; }

  // Of an open menu: the item with that name or title, "sub/item" in a sub-menu; the titles of all items.
  static QORDlgPushItem& ItemOf(QORDlgContextualMenu& menu, const std::string& item);
  static std::vector<std::pair<std::string, QORDlgPushItem*>> ItemsOf(QORDialog& menu);

private:
  std::vector<QORDialog*> Controls(const QORDlgSort& sort) const;
  std::vector<std::string> UsableNames(const QORDlgSort& sort) const;
  QORDialog& Find(const std::string& control, const QORDlgSort& sort) const;
  // One that is shown and sensitive.
  QORDialog& Reach(const std::string& control, const QORDlgSort& sort) const;
  [[noreturn]] void Refuse(const std::string& control, const QORDlgSort& sort, const char* state) const;

  std::vector<QORDlgWindow*> windows_;
};
