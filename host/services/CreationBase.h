#pragma once

#include "annotation/Annotation.h"
#include "dialog/Panel.h"

// The services are only named here: a command includes those that it calls.
QOR_HANDLE(QORIXOVSet)
QOR_HANDLE(QORIXOVSetAccess)
QOR_HANDLE(QORIZEQContextServices)
QOR_HANDLE(QORIZEQLeaderServices)
QOR_HANDLE(QORIZEQLinkServices)
QOR_HANDLE(QORIZEQPlacement)
QOR_HANDLE(QORIZEQTTRSServices)

// Base of the commands that work on annotations: services, filters, the dialog, and an end that keeps the finished work
// or takes all of it back. Those that make or edit one annotation derive from `QORZEQCmdCreationSequence`.
class QORZEQCmdCreationBase : public QORStateCommand {
public:
  explicit QORZEQCmdCreationBase(QORCommandMode commandMode = QORCommandModeExclusive);

  // Decides about undo and update. It leaves annotation and dialog alone, so overrides may call it first or last.
  int Cancel(QORCommand* from, QORNotification* notification) override;
  // Turns the moved annotation like the reference and puts it below the reference, left edge under left edge.
  static HRESULT PositionAnnotToAnnot(QORIDrwAnnotationComponent* moved, QORIDrwAnnotationComponent* reference,
                                      double gap);
  // The way from the product shown into the object's document. That document is the one in work, but the pick may have
  // met it in another instance than the one in work.
  static QORMathTransformation IntoDocumentOf(QORBaseUnknown* object, const QORPathElement& picked);
  // Where the user has clicked on the picked elements, in the coordinates of the object's document.
  static std::vector<QORMathPoint> ClicksFor(QORBaseUnknown* object, const std::vector<QORPathElement_var>& picked);

protected:
  // Called after OK. When the answer is false, the dialog stays open.
  virtual bool ConfirmPanel() { return true; }
  // Called at the end for an annotation that is kept, before its update.
  virtual void CompleteAnnotation() {}
  virtual QORBaseUnknown_var GetFeatureToUpdate() { return Annotation; }
  virtual QORIXOVSet_var GetSetOfFeatureToUpdate();
  void UpdateManagement();

  // Finds or makes the `Set` of the product in work. It tells the user when there can be none.
  bool TakeSet();

  // Filters on the agent's candidate.
  int FilterUIActiveObject(QORPathElementAgent* agent);
  int FilterModifiable(QORPathElementAgent* agent);
  int FilterDefAnnotAuto(QORPathElementAgent* agent);
  int FilterSameZEQSet(QORPathElementAgent* agent);

  QORDialogState* MainState = nullptr;
  QOROwned<QORPathElementAgent> SelectionAgent;
  QOROwned<QORPathElementAgent> SecondAgent;
  host::Panel<QORDlgDialog> Panel{*this, Action([this] { return ConfirmPanel(); })};

  QORIZEQ_var Annotation;
  QORITTRS_var Support;
  QORIXOVSet_var Set;
  int SetCreated = 0;

  // Any of these services may be missing.
  const QORIZEQTTRSServices_var TTRSServices;
  const QORIZEQPlacement_var AnnotationServices;
  const QORIZEQContextServices_var EditorServices;
  const QORIZEQLeaderServices_var LeaderService;
  const QORIZEQLinkServices_var LinkService;
  const QORIXOVSetAccess_var SetService;
};
