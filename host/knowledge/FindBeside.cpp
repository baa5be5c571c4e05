#include "knowledge/FindBeside.h"

#include "command/Editor.h"
#include "geometry/ProductStore.h"

namespace host {
namespace {

// A product shows the sets of its parts beside its own.
bool AreShownTogether(const Feature* set, const Feature* other) {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const QORDocument* shown = editor ? editor->GetDocument() : nullptr;
  return shown && set && other && Shows(*shown, set->Document()) && Shows(*shown, other->Document());
}

}  // namespace

bool CanContradict(const Feature& a, const Feature& b, Scope scope) {
  const Feature *set = a.Father(), *other = b.Father();
  return &a != &b && a.HasBlock(zeq::DefaultAnnotationBlock) == b.HasBlock(zeq::DefaultAnnotationBlock) &&
         (set == other || (scope == Scope::Part && AreShownTogether(set, other)));
}

}  // namespace host
