/*
 * Copies the look of the extended object to each selected target that may be edited, and takes the
 * others out of the selection. General and text properties come first, then each dimension goes
 * through the derived painter's PaintDimension, and leader properties follow.
 */
#include "QORZEQPainterProperties.h"

#include "component/Log.h"

namespace {

// From the last to the first.
std::vector<QORBaseUnknown_var> DimensionsOf(QORBaseUnknown* target) {
  QORListValQORBaseUnknown_var dimensions;
  if (const QORIDrwDimSystem_var system = target)
    system->GetDimensionList(&dimensions);
  else if (Is<QORIDrwDimDimension>(target))
    dimensions.Append(target);
  return {std::make_reverse_iterator(dimensions.end()), std::make_reverse_iterator(dimensions.begin())};
}

}  // namespace

HRESULT QORZEQPainterProperties::ApplyProperties(QORSO* targets) {
  if (!QORAssertPointer(targets, "")) return E_UNEXPECTED;
  // Backwards, because removal shifts what follows: with three targets, dropping index 1 moves
  // index 2 down, and that one is already done.
  for (int index = targets->GetSize() - 1; index >= 0; --index) {
    const QORPathElement_var path = targets->PathAt(index);
    if (!QORAssertPointer(path, "")) continue;
    QORBaseUnknown* target = path->GetLeaf();
    if (QORDbcViewEditability::IsEditable(target) != S_OK) {
      targets->RemoveElement(path);
      continue;
    }
    ApplyVisPropertiesFromTo(GetImpl(), target);
    ApplyTextPropertiesFromTo(GetImpl(), target);
    for (QORBaseUnknown* dimension : DimensionsOf(target)) PaintDimension(dimension);
    ApplyEltWithLeadPropertiesFromTo(GetImpl(), target);
  }
  return S_OK;
}
