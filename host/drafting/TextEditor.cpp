#include "drafting/TextEditor.h"

#include "component/Catalogues.h"
#include "component/Registration.h"
#include "dialog/MenuControls.h"
#include "drafting/TextCommands.h"
#include "model/Feature.h"
#include "visual/Viewer.h"

QORDrwTextEditDlg::QORDrwTextEditDlg(QORDialog* parent, QORIDrwText_var text, int style)
    : QORDlgDialog(parent, "TextEditor", style), text_(std::move(text)) {}

void QORDrwTextEditDlg::Build() {
  editor_ = new QORDlgEditor(this, "Text", QORDlgEdtMultiline);
  Attach4Sides(editor_);
  ShowText();
  editor_->SetFocus();
  AddAnalyseNotificationCB(editor_, editor_->GetEdtModifyNotification(), &QORDrwTextEditDlg::OnTyped);
  for (QORNotification* closing : GetClosingNotifications())
    AddAnalyseNotificationCB(this, closing, &QORDrwTextEditDlg::OnClosed);

  // Attribute links come into the text, and change in it, without being typed.
  const host::Feature* annotation = host::Feature::Of(text_);
  if (const QORIModelEvents_var events = annotation ? annotation->Father() : nullptr) {
    QORNotificationDispatcher* dispatcher = events->GetNotificationDispatcher();
    AddCallback(dispatcher, dispatcher->GetConnexion(), [this](auto...) { ShowText(); });
  }
}

void QORDrwTextEditDlg::ShowText() {
  if (QORUnicodeString shown; text_ && SUCCEEDED(text_->GetString(&shown))) editor_->SetText(shown);
}

// Brought up to date at once, a text to the left of its geometry doesn't grow over that while the user types.
void QORDrwTextEditDlg::OnTyped(QORCommand*, QORNotification*, void*) {
  if (text_) text_->SetString(editor_->GetText());
  host::Feature::UpdateChanged();
}

void QORDrwTextEditDlg::OnClosed(QORCommand*, QORNotification* notification, void*) {
  if (std::exchange(closed_, true)) return;
  TextEditorCloseNotif closed(notification != GetDiaOKNotification());
  QORPublish(*this, closed);
}

QORDrwTextEditCtxMenu::QORDrwTextEditCtxMenu(QORCommand* father, const char* name, QORIDrwText* text)
    : QORCommand(NotStarted(), father, name), text_(text) {
  AddItem("AttributeLink", &QORDrwTextEditCtxMenu::OnAttributeLink);
  AddItem("Properties", &QORDrwTextEditCtxMenu::OnProperties);
}

QORDrwTextEditCtxMenu::~QORDrwTextEditCtxMenu() {
  for (QORDialog* item : items_) QORCommandDeletion(item);
}

void QORDrwTextEditCtxMenu::AddItem(const char* key,
                                    void (QORDrwTextEditCtxMenu::*chosen)(QORCommand*, QORNotification*, void*)) {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  if (!viewer) return;
  auto* item = new QORDlgPushItem(viewer->GetContextualMenu(), key);
  item->SetTitle(QORMsgCatalog::BuildMessage("QORDrwTextEditCtxMenu", key));
  AddAnalyseNotificationCB(item, item->GetPushIActivateNotification(), chosen);
  items_.emplace_back(item);
}

void QORDrwTextEditCtxMenu::OnAttributeLink(QORCommand*, QORNotification*, void*) {
  attrLinkCmd_ = new QORDrwTextAttrLinkCmd(text_);
  AttrLinkPanelCreationNotif opened;
  QORPublish(*this, opened);
}

void QORDrwTextEditCtxMenu::OnProperties(QORCommand*, QORNotification*, void*) {
  PropertiesSelectNotif chosen;
  QORPublish(*this, chosen);
  new QORDrwTextPropertiesCmd(QORIDrwTextProperties_var(text_));
}

QOR_CLASS(TextEditorCloseNotif, QORNotification)
QOR_CLASS(AttrLinkPanelCreationNotif, QORNotification)
QOR_CLASS(PropertiesSelectNotif, QORNotification)
QOR_CLASS(QORDrwTextEditDlg, QORDlgDialog)
QOR_CLASS(QORDrwTextEditCtxMenu, QORCommand)
