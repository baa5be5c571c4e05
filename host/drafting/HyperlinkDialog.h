#pragma once

#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "drafting/Hyperlinks.h"

// Alias and addresses of an object. On OK it writes the addresses, then tells its father; the alias is the caller's.
class QORURLInsertDialog : public QORDlgDialog {
public:
  explicit QORURLInsertDialog(QORIURLLinkable* object);

  void SetURLEditorAliasValue(const QORUnicodeString& alias) { AliasEditor->SetText(shownAlias_ = alias); }
  QORUnicodeString GetAlias() const { return AliasEditor->GetText(); }
  bool IsAliasModified() const { return GetAlias() != shownAlias_; }

protected:
  // Rows of the layout from here on are free for derived dialogs.
  static constexpr int FirstFreeTab = 4;

  QORDlgEditor* const AliasEditor = new QORDlgEditor(this, "Alias");
  QORDlgMultiList* const AddressList = new QORDlgMultiList(this, "Addresses");
  QORDlgEditor* const AddressEditor = new QORDlgEditor(this, "Address");
  QORDlgFrame* const AddressButtons = new QORDlgFrame(this, "AddressButtons");

private:
  void AddTypedAddress();
  void RemoveChosenAddresses();
  std::vector<QORUnicodeString> Addresses() const;
  void OnOK(QORCommand*, QORNotification* notification, void*);

  const QORIKLDURLLink_var links_;
  QORUnicodeString shownAlias_;
};
