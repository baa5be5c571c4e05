#include "ttrs/RGE.h"

#include <algorithm>

#include "component/Registration.h"
#include "geometry/ElementStore.h"
#include "geometry/Geometry.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

using namespace host;

void QORRGEGeometryServices::Search(QORIRGE* rge) {
  found_ = Nothing;
  const Feature* feature = Feature::Of(rge, RGEType);
  const Referent referent = feature ? Referent::Of(*feature) : Referent();
  if (referent.IsLost()) return;
  const Shape shape = referent.Shapes().front();
  radius_ = shape.radius;
  if (searched_ == Wireframe ? referent.elements.front()->Is(WireType) : shape.Is(Shape::Kind::Cylinder))
    found_ = searched_ == Wireframe ? Wireframe : Cylinder;
}

namespace host {

class RGEView : public FeatureView, public QORIRGE {
public:
  HRESULT GetGeometricElement(QORBaseUnknown** element) override {
    const Referent referent = Referent::Of(Self());
    if (referent.IsLost()) return E_FAIL;
    return Give(element, referent.instance ? Self().Get(RGEElement) : referent.elements.front());
  }

  HRESULT GetGeometry(QORMathGeometry* geometry) override {
    const std::vector<Shape> shapes = Referent::Of(Self()).Shapes();
    const QORRGEObject reference = shapes.empty() ? QORRGEObject() : QORRGEObject::Of(shapes.front());
    return reference.kind != QORRGEObject::Unknown ? GiveValue(geometry, QORMathGeometry(reference)) : E_FAIL;
  }
};
QOR_EXTENSION(RGEView, "QORRGE", QORIRGE)

class RGETopologyView : public FeatureView, public QORIRGETopology {
public:
  static bool Answers(QORBaseUnknown* object) {
    return std::ranges::any_of(Referent::Of(*Feature::Of(object)).elements, Is<QORCell>);
  }

  HRESULT GetCells(QORListValQORBaseUnknown_var& cells, QORListValQORBaseUnknown_var& bodies) override {
    for (Feature* element : Referent::Of(Self()).elements) {
      cells.Append(element);
      bodies.Append(Is<QORBody>(element) ? element : PartOf(element->Document()));
    }
    return S_OK;
  }

  HRESULT GetPlacement(QORMathTransformation* placement) override {
    return GiveValue(placement, PlacementOf(Referent::Of(Self()).instance));
  }
};
QOR_EXTENSION(RGETopologyView, "QORRGE", QORIRGETopology)

}  // namespace host
