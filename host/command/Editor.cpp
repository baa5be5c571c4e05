/*
 * Keeps the state of one document's editor: its selections, the object whose workshop is shown,
 * the object in work and the way back out of a workshop. A change of the shown object first
 * deactivates the old one, then activates the new one, and publishes the event last, so that
 * listeners find both paths set. FollowModel repairs this state after the model has changed.
 */
#include "command/Editor.h"

#include "command/Application.h"
#include "command/Behaviours.h"
#include "command/Undo.h"
#include "component/Registration.h"
#include "model/Feature.h"

QORFrmEditor::QORFrmEditor(QORDocument& document)
    : document_(&document), uiActive_(GetRootObject()), active_(GetRootObject()) {}

QORFrmEditor* QORFrmEditor::GetCurrentEditor() {
  QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout();
  return layout && layout->GetCurrentWindow() ? layout->GetCurrentWindow()->GetEditor() : nullptr;
}

std::vector<QORFrmEditor*> QORFrmEditor::All() {
  std::vector<QORFrmEditor*> editors;
  if (QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout())
    for (QORFrmWindow* window : layout->GetWindowList()) editors.push_back(window->GetEditor());
  return editors;
}

QORBaseUnknown* QORFrmEditor::GetRootObject() const {
  return document_->Roots().empty() ? nullptr : document_->Roots().front();
}

QORDiaNoEngine* QORFrmEditor::GetNoEngine() { return &QORDiaNoEngine::Instance(); }

void QORFrmEditor::SetUIActiveObject(const QORPathElement& path) {
  // A path that yields no such object, or the one shown already, changes nothing and publishes
  // nothing.
  const auto cut = QORPathElement_var::Take(path.GetSubPath(QORIUIActivate::InterfaceId));
  if (!cut || *cut == uiActive_) return;
  if (const QORIUIActivate_var former = uiActive_.GetLeaf()) former->UIDeactivate();
  // Going on from one workshop to another keeps what was noted when the first was entered.
  if (workshop_.IsEmpty()) beforeWorkshop_ = active_;
  uiActive_ = *cut;
  // The new object reads its owner from the active-object path, which is still the old one.
  QORIUIActivate_var(cut->GetLeaf())->UIActivate(cut);
  active_ = *cut;
  QORPublish(*this, UIACTIVEOBJECT_CHANGECOMPLETED, nullptr);
}

QORPathElement_var QORFrmEditor::GetActiveBeforeWorkshop() const {
  return workshop_.IsEmpty() || beforeWorkshop_.GetSize() == 0 ? nullptr : QORNew<QORPathElement>(beforeWorkshop_);
}

void QORFrmEditor::FollowModel() {
  highlighted_.RemoveDeleted();
  selection_.RemoveDeleted();
  while (beforeWorkshop_.HoldsDeleted()) beforeWorkshop_.RemoveLeaf();
  if (!uiActive_.HoldsDeleted()) return;
  // The way back comes before the climb to the next living object above. The loop before has cut
  // this path to what still exists, and it counts only if something is left of it.
  if (const QORPathElement_var before = GetActiveBeforeWorkshop()) return SetUIActiveObject(*before);
  QORPathElement above = uiActive_;
  while (above.HoldsDeleted()) above.RemoveLeaf();
  SetUIActiveObject(above);
}

QORFrmEditor* QORAfrGetEditorFromDocument(QORDocument* document) {
  for (QORFrmEditor* editor : QORFrmEditor::All())
    if (editor->GetDocument() == document) return editor;
  return nullptr;
}

QOR_CLASS(QORFrmEditor, QORBaseUnknown)
