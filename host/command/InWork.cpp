#include "command/InWork.h"

#include "command/Editor.h"
#include "geometry/Product.h"
#include "geometry/ProductStore.h"

namespace host {

Feature* PartInWork() {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor ? Feature::Of(editor->GetUIActiveObject().Find<QORIPrtPart>()) : nullptr;
}

QORPathElement PathOfProductInWork(const QORFrmEditor& editor) {
  QORPathElement path = editor.GetUIActiveObject();
  while (path.GetSize() > 1 && !Is<QORIPrtPart>(path.GetLeaf()) && !Is<QORIProduct>(path.GetLeaf())) path.RemoveLeaf();
  return path;
}

QORPathElement_var PathThroughWork(QORBaseUnknown* object) {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const QORPathElement inWork = editor ? editor->GetUIActiveObject() : QORPathElement();
  const QORPathElement_var path = QORPathOf(object, &inWork);
  return path ? path : QORPathOf(object);
}

Feature* ProductShown() {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor ? RootProductOf(editor->GetDocument()) : nullptr;
}

}  // namespace host
