/*
 * Creates or edits a text around its editor dialog. For a creation the overrides supply the
 * annotation, its drawing and then the panel; an edition takes an existing annotation and opens
 * the panel from the constructor. When the editor closes, OnEditorClosed ends a running
 * attribute-link command and tells Panel whether the text was confirmed. Cancel reads that state
 * at the end, undoing a blank text and journaling a finished new one.
 */
#include "QORZEQCmdTextCreation.h"

#include "QORZEQAnnotManipAgentToolbox.h"
#include "QORZEQTextDrawer.h"
#include "annotation/Note.h"
#include "annotation/Set.h"
#include "command/Application.h"
#include "component/Catalogues.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "dialog/MenuControls.h"
#include "drafting/TextCommands.h"

namespace {

constexpr unsigned long long EndAgentBehavior = 0x10;

}  // namespace

QORZEQCmdTextCreation::QORZEQCmdTextCreation(QORZEQCmdModeUtilisation mode, QORCommandMode commandMode,
                                             unsigned char flag)
    : QORZEQCmdCreationBaseForPropagationSel(mode, commandMode, flag) {
  SetResourceIdentifier("QORZEQCmdTextCreation");
}

QORZEQCmdTextCreation::QORZEQCmdTextCreation(const QORString* option)
    : QORZEQCmdTextCreation(QORZEQModeCreation, QORCommandModeExclusive, 1) {
  // "ParallelOnScreen" also rules out the leader, and "WithoutLeader" does just that. Null or
  // another option keeps it.
  parallelOnScreen_ = option && *option == "ParallelOnScreen";
  withLeader_ = !parallelOnScreen_ && !(option && *option == "WithoutLeader");
}

QORZEQCmdTextCreation::QORZEQCmdTextCreation(QORBaseUnknown* support, QORBaseUnknown* attachment,
                                             QORCommandMode commandMode)
    : QORZEQCmdTextCreation(QORZEQModeAdvisor, commandMode, 0) {
  Support = support;
  AttachmentElement = attachment;
}

QORZEQCmdTextCreation::QORZEQCmdTextCreation(QORIZEQText* text) : QORZEQCmdTextCreation(QORIZEQ_var(text)) {}

QORZEQCmdTextCreation::QORZEQCmdTextCreation(const QORIZEQ_var& edited)
    : QORZEQCmdTextCreation(QORZEQModeEdition, QORCommandModeExclusive, 0) {
  // Set before CreatePanel, which takes its text from it. As this is a constructor, the call below
  // runs this class's CreatePanel even when a derived class overrides it.
  Annotation = edited;
  // Without its editor nothing but Escape would end it.
  if (FAILED(CreatePanel())) RequestDelayedDestruction();
}

QORZEQCmdTextCreation::~QORZEQCmdTextCreation() {
  // Ends a link command that is still open. DeletePanel then releases the agent, which is held by
  // a plain pointer and wouldn't go by itself.
  Follow(nullptr);
  DeletePanel();
}

HRESULT QORZEQCmdTextCreation::BuildGraph() {
  const HRESULT result = QORZEQCmdCreationBaseForPropagationSel::BuildGraph();
  // The transitions added here hang on MainState, so the base class builds its graph first.
  AddMenuAgents();
  return result;
}

// The creation

HRESULT QORZEQCmdTextCreation::GetStyleType(QORListValQORUnicodeString& names) {
  names.Append(QORZEQTextDrawer::Style);
  return S_OK;
}

QORIZEQ* QORZEQCmdTextCreation::CreateZEQ(QORIZEQFactory* factory) {
  QORIZEQ_var text = Ask(factory, &QORIZEQFactory::CreateText);
  if (const QORIProperty_var properties = text) {
    // A text parallel to the screen gets both properties, since its option has switched the leader
    // off as well.
    if (parallelOnScreen_) properties->SetProperty(QORIZEQText::ParallelToScreen, short{1});
    if (!withLeader_) properties->SetProperty(QORWithoutLeader, short{1});
  }
  return text.Detach();
}

QORIDftAnnotation* QORZEQCmdTextCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                                         QORMathPoint2D& placement) {
  // A free text with a leader stands at the placement, and its leader uses the anchor. Beside an
  // attachment it stands there too, but without a leader line. Without a leader it stands on the
  // anchor itself.
  const bool drawsLeader = withLeader_ && !AttachmentElement;
  return QORZEQTextDrawer::Draw(factory, LeaderService, {}, withLeader_ ? placement : anchor,
                                drawsLeader ? &anchor : nullptr)
      .Detach();
}

// The editor

HRESULT QORZEQCmdTextCreation::CreatePanel() {
  const QORIDrwText_var text = Annotation;
  QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout();
  // Checked before DeletePanel, so a call that fails here leaves an open editor alone.
  if (!text || !layout) return E_FAIL;
  // A repeated call replaces the panel: the earlier agent and editor have to go before the members
  // are set anew.
  DeletePanel();
  manipAgent_ = QORZEQAnnotManipAgentToolbox::CreateManipAgent(Annotation);

  editor_ = new QORDrwTextEditDlg(layout->GetCurrentWindow(), text);
  editor_->Build();
  editor_->SetVisibility(QORDlgShow);
  AddCallback(editor_, TextEditorCloseNotif::Event, &QORZEQCmdTextCreation::OnEditorClosed);
  if (QORDlgEditor* field = editor_->GetEditor()) AddAttributeLinkItem(*field);
  return S_OK;
}

