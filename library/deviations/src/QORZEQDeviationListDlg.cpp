/*
 * Holds what its command has picked, and shows it in read-only fields. Each setter stores an
 * object and writes its alias, and the matching clear method undoes both, so field and member
 * change together. Derived dialogs call AddProperties while they build their page; the fields it
 * makes must exist before any of these methods writes to them.
 */
#include "QORZEQDeviationListDlg.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDeviationSaveAsDefaultCB.h"
#include "annotation/Set.h"
#include "component/Registration.h"

QORZEQDeviationListDlg::QORZEQDeviationListDlg(QORIZEQ* annotation, const char* name, Mode mode)
    : QORZEQDeviationRootDlg(name, mode), Annotation(annotation) {
  // An edition starts from a complete annotation, while a creation has no picks yet.
  SetOKSensitivity(QORDlgEnabledIf(IsEdition()));
}

QORDlgFrame* QORZEQDeviationListDlg::AddProperties(QORDialog* page) {
  auto* frame = QORZEQAddRow(page, new QORDlgFrame(page, "FramePty"));
  name_ = QORZEQAddField(frame, "ZEQName", IsEdition() ? QORDlgEdtReadOnly : 0);
  element_ = QORZEQAddField(frame, "Elem", QORDlgEdtReadOnly);
  positioningSystem_ = QORZEQAddField(frame, "PosSys", QORDlgEdtReadOnly);
  return frame;
}

void QORZEQDeviationListDlg::AddSetAsDefault(QORDialog* parent) {
  setAsDefault_ = QORZEQAddRow(parent, new QORZEQDeviationSaveAsDefaultCB(parent, "CBSetAsDefault"));
}

void QORZEQDeviationListDlg::CheckSetAsDefault() {
  // The check button exists only in dialogs that called AddSetAsDefault.
  if (setAsDefault_) setAsDefault_->SetState(QORDlgCheck);
}

void QORZEQDeviationListDlg::InitFromAnnotation() {
  name_->SetText(QORZEQAliasOf(Annotation));
  // In creation the product and the positioning system come from the picks, through their setters.
  if (!IsEdition()) return;
  element_->SetText(QORZEQAliasOrDeleted(Ask(Ask(Annotation, &QORIZEQ::GetSet), &QORIXOVSet::GetProduct)));
  positioningSystem_->SetText(QORZEQAliasOrDeleted(Ask(Annotation, &QORIZEQPositioningSystem::GetPositioningSystem)));
}

HRESULT QORZEQDeviationListDlg::SetElement(QORBaseUnknown* product) {
  if (!product) return E_FAIL;
  Element = product;
  element_->SetText(QORZEQAliasOf(product));
  // The object may lack the product interface, in which case Element is null and the call fails.
  return OkIf(Element);
}

void QORZEQDeviationListDlg::ClearElement() {
  Element = nullptr;
  element_->Clear();
}

HRESULT QORZEQDeviationListDlg::SetPositioningSystem(QORBaseUnknown* frame) {
  if (!frame) return E_FAIL;
  PositioningSystem = frame;
  positioningSystem_->SetText(QORZEQAliasOf(frame));
  return OkIf(PositioningSystem);
}

void QORZEQDeviationListDlg::ClearPositioningSystem() {
  PositioningSystem = nullptr;
  positioningSystem_->Clear();
}

HRESULT QORZEQDeviationListDlg::SetPointList(const QORListValQORISpecObject_var& connectors, bool redo) {
  // A failure leaves the points before it in the dialog and skips the update of the text.
  for (const QORIConnector_var connector : connectors)
    if (FAILED(AddPoint(connector, redo))) return E_FAIL;
  UpdateElementText(nullptr);
  return OkIf(connectors.Size() > 0);
}

HRESULT QORZEQDeviationListDlg::UpdateElementText(QORBaseUnknown* object) {
  if (!ElementText) return E_FAIL;
  QORUnicodeString count;
  count.BuildFromNum(Points.Size());
  // In creation 1 gives "1 Point", while 0 and 2 give "0 Points" and "2 Points".
  ElementText->SetText(IsEdition() ? QORZEQAliasOrDeleted(object)
                                   : count + (Points.Size() == 1 ? " Point" : " Points"));
  return S_OK;
}

void QORZEQDeviationListDlg::RefreshDisplay() { QORZEQRefresh(Annotation); }

QOR_CLASS(QORZEQDeviationListDlg, QORZEQDeviationRootDlg)
