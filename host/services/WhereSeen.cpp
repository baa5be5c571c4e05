/*
 * Remembers in the session through which instance the running command met a part, and answers
 * placements and paths from that. One sighting is held at a time, and a new note replaces it.
 * Without a usable sighting, the placement falls back on the selection and then on the part in
 * work.
 */
#include "services/WhereSeen.h"

#include "command/Editor.h"
#include "command/InWork.h"
#include "component/Session.h"
#include "geometry/ProductStore.h"

using namespace host;

namespace {

struct Sighting {
  // Weak, so that the sighting keeps neither the command nor the instance alive.
  QORWeak<QORCommand> command;
  QORWeak<Feature> instance;
};

Feature* InstanceWhereSeen(QORBaseUnknown* object) {
  const auto& [command, instance] = InSession<Sighting>();
  // A sighting ends with its command, though nothing clears it: it is tested here at each use.
  return command && !command->IsGone() ? InstanceShowing(QORDocument::Of(object), instance.Get()) : nullptr;
}

}  // namespace

void QORNoteWhereSeen(QORCommand& command, const QORPathElement& path) {
  InSession<Sighting>() = {&command, InstanceIn(path)};
}

QORMathTransformation QORPlacementWhereSeen(QORBaseUnknown* object) {
  if (Feature* instance = InstanceWhereSeen(object)) return PlacementOf(instance);
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor) return {};
  const QORPathElement* last = editor->GetCSO()->PathAt(editor->GetCSO()->GetSize() - 1);
  // The last selected element alone is compared, and its path serves only when it ends in this
  // very object.
  if (last && Feature::Of(last->GetLeaf()) == Feature::Of(object)) return PlacementOf(*last);
  const QORPathElement_var path = PathThroughWork(object);
  return PlacementOf(path ? *path : editor->GetUIActiveObject());
}

bool QORIsSeenBeside(QORBaseUnknown* object, const QORPathElement& path) {
  const Feature *known = InstanceWhereSeen(object), *met = InstanceShowing(QORDocument::Of(object), InstanceIn(path));
  // When either instance is unknown, nothing speaks against the two being together, so the answer
  // is true.
  return !known || !met || known == met;
}

QORPathElement_var QORContextWhereSeen(QORBaseUnknown* object) {
  Feature* instance = InstanceWhereSeen(object);
  return instance ? QORPathOf(instance) : nullptr;
}
