#include "services/WhereSeen.h"

#include "command/Editor.h"
#include "component/Session.h"
#include "geometry/ProductStore.h"

using namespace host;

namespace {

struct Sighting {
  QORWeak<QORCommand> command;
  QORWeak<Feature> instance;
};

bool Shows(const Feature* instance, QORBaseUnknown* object) {
  return instance && QORDocument::Of(instance->Get(product::Reference)) == QORDocument::Of(object);
}

}  // namespace

void QORNoteWhereSeen(QORCommand& command, const QORPathElement& path) {
  InSession<Sighting>() = {&command, InstanceIn(path)};
}

QORMathTransformation QORPlacementWhereSeen(QORBaseUnknown* object) {
  const auto& [command, instance] = InSession<Sighting>();
  if (command && !command->IsGone() && Shows(instance, object)) return PlacementOf(instance.Get());
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor) return {};
  const QORPathElement* last = editor->GetCSO()->PathAt(editor->GetCSO()->GetSize() - 1);
  const bool isSelected = last && Feature::Of(last->GetLeaf()) == Feature::Of(object);
  return PlacementOf(isSelected ? *last : editor->GetUIActiveObject());
}
