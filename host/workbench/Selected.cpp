/*
 * Turns the selection of a command's editor into features. SelectedFeatures takes the leaf of each
 * selected path, and SelectedDimensions narrows its result and declines when nothing is left.
 * Without an editor the selection counts as empty.
 */
#include "workbench/Selected.h"

#include <unordered_set>

#include "command/Editor.h"
#include "drafting/DimensionDrawingStore.h"
#include "workbench/Painter.h"

namespace host {

Features SelectedFeatures(const QORCommand& command, const LateType& type) {
  Features selected;
  std::unordered_set<Feature*> seen;
  if (QORFrmEditor* editor = command.GetEditor())
    for (const QORPathElement_var& path : editor->GetCSO()->Paths())
      if (Feature* each = Feature::Of(path->GetLeaf(), type); each && seen.insert(each).second)
        selected.push_back(each);
  return selected;
}

Features SelectedDimensions(QORCommand& command, const std::function<bool(Feature*)>& suits) {
  Features dimensions = SelectedFeatures(command);
  // The caller's test comes last, so it sees just editable features with a drawing.
  std::erase_if(dimensions, [&](Feature* each) {
    return !DimensionDrawingBehind(each) || QORDbcViewEditability::IsEditable(each) != S_OK || (suits && !suits(each));
  });
  if (dimensions.empty()) QORDecline(command, "SelectFirst");
  return dimensions;
}

}  // namespace host
