#pragma once

// The dialogs of datums, targets, roughness and weld symbols. They write into the drawing as the user types.

#include "dialog/Controls.h"
#include "dialog/Windows.h"
#include "drafting/Text.h"

// Sent by these dialogs after a typed text was written.
class QORDrwTextInputNotification : public QORNotification {};

// A field for each numbered text of a symbol.
class QORDrwSymbolDialog : public QORDlgDialog {
public:
  // The symbol, or its annotation.
  void SetText(QORBaseUnknown* symbol);
  // The field of the first text.
  QORDlgEditor* GetEditor() const { return fields_.front(); }
  // Writes all fields.
  void Apply();

protected:
  QORDrwSymbolDialog(QORDialog* parent, const char* name, std::initializer_list<const char*> fields);
  void SetEdition(bool edition);
  // Fields and symbol get the texts that `SetText` found.
  void Revert();

private:
  QORBaseUnknown_var symbol_;
  std::vector<QORDlgEditor*> fields_;
  std::vector<QORUnicodeString> found_;
  QORDrwTextInputNotification typed_;
};

// The label of a datum feature.
class QORTextDialogWindow : public QORDrwSymbolDialog {
public:
  enum PanelType { Creation = 0, Modification = 1 };
  QORTextDialogWindow(QORDialog* parent, const char* name, PanelType type);
};

class QORDrwDatumTargetDlg : public QORDrwSymbolDialog {
public:
  enum PanelType { Creation = 4, Modification = 5 };
  QORDrwDatumTargetDlg(QORDialog* parent, const char* name, PanelType type);
};

class QORDftRoughDialog : public QORDrwSymbolDialog {
public:
  enum OpenMode { Creation = 0, Edition = 1 };
  QORDftRoughDialog(QORDialog* parent, const char* name);

  // The style that the toolbar shows.
  void SetCurrentStyle(const QORUnicodeString& style, const QORUnicodeString& font);
  void SetRoughness(QORIDftRough* roughness) { SetText(roughness); }
  void Open(OpenMode mode);

private:
  QORDlgLabel* const style_;
};

// The edition of a weld is never rolled back, so this dialog itself puts the texts back when it closes without OK.
class QORWeldingDlgWindow : public QORDrwSymbolDialog {
public:
  explicit QORWeldingDlgWindow(const char* name);
  using QORDrwSymbolDialog::Build;
  void Build(QORIDftWelding* welding, bool edition, int weldType);
};
