#pragma once

#include "QORZEQEditorUIServices.h"
#include "QORZEQJournalingServices.h"
#include "annotation/Note.h"
#include "drafting/TextEditor.h"
#include "services/CreationSequence.h"

// Creates a text on the picked geometry, or edits one. It runs for as long as the text editor is open.
class QORZEQCmdTextCreation : public QORZEQCmdCreationBaseForPropagationSel {
public:
  // From a header, whose option may be "WithoutLeader" or "ParallelOnScreen".
  explicit QORZEQCmdTextCreation(const QORString* option);
  // From the advisor: on a TTRS, or beside the annotation when there is one.
  QORZEQCmdTextCreation(QORBaseUnknown* support, QORBaseUnknown* attachment, QORCommandMode commandMode);
  // The edition; the editor opens at once.
  explicit QORZEQCmdTextCreation(QORIZEQText* text);
  ~QORZEQCmdTextCreation() override;

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  // The edition of any annotation that has a text.
  explicit QORZEQCmdTextCreation(const QORIZEQ_var& edited);

  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT CreatePanel() override;
  void DeletePanel();

private:
  QORZEQCmdTextCreation(QORZEQCmdModeUtilisation mode, QORCommandMode commandMode, unsigned char flag);

  void AddMenuAgents();
  void OpenMenu();
  void CloseMenu();
  void AddAttributeLinkItem(QORDlgEditor& field);
  void Follow(QORCommand* attrLinkCmd);
  void OnEditorClosed(const char*, QORBaseUnknown*, QORNotification* notification, void*, int);

  bool IsBlank() const;

  bool withLeader_ = true;
  bool parallelOnScreen_ = false;
  QORCommand* manipAgent_ = nullptr;
  QOROwned<QORDrwTextEditDlg> editor_;
  QOROwned<QORDrwTextEditCtxMenu> menu_;
  QORWeak<QORCommand> attrLinkCmd_;
  QOROwned<QORPathElementAgent> elementAgent_;
  QOROwned<QORDialogAgent> endAgent_;
  QORZEQJournalingServices journaling_;
  const QORZEQEditorUIServices::Reference services_;
};
