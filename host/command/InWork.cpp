#include "command/InWork.h"

#include "command/Editor.h"
#include "geometry/Product.h"
#include "geometry/ProductStore.h"

namespace host {

Feature* PartInWork() {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor ? Feature::Of(editor->GetUIActiveObject().Find<QORIPrtPart>()) : nullptr;
}

Feature* ProductShown() {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor ? RootProductOf(editor->GetDocument()) : nullptr;
}

}  // namespace host
