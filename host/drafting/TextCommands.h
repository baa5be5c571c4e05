#pragma once

// The host's commands on a text. Those that can run while its editor is open write nothing before their OK, so that
// cancelling them never takes back what was typed meanwhile.

#include "dialog/ListControls.h"
#include "dialog/Panel.h"
#include "drafting/Text.h"

// Published by the attribute-link command when it ends.
class AttrLinkPanelCloseNotif : public QORNotification {
public:
  static constexpr const char* Event = "AttrLinkPanelCloseNotif";
};

// The user picks an object and one of its parameters; the text shows its value from then on.
class QORDrwTextAttrLinkCmd : public QORStateCommand {
public:
  explicit QORDrwTextAttrLinkCmd(QORIDrwText* text);
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  void ListParameters();
  void InsertLink();

  const QORIDrwSubString_var text_;
  host::Panel<QORDlgDialog> panel_{*this, Action(&QORDrwTextAttrLinkCmd::InsertLink)};
  QORDlgMultiList* list_ = nullptr;
  QORPathElementAgent* owner_ = nullptr;
  QORListValQORBaseUnknown_var parameters_;
  QORBaseUnknown_var instance_;  // through which the owner of the parameters was picked
};

// Size and font of a drawing's text.
class QORDrwTextPropertiesCmd : public QORStateCommand {
public:
  explicit QORDrwTextPropertiesCmd(QORIDrwTextProperties* properties);
  HRESULT BuildGraph() override;

private:
  void Write();

  const QORIDrwTextProperties_var properties_;
  host::Panel<QORDlgDialog> panel_{*this, Action(&QORDrwTextPropertiesCmd::Write)};
  QORDlgSpinner* size_ = nullptr;
  QORDlgEditor* font_ = nullptr;
};

// Lists what an annotation is linked to, in "Links".
class QORDrwTextQryLinkDlg : public QORDlgDialog {
public:
  explicit QORDrwTextQryLinkDlg(QORDialog* parent);
  // The attributes in its text, then the targets of its own links and of its leaders'.
  void ListLinksOf(QORBaseUnknown* annotation);

protected:
  // The object of the chosen line; null when none is chosen.
  virtual void ShowObject(IUnknown* object) = 0;

private:
  void AddLine(const char* key, QORBaseUnknown* object);
  void OnChosen(QORCommand*, QORNotification*, void*);

  QORDlgMultiList* list_;
  std::vector<QORBaseUnknown_var> objects_;
};

// Shows the links of the selected annotation, or of the one that is picked next. It ends with its panel.
class QORDrwTextQryLinkCmd : public QORStateCommand {
public:
  QORDrwTextQryLinkCmd();
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  // Fills `Panel`; called once.
  virtual HRESULT CreatePanel() = 0;

  host::Panel<QORDrwTextQryLinkDlg> Panel{*this};
};
