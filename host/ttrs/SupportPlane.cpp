/*
 * Gives the plane of a support, moved by the placement of the instance through which it was
 * chosen.
 */
#include "ttrs/SupportPlane.h"

#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"

using namespace host;

HRESULT QORDbcMath::GetPlaneFromSupport(QORBaseUnknown* support, QORMathPlane& plane) {
  const Referent referent = Referent::Behind(Feature::Of(support));
  if (referent.IsLost()) return E_FAIL;
  // The element comes before its maker, so the maker's plane counts only where the element itself
  // isn't flat. On failure the caller's plane stays untouched.
  for (const Feature* holder : {referent.elements.front(), MakerOf(referent.elements.front())})
    if (const std::optional<Shape> shape = ShapeOf(holder); shape && shape->Is(Shape::Kind::Plane))
      return GiveValue(&plane, PlacementOf(referent.instance) * shape->frame);
  return E_FAIL;
}
