/*
 * Edits the addresses of an object and shows its alias. The constructor lays out the rows and
 * fills them from the object; Add and Remove then change just the list on screen, which holds the
 * addresses until OK writes them back.
 */
#include "drafting/HyperlinkDialog.h"

#include <algorithm>
#include <ranges>

#include "command/Application.h"
#include "component/Registration.h"
#include "component/Text.h"

QORURLInsertDialog::QORURLInsertDialog(QORIURLLinkable* object)
    : QORDlgDialog(QORMainWindow(), "Hyperlinks", QORDlgWndOK | QORDlgWndCancel), links_(object) {
  // The four rows take tabs 0 to 3, which is why FirstFreeTab is 4; another row here has to raise
  // that.
  for (int tab = 0;
       QORDialog * row : std::initializer_list<QORDialog*>{AliasEditor, AddressList, AddressEditor, AddressButtons})
    SetHorizontalAttachment(tab++, 1, {row});
  auto* add = new QORDlgPushButton(AddressButtons, "AddAddress");
  auto* remove = new QORDlgPushButton(AddressButtons, "RemoveAddress");
  AddressButtons->SetHorizontalAttachment(0, 1, {add, remove});

  AddAnalyseNotificationCB(add, add->GetPushBActivateNotification(), [this](auto...) { AddTypedAddress(); });
  AddAnalyseNotificationCB(remove, remove->GetPushBActivateNotification(),
                           [this](auto...) { RemoveChosenAddresses(); });
  AddAnalyseNotificationCB(this, GetDiaOKNotification(), &QORURLInsertDialog::OnOK);

  // The buttons already work at this point, so without links the dialog starts empty but can still
  // be used.
  if (!links_) return;
  links_->GetAlias(&shownAlias_);
  AliasEditor->SetText(shownAlias_);
  std::vector<QORUnicodeString> addresses;
  links_->GetAddresses(&addresses);
  for (const QORUnicodeString& address : addresses) AddressList->SetLine(address);
}

void QORURLInsertDialog::AddTypedAddress() {
  const QORUnicodeString address(host::Trimmed(AddressEditor->GetText().Utf8()));
  // A blank or an address already listed is dropped silently, and the field is cleared all the
  // same.
  if (!address.IsEmpty() && !std::ranges::count(Addresses(), address)) AddressList->SetLine(address);
  AddressEditor->Clear();
}

void QORURLInsertDialog::RemoveChosenAddresses() {
  const std::vector<int> rows = AddressList->GetSelectedRows();
  // Goes from the last row up, which relies on ascending rows: with 1 and 3 chosen, clearing 1
  // first would move the other to 2.
  for (const int row : rows | std::views::reverse) AddressList->ClearLine(row);
}

std::vector<QORUnicodeString> QORURLInsertDialog::Addresses() const {
  std::vector<QORUnicodeString> addresses;
  for (int row = 0; row < AddressList->GetLineCount(); ++row) addresses.push_back(AddressList->GetLine(row));
  return addresses;
}

// An address that was typed counts, whether or not Add was pressed.
void QORURLInsertDialog::OnOK(QORCommand*, QORNotification* notification, void*) {
  AddTypedAddress();
  if (links_) links_->SetAddresses(Addresses());
  // Sent after the write, so the father finds the new addresses in the object.
  SendNotification(GetFather(), notification);
}

QOR_CLASS(QORURLInsertDialog, QORDlgDialog)
