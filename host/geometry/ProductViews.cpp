/*
 * Gives products, parts, part containers and connectors their public interfaces, and adds the
 * global functions that turn documents, connectors and paths into products and placements. The
 * views keep no data of their own: they read and write the features of the product store. An
 * instance seen in an outer assembly is led back to its original where the load mode or identity
 * matters, whereas placements start from the instance as the shown document has it.
 */
#include "component/Registration.h"
#include "geometry/Product.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "model/Path.h"

namespace host {

class ProductView : public FeatureView, public QORIProduct, public QORIMovable {
public:
  // The load mode is kept at the original, so the repetitions of an instance report the same one.
  QORUnicodeString GetWorkMode() override {
    return OriginalInstance(Self()).Get(product::ForViewing) ? VisuMode : BRepMode;
  }
  HRESULT ChangeWorkMode(const QORUnicodeString& mode) override {
    if (IsNull() || (mode != VisuMode && mode != BRepMode)) return E_FAIL;
    LoadFor(mode == VisuMode, Self());
    return S_OK;
  }

  HRESULT GetReferenceProduct(QORIProduct** reference) override {
    return Give(reference, Self().Is(InstanceType) ? Self().Get(product::Reference) : &Self());
  }
  HRESULT GetRepresentation(QORBaseUnknown** part) override { return Give(part, PartShownBy(Self())); }

  HRESULT GetRelativePosition(QORIMovable* reference, QORMathTransformation& position) override {
    // Goes from here to the root, and from there back into the reference. Unturned, with this one
    // at x = 30 and the reference at x = 10, the result shifts by 20.
    position = PlacementOf(Feature::Of(reference)).Inverse() * PlacementOf(&Self());
    return OkIf(!IsNull());
  }

private:
  // An assembly with all that it holds.
  static void LoadFor(bool viewing, Feature& product) {
    OriginalInstance(product).Set(product::ForViewing, viewing);
    // Children that are repetitions write to their originals as well, so the mode changes wherever
    // that assembly is shown.
    for (Feature* instance : product.Items(product::Instances)) LoadFor(viewing, *instance);
  }
};
QOR_EXTENSION(ProductView, "QORProduct", QORIProduct, QORIMovable)

class PartView : public FeatureView, public QORIPrtPart {
public:
  HRESULT GetProduct(QORIProduct** product) override { return Give(product, RootProductOf(Self().Document())); }
};
QOR_EXTENSION(PartView, "MechanicalPart", QORIPrtPart)

class PartContainerView : public QORIPrtContainer {
public:
  QORISpecObject_var GetPart() override { return PartOf(QORDocument::Of(this)); }
};
QOR_EXTENSION(PartContainerView, "QORPartContainer", QORIPrtContainer)

class ProductConnectorView : public FeatureView, public QORIConnector {
public:
  QORBaseUnknown_var GetDesignatedElement() override {
    return Self().Is(ConnectorType) ? Self().Get(connector::Element) : &Self();
  }
};
QOR_EXTENSION(ProductConnectorView, "QORProductConnector PQNPoint", QORIConnector)

}  // namespace host

using namespace host;

QORIProduct_var PrdGiveDocRootProduct(QORDocument* document) { return RootProductOf(document); }

QORIProduct_var PrdGetProductOfConnector(QORIConnector* connector) {
  const Feature* feature = Feature::Of(connector);
  return feature ? feature->Get(connector::Instance) : nullptr;
}

bool PrdIsConnectedThrough(QORIConnector* connector, const QORPathElement& path) {
  const Feature* feature = Feature::Of(connector);
  Feature* instance = feature ? feature->Get(connector::Instance) : nullptr;
  // The path may end in a repetition that belongs to an outer document; Repeated is followed into
  // the connector's document before the two are compared.
  return instance && InstanceIn(*instance->Document(), InstanceIn(path)) == instance;
}

HRESULT QORD2iV7KContextToolbox::GetPartToPartContextTransfo(const QORPathElement* active, const QORPathElement* picked,
                                                             QORMathTransformation& transformation) {
  // Both paths must start at the same product, since its coordinates are the step between them.
  return active && picked ? GiveValue(&transformation, PlacementOf(*active).Inverse() * PlacementOf(*picked)) : E_FAIL;
}

HRESULT QORD2iV7KContextToolbox::GetMechPartToContextTransfo(const QORPathElement* path,
                                                             QORMathTransformation& transformation) {
  return path ? GiveValue(&transformation, PlacementOf(*path)) : E_FAIL;
}
