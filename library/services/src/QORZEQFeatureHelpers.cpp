/*
 * Names features, updates them, recognises those on the clipboard and extends a path by the wall
 * of a hole, in functions that don't depend on each other.
 */
#include "QORZEQFeatureHelpers.h"

#include "component/Errors.h"
#include "geometry/PartFeatures.h"
#include "model/ClipSource.h"
#include "model/Path.h"
#include "services/Placement.h"
#include "services/UIResources.h"

namespace {

// Keeps the last cylinder; without one, the first cone.
void FilterHoleGeometry(QORListValQORBaseUnknown_var& faces) {
  QORBaseUnknown_var wall;
  // A cylinder replaces whatever was kept, a cone only fills an empty place: cone, cylinder, cone
  // leaves the cylinder.
  for (QORBaseUnknown* face : faces)
    if (Is<QORCylinder>(face) || (!wall && Is<QORCone>(face))) wall = face;
  faces.RemoveAll();
  if (wall) faces.Append(wall);
}

}  // namespace

QORUnicodeString QORZEQNameOf(QORBaseUnknown* object) {
  QORUnicodeString name;
  if (const auto names = QORService<QORIZEQNameServices>()) names->GetObjectName(object, name);
  return name;
}

HRESULT QORZEQUpdateObjectManagement(QORBaseUnknown* object) {
  if (object) QORZEQUIResourcesServices::UpdateManagement(object, nullptr);
  return OkIf(object);
}

bool QORZEQIsClipSource(QORBaseUnknown* object) { return QORSpecIsClipSource(object) && Is<QORISpecObject>(object); }

HRESULT QORZEQAddHoleFaceToPath(QORPathElement* path) {
  const QORIMfGeometryAccess_var hole = path ? path->GetLeaf() : nullptr;
  if (!hole || std::string_view(hole->GetImpl()->IsA()) != "Hole") return E_FAIL;
  QORListValQORBaseUnknown_var faces;
  QORXHContext::Run([&] { faces = hole->GetElements(); });
  // Only a hole of this kind may bring further faces, which are filtered down to its wall; any
  // other must have exactly one face from the start.
  if (Is<QORINewHole>(hole)) FilterHoleGeometry(faces);
  // The list counts from 1.
  if (faces.Size() == 1) path->AddChildElement(faces[1]);
  return OkIf(faces.Size() == 1);
}
