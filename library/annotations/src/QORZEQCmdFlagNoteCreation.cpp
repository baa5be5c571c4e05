#include "QORZEQCmdFlagNoteCreation.h"

#include "QORZEQTextDrawer.h"
#include "QORZEQURLInsertDlg.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "services/LeaderServices.h"

QORZEQCmdFlagNoteCreation::QORZEQCmdFlagNoteCreation(QORZEQCmdModeUtilisation mode, QORCommandMode commandMode,
                                                     unsigned char flag)
    : QORZEQPanelCmd("QORZEQCmdFlagNoteCreation", QORZEQTextDrawer::Style, mode, commandMode, flag) {}

QORZEQCmdFlagNoteCreation::QORZEQCmdFlagNoteCreation(const QORString* option)
    : QORZEQCmdFlagNoteCreation(QORZEQModeCreation, QORCommandModeExclusive, 1) {
  withLeader_ = !(option && *option == "WithoutLeader");
}

QORZEQCmdFlagNoteCreation::QORZEQCmdFlagNoteCreation(QORITTRS* support, QORBaseUnknown* attachment,
                                                     unsigned char onPattern, QORCommandMode commandMode)
    : QORZEQCmdFlagNoteCreation(QORZEQModeAdvisor, commandMode, 0) {
  Support = support;
  AttachmentElement = attachment;
  OnPattern = onPattern;
}

QORZEQCmdFlagNoteCreation::QORZEQCmdFlagNoteCreation(QORIZEQFlagNote* note)
    : QORZEQCmdFlagNoteCreation(QORZEQModeEdition, QORCommandModeExclusive, 0) {
  Annotation = note;
}

QORIZEQ* QORZEQCmdFlagNoteCreation::CreateZEQ(QORIZEQFactory* factory) {
  QORIZEQ_var note = Ask(factory, &QORIZEQFactory::CreateFlagNote);
  if (const QORIProperty_var properties = note; properties && !withLeader_)
    properties->SetProperty(QORWithoutLeader, short{1});
  return note.Detach();
}

QORIDftAnnotation* QORZEQCmdFlagNoteCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                                             QORMathPoint2D& placement) {
  QORUnicodeString number = "1";
  if (const QORIZEQSetServices_var set = Set) set->ProposeFlagNoteText(Annotation, &number);
  const bool drawsLeader = withLeader_ && !AttachmentElement;
  return QORZEQTextDrawer::Draw(factory, LeaderService, number, withLeader_ ? placement : anchor,
                                drawsLeader ? &anchor : nullptr)
      .Detach();
}

HRESULT QORZEQCmdFlagNoteCreation::CreatePanel() {
  const QORIURLLinkable_var note = Annotation;
  if (!note) return E_FAIL;
  ShowHandles();
  dialog_ = QORZEQCheckProject("ZEQVJX11", 11) ? new QORZEQURLInsertDlg(note) : new QORURLInsertDialog(note);
  return ShowPanel(dialog_);
}

int QORZEQCmdFlagNoteCreation::Cancel(QORCommand* from, QORNotification* notification) {
  if (dialog_ && IsConfirmed(notification)) WriteAliasAndHiddenText();
  return QORZEQPanelCmd::Cancel(from, notification);
}

void QORZEQCmdFlagNoteCreation::WriteAliasAndHiddenText() {
  if (const QORIKLDURLLink_var links = Annotation; links && dialog_->IsAliasModified())
    links->SetAlias(dialog_->GetAlias());
  const auto* withHiddenText = dynamic_cast<QORZEQURLInsertDlg*>(dialog_.Get());
  const QORIZEQFlagNote_var note = Annotation;
  if (QORUnicodeString text; note && withHiddenText && SUCCEEDED(withHiddenText->GetHiddenText(&text)))
    note->SetHiddenText(text.Wide().c_str());
}

QOR_COMMAND(QORZEQCmdFlagNoteCreation, QORZEQCmdCreationBaseForPropagationSel)
