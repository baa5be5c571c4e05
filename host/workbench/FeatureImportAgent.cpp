/*
 * Hands back a picked element of the part's own instance as it is, and otherwise copies its plane
 * into the part as a new plane feature.
 */
#include "workbench/FeatureImportAgent.h"

#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "geometry/WireframeStore.h"
#include "ttrs/SupportPlane.h"

using namespace host;

QORPathElement_var QORFeatureImportAgent::GetElement() {
  QORPathElement* picked = GetValue();
  if (!picked || !part_ || InstanceIn(*picked) == InstanceIn(*part_)) return picked;

  Feature* part = Feature::Of(part_->GetLeaf(), PartType);
  QORMathPlane support;
  if (!part || FAILED(QORDbcMath::GetPlaneFromSupport(picked->GetLeaf(), support))) return nullptr;
  Feature& plane = Feature::Create(*part->Document(), PlaneFeatureType);
  plane.NameAfter("Plane");
  // Read from the right: out of the picked instance into the product, then into the part. The
  // order of the factors matters.
  SetWire(plane, Shape::Disc(PlacementOf(*part_).Inverse() * PlacementOf(*picked) * support, 0));
  part->Append(part::Members, &plane);
  return QORPathOf(&plane, &*part_);
}

QOR_CLASS(QORFeatureImportAgent, QORPathElementAgent)
