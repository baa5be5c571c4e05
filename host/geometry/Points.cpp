/*
 * Makes point features that three length parameters drive, and finds what a product can link to
 * when an element is picked. CreatePointCoord only creates the point in the document;
 * InsertInProceduralView then adds it to the members of the part. QORLinkTargetFor builds on
 * QORIsWithinReach to choose between the element and a connector.
 */
#include "geometry/Points.h"

#include "component/Registration.h"
#include "geometry/Geometry.h"
#include "geometry/PointStore.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "model/Path.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

void PlaceAtCoordinates(Feature& point) {
  // Parameters hold metres and shapes millimetres, so a value of 0.025 places the point at 25.
  const auto along = [&](const PartKey& axis) { return RealOf(point.Get(axis)) / MetresPerMillimetre; };
  SetWire(point, Shape::Point({along(coordinate_point::X), along(coordinate_point::Y), along(coordinate_point::Z)}));
}

}  // namespace

const LateType CoordinatePointType{{.name = "PQNPointCoord",
                                    .base = &PointFeatureType,
                                    .keys = {&coordinate_point::X, &coordinate_point::Y, &coordinate_point::Z,
                                             &coordinate_point::Color, &coordinate_point::Symbol},
                                    .update = PlaceAtCoordinates}};

class PointFactoryView : public QORIPQNFactory {
public:
  HRESULT CreatePointCoord(QORIVbeParm* x, QORIVbeParm* y, QORIVbeParm* z, QORISpecObject** point) override {
    QORDocument* document = QORDocument::Of(this);
    // Everything is checked before Create, so a refused call leaves no half-made point in the
    // document.
    if (!point || !document || !IsFreeLength(x) || !IsFreeLength(y) || !IsFreeLength(z)) return E_FAIL;
    Feature& made = Feature::Create(*document, CoordinatePointType);
    made.NameAfter("Point");
    made.Set(coordinate_point::X, Feature::Of(x));
    made.Set(coordinate_point::Y, Feature::Of(y));
    made.Set(coordinate_point::Z, Feature::Of(z));
    return Give(point, &made);
  }

private:
  bool IsFreeLength(QORIVbeParm* object) {
    const Feature* parameter = Feature::Of(object, ParameterType);
    // A parameter with a father already belongs to something else, and one from another document
    // can't drive a point in this one.
    return parameter && !parameter->Father() && parameter->Document() == QORDocument::Of(this) &&
           QuantityOf(*parameter) == Quantity::Length;
  }
};
QOR_EXTENSION(PointFactoryView, "QORPartContainer", QORIPQNFactory)

class PointInsertionView : public FeatureView, public QORIPQNProceduralView {
public:
  HRESULT InsertInProceduralView() override {
    Feature* holder = IsNull() ? nullptr : PartOf(Self().Document());
    // Until this step the point belongs to the document but isn't listed among the members of the
    // part.
    if (holder) holder->Append(part::Members, &Self());
    return OkIf(holder);
  }
};
QOR_EXTENSION(PointInsertionView, "PQNPointCoord", QORIPQNProceduralView)

}  // namespace host

bool QORIsWithinReach(QORIProduct* product, QORBaseUnknown* element, QORIProduct* instance) {
  using host::Feature;
  const Feature* root = Feature::Of(product);
  if (!root || !Feature::Of(element)) return false;
  // Within the product's own document the instance doesn't matter. An element from another
  // document is only reached through an instance that is found in this one.
  return QORDocument::Of(element) == root->Document() ||
         host::InstanceIn(*root->Document(), Feature::Of(instance, host::InstanceType));
}

QORBaseUnknown_var QORLinkTargetFor(QORIProduct* product, QORBaseUnknown* element, QORIProduct* instance) {
  using host::Feature;
  // The dereference of InstanceIn below depends on this check: when the documents differ, it has
  // passed only because the instance was found.
  if (!QORIsWithinReach(product, element, instance)) return nullptr;
  if (QORDocument::Of(element) == QORDocument::Of(product)) return element;
  // The connector joins the element with its instance, since two instances of one part show the
  // same element in different places.
  return &host::ConnectorOf(*Feature::Of(element),
                            *host::InstanceIn(*QORDocument::Of(product), Feature::Of(instance, host::InstanceType)));
}

QORBaseUnknown_var QORPointIn(const QORPathElement& path) {
  // A point feature comes before bare point geometry when the path holds both.
  if (const QORIMfPoint_var feature = path.Find<QORIMfPoint>()) return feature;
  return path.Find<QORPoint>();
}
