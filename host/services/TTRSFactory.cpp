#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "command/Selection.h"
#include "component/Registration.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "ttrs/RespecificationStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The TTRS that was selected, or that of a selected annotation.
Feature* TTRSBehind(const QORPathElement& path) {
  if (Feature* annotation = Feature::Of(path.GetLeaf(), zeq::AnnotationType)) return zeq::MainSupportOf(*annotation);
  return Feature::Of(path.GetLeaf(), TTRSType);
}

// The instance of that document which an instance further out, in an assembly that uses it, repeats.
Feature* InstanceOf(const QORDocument& document, Feature* instance) {
  if (!instance || instance->Document() == &document) return instance;
  Feature* father = instance->Ancestor(InstanceType);
  if (!father) return nullptr;
  Feature* reference = father->Get(product::Reference);
  const Feature* repeated = reference->Document() == &document ? reference : InstanceOf(document, father);
  if (!repeated) return nullptr;
  const auto instances = repeated->Items(product::Instances);
  const auto found = std::ranges::find(instances, instance->DisplayName(), &Feature::DisplayName);
  return found != instances.end() ? *found : nullptr;
}

// A document sees its own geometry as it is, and that of its instances through connectors.
Feature* SeenFrom(const QORDocument& document, Feature& element, Feature* instance) {
  if (element.Document() == &document) return &element;
  Feature* own = InstanceOf(document, instance);
  return own ? &ConnectorOf(element, *own) : nullptr;
}

Features ElementsOf(const QORDocument& document, const QORPathElement& path, bool wholeFeatures) {
  if (Feature* ttrs = TTRSBehind(path)) return RGEsOf(*ttrs);
  Feature* leaf = Feature::Of(path.GetLeaf());
  if (!leaf) return {};
  Features elements = ShapeOf(leaf) ? Features{ElementFor(leaf)} : wholeFeatures ? FacesOf(*leaf) : Features();
  for (Feature*& element : elements) element = SeenFrom(document, *element, InstanceIn(path));
  return elements;
}

QORPathElement AsPath(QORBaseUnknown* selected) {
  const QORPathElement_var path = selected;
  return path ? *path : QORPathElement(selected);
}

}  // namespace

class TTRSFactory : public QORITTRSFactory {
public:
  HRESULT CreateFromSelection(const QORSO& selection, int type, bool wholeFeatures, QORITTRS** ttrs) override {
    QORDocument& document = *QORDocument::Of(this);
    Feature* alone = selection.GetSize() == 1 ? TTRSBehind(AsPath(selection[0])) : nullptr;
    if (alone && alone->Document() == &document && !HasLostGeometry(*alone)) return Give(ttrs, alone);

    Features elements;
    for (int index = 0; index < selection.GetSize(); ++index)
      std::ranges::copy(ElementsOf(document, AsPath(selection[index]), wholeFeatures), std::back_inserter(elements));
    return Give(ttrs, type == 0 ? FindOrMakeFlatTTRS(document, elements) : FindOrMakeTTRS(document, elements));
  }

  HRESULT CreateTTRS(const QORListValQORBaseUnknown_var& components, QORITTRS** ttrs) override {
    Features features;
    for (const QORBaseUnknown_var& component : components) features.push_back(Feature::Of(component));
    return Give(ttrs, FindOrMakeTTRS(*QORDocument::Of(this), features));
  }

  HRESULT PrepareRespecification(QORITTRS* object, bool anew) override {
    Feature* ttrs = Feature::Of(object, TTRSType);
    return OkIf(ttrs && host::PrepareRespecification(*ttrs, anew));
  }

  HRESULT ResetRespecification(QORITTRS* object) override {
    Feature* ttrs = Feature::Of(object, TTRSType);
    if (!ttrs) return E_FAIL;
    host::ResetRespecification(*ttrs);
    ttrs->Update();
    return S_OK;
  }
};
QOR_EXTENSION(TTRSFactory, "QORContainer", QORITTRSFactory)

}  // namespace host
