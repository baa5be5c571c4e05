#include "QORZEQPainterProperties.h"

#include "component/Log.h"

HRESULT QORZEQPainterProperties::ApplyProperties(QORSO* targets) {
  if (!QORAssertPointer(targets, "")) return E_UNEXPECTED;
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
    PaintDimension(target);
    ApplyEltWithLeadPropertiesFromTo(GetImpl(), target);
  }
  return S_OK;
}
