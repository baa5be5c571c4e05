#pragma once

// The editor of a text, and the menu that the text has while it is open.

#include "dialog/Controls.h"
#include "dialog/Windows.h"
#include "drafting/Text.h"

// Published by the text editor, once.
class TextEditorCloseNotif : public QORNotification {
public:
  static constexpr const char* Event = "TextEditorCloseNotif";

  explicit TextEditorCloseNotif(bool withoutOK) : withoutOK_(withoutOK) {}
  int IsClosedWithoutOK() const { return withoutOK_; }

private:
  bool withoutOK_;
};

// Writes its field "Text" into the drawing as the user types. There is no copy: Cancel is the command's undo.
class QORDrwTextEditDlg : public QORDlgDialog {
public:
  QORDrwTextEditDlg(QORDialog* parent, QORIDrwText_var text, int style = 0);
  void Build() override;
  // Null before `Build`.
  QORDlgEditor* GetEditor() const { return editor_; }

protected:
  int ButtonBits() const override { return QORDlgWndOK | QORDlgWndCancel; }

private:
  void ShowText();
  void OnTyped(QORCommand*, QORNotification*, void*);
  void OnClosed(QORCommand*, QORNotification* notification, void*);

  const QORIDrwText_var text_;
  QORDlgEditor* editor_ = nullptr;
  bool closed_ = false;
};

// Published by the menu when it has started the attribute-link command, and when the properties were chosen.
class AttrLinkPanelCreationNotif : public QORNotification {
public:
  static constexpr const char* Event = "AttrLinkPanelCreationNotif";
};
class PropertiesSelectNotif : public QORNotification {
public:
  static constexpr const char* Event = "PropertiesSelectNotif";
};

// Fills the viewer's contextual menu for as long as it lives. The commands that it starts outlive it.
class QORDrwTextEditCtxMenu : public QORCommand {
public:
  QORDrwTextEditCtxMenu(QORCommand* father, const char* name, QORIDrwText* text);
  ~QORDrwTextEditCtxMenu() override;
  QORCommand* GetAttrLinkCmd() const { return attrLinkCmd_; }

private:
  void AddItem(const char* key, void (QORDrwTextEditCtxMenu::*chosen)(QORCommand*, QORNotification*, void*));
  void OnAttributeLink(QORCommand*, QORNotification*, void*);
  void OnProperties(QORCommand*, QORNotification*, void*);

  const QORIDrwText_var text_;
  QORWeak<QORCommand> attrLinkCmd_;
  std::vector<QORWeak<QORDialog>> items_;
};