void QORZEQCmdTextCreation::DeletePanel() {
  // The member is cleared before the release, so a second call releases nothing. This comes before
  // the editor is tested, because an agent may exist without one.
  QORZEQAnnotManipAgentToolbox::ReleaseManipAgent(std::exchange(manipAgent_, nullptr));
  if (!editor_) return;
  // The callbacks come off before the editor is hidden, so that hiding can't lead back into
  // OnEditorClosed.
  RemoveAllCallbacks(editor_);
  editor_->SetVisibility(QORDlgHide);
  editor_ = nullptr;
}

void QORZEQCmdTextCreation::AddAttributeLinkItem(QORDlgEditor& field) {
  auto* item = new QORDlgPushItem(new QORDlgContextualMenu(&field, "CxtMenu"), "AttrLinkCmd");
  item->SetTitle(QORMsgCatalog::BuildMessage("QORDrwTextEditCtxMenu", "AttributeLink"));
  // Going through Follow ends an earlier link command before the new one is tracked.
  AddAnalyseNotificationCB(item, item->GetPushIActivateNotification(),
                           [this](auto...) { Follow(new QORDrwTextAttrLinkCmd(QORIDrwText_var(Annotation))); });
}

// An attribute-link command suspends this one, so one that was left behind would keep it from ending.
void QORZEQCmdTextCreation::Follow(QORCommand* attrLinkCmd) {
  QORCommandDeletion(std::exchange(attrLinkCmd_, attrLinkCmd));
  AddCallback(attrLinkCmd, AttrLinkPanelCloseNotif::Event, [this](const char*, QORBaseUnknown* closed, auto...) {
    // Only the command that is still tracked clears the pointer; a late notice from a replaced one
    // must not drop its successor.
    if (closed->IsEqual(attrLinkCmd_)) attrLinkCmd_ = nullptr;
  });
}

void QORZEQCmdTextCreation::OnEditorClosed(const char*, QORBaseUnknown*, QORNotification* notification, void*, int) {
  const auto* closed = dynamic_cast<TextEditorCloseNotif*>(notification);
  if (!QORAssertPointer(closed, "")) return;
  Follow(nullptr);
  // OK gives true, which Cancel later finds through Panel.IsConfirmed.
  Panel.Close(!closed->IsClosedWithoutOK());
}

// The menu of the text in the viewer

void QORZEQCmdTextCreation::AddMenuAgents() {
  elementAgent_ = new QORPathElementAgent("ElementCtx", nullptr, QORAgentTakesRightClicks);
  elementAgent_->SetFilter(Filter([this](QORDialogAgent*) {
    // Takes right clicks on this command's own text only, and none while there is no annotation.
    return Annotation && QORIDrwText_var(elementAgent_->GetElementValue()) == QORIDrwText_var(Annotation);
  }));
  On(elementAgent_, MainState, MainState, &QORZEQCmdTextCreation::OpenMenu);

  endAgent_ = new QORDialogAgent("EndCtx", EndAgentBehavior, QORCommandModeBeside);
  endAgent_->AcceptOnNotify(this, "QOREndContext");
  On(endAgent_, MainState, MainState, &QORZEQCmdTextCreation::CloseMenu);
}

void QORZEQCmdTextCreation::OpenMenu() {
  menu_ = new QORDrwTextEditCtxMenu(this, "DrwTextEditCtxMenu", QORIDrwText_var(Annotation));
  AddCallback(menu_, PropertiesSelectNotif::Event, [this](auto...) { CloseMenu(); });
  AddCallback(menu_, AttrLinkPanelCreationNotif::Event, [this](auto...) {
    // Fetched while the menu still stands, since CloseMenu lets go of it.
    Follow(menu_->GetAttrLinkCmd());
    CloseMenu();
  });
}

void QORZEQCmdTextCreation::CloseMenu() {
  if (menu_) RemoveAllCallbacks(menu_);
  menu_ = nullptr;
}

// The end

int QORZEQCmdTextCreation::Cancel(QORCommand* from, QORNotification* notification) {
  if (const QORIDrwSubString_var selected = Annotation) selected->ClearSelection();
  // A blank text would leave an annotation with nothing to see, so the command is undone. An
  // edition empties the selection first, as the text may still be in it.
  if (Annotation && IsBlank()) {
    if (Mode == QORZEQModeEdition && GetEditor()) GetEditor()->GetCSO()->Empty();
    ExecuteUndoAtEnd();
  }
  const int result = QORZEQCmdCreationBaseForPropagationSel::Cancel(from, notification);
  const bool completed = QORStateCancelNotification::TypeOf(notification) == QORStateCancelNotification::Completed;
  // Four conditions must hold: a completed end, a confirmed panel, a creation, and a text that
  // isn't blank. An edition is therefore not journaled here.
  if (completed && Panel.IsConfirmed() && Mode != QORZEQModeEdition && !IsBlank())
    journaling_.JournalText(Annotation, SetCreated);
  return result;
}

bool QORZEQCmdTextCreation::IsBlank() const {
  QORUnicodeString text;
  if (const QORIDrwText_var drawing = Annotation) drawing->GetString(&text);
  // The first token decides, so a text of separators alone is blank. So is an annotation without a
  // drawing, as the string then stays empty.
  return QORToken(text).GetToken().IsEmpty();
}

QOR_COMMAND(QORZEQCmdTextCreation, QORZEQCmdCreationBaseForPropagationSel)
