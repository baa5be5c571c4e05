#pragma once

#include "QORZEQPanelCmd.h"
#include "annotation/Note.h"
#include "drafting/HyperlinkDialog.h"

// Creates a flag note with the next free number, or edits the hyperlinks and the hidden text of one.
class QORZEQCmdFlagNoteCreation : public QORZEQPanelCmd<QORZEQCmdCreationBaseForPropagationSel> {
public:
  // From a header, whose option may be "WithoutLeader".
  explicit QORZEQCmdFlagNoteCreation(const QORString* option);
  // From the advisor: on a TTRS, or beside the annotation when there is one.
  QORZEQCmdFlagNoteCreation(QORITTRS* support, QORBaseUnknown* attachment, unsigned char onPattern,
                            QORCommandMode commandMode);
  // The edition.
  explicit QORZEQCmdFlagNoteCreation(QORIZEQFlagNote* note);

  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT OverloadToolbar() override { return DrawAsFlag(); }
  HRESULT CreatePanel() override;

private:
  QORZEQCmdFlagNoteCreation(QORZEQCmdModeUtilisation mode, QORCommandMode commandMode, unsigned char flag);
  void WriteAliasAndHiddenText();

  bool withLeader_ = true;
  QORWeak<QORURLInsertDialog> dialog_;
};
