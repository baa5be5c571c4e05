#pragma once

#include <optional>
#include <vector>

#include "command/Command.h"
#include "component/Lists.h"

enum QORDlgState {
  QORDlgShow = 2,
  QORDlgHide = 4,
  QORDlgEnable = 8,
  QORDlgDisable = 16,
  QORDlgCheck = 0x40000,
  QORDlgUncheck = 0x80000,
};

constexpr QORDlgState QORDlgShownIf(bool shown) { return shown ? QORDlgShow : QORDlgHide; }
constexpr QORDlgState QORDlgEnabledIf(bool enabled) { return enabled ? QORDlgEnable : QORDlgDisable; }
constexpr QORDlgState QORDlgCheckedIf(bool checked) { return checked ? QORDlgCheck : QORDlgUncheck; }

// Base of every window, frame, control and menu item. Nothing is drawn; all is kept as data. Made with `new`, it
// belongs to its parent, which is also its father until it is given another.
class QORDialog : public QORCommand {
public:
  struct Cell {
    int row = 0, column = 0, width = 1, height = 1, sides = 0;
  };
  struct Size {
    int width = 0, height = 0;
  };

  QORDialog(QORDialog* parent, const char* name, int style = 0);
  ~QORDialog() override;
  // Creates the contents.
  virtual void Build() {}

  QORDialog* GetParent() const { return parent_; }
  // The children that aren't gone, in the order of creation.
  std::vector<QORDialog*> GetChildren() const;
  int GetStyle() const { return style_; }
  bool IsGone() const override;

  // Both restrain the user only. The getters give the control's own value, whatever its parents say.
  virtual void SetVisibility(int state) { visibility_ = state; }
  int GetVisibility() const { return visibility_; }
  void SetSensitivity(int state) { sensitivity_ = state; }
  int GetSensitivity() const { return sensitivity_; }
  virtual bool IsWindow() const { return false; }
  // With its parents, up to its window.
  bool IsShown() const;
  bool IsSensitive() const;

  void SetTitle(const QORUnicodeString& title) { title_ = title; }
  // The one that was set, else the text "<name>.Title" or "<name>", else its name.
  QORUnicodeString GetTitle();
  void SetHelp(const QORUnicodeString& help) { help_ = help; }
  void SetShortHelp(const QORUnicodeString& help) { shortHelp_ = help; }
  const QORUnicodeString& GetHelp() const { return help_; }
  const QORUnicodeString& GetShortHelp() const { return shortHelp_; }
  void SetIconName(const char* icon) { icon_ = icon; }
  const QORString& GetIconName() const { return icon_; }
  void SetFocus();
  static QORDialog* GetFocused();
  // Asks itself, then its frames and its dialog. On failure the text stays.
  HRESULT GetResourceValueFromKey(const char* key, QORUnicodeString& text);

  void SetGridConstraints(int row, int column, int width, int height, int sides) {
    cell_ = {row, column, width, height, sides};
  }
  // No window is ever resized.
  void SetGridRowResizable(int /*row*/, int /*flag*/) {}
  void SetGridColumnResizable(int /*column*/, int /*flag*/) {}
  // A horizontal tab is a row, a vertical one a column; its children stand in the order of attachment.
  void SetHorizontalAttachment(int tab, int style, std::initializer_list<QORDialog*> children);
  void SetVerticalAttachment(int tab, int style, std::initializer_list<QORDialog*> children);
  void Attach4Sides(QORDialog* child);
  void InsertAttachment(QORDialog* child, int tab, QORDialog* beside);
  void RemoveAttachment(QORDialog* child);
  // In pixels, from the corner of its parent. Sizes follow from the contents alone.
  void GetRectDimensions(int& x, int& y, int& width, int& height);

protected:
  static constexpr int LineHeight = 17;
  static constexpr int CharacterWidth = 7;

  virtual Size GetSize();
  // Starts at the control itself and climbs.
  void Notify(QORNotification* notification) { SendNotification(this, notification); }

private:
  struct Placed {
    QORDialog* child;
    Cell cell;
    Size size;
    int x = 0, y = 0;
  };
  std::vector<Placed> Arrange();
  int NextFreePlace(int Cell::*line, int tab, int Cell::*place) const;

  QORWeak<QORDialog> parent_;
  std::vector<QORWeak<QORDialog>> children_;
  int style_;
  int visibility_ = QORDlgShow;
  int sensitivity_ = QORDlgEnable;
  std::optional<QORUnicodeString> title_;
  QORUnicodeString help_;
  QORUnicodeString shortHelp_;
  QORString icon_;
  std::optional<Cell> cell_;
};

class QORDlgFrame : public QORDialog {
public:
  using QORDialog::QORDialog;
};

class QORDlgTabContainer : public QORDialog {
public:
  using QORDialog::QORDialog;
};

class QORDlgTabPage : public QORDialog {
public:
  QORDlgTabPage(QORDlgTabContainer* container, const char* name, int style = 0) : QORDialog(container, name, style) {
    SetGridConstraints(0, 0, 1, 1, 0);
  }
};

// Lets the control fill one cell of its parent's grid.
template <class Control>
Control* QORDlgAt(int row, int column, Control* control) {
  constexpr int AllSides = 30;
  control->SetGridConstraints(row, column, 1, 1, AllSides);
  return control;
}
