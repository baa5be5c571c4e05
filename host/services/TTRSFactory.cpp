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

// A document sees its own geometry as it is, and that of its instances through connectors.
Feature* SeenFrom(const QORDocument& document, Feature& element, Feature* instance) {
  if (element.Document() == &document) return &element;
  Feature* own = InstanceIn(document, instance);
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

std::vector<QORPathElement> PathsOf(const QORSO& selection) {
  std::vector<QORPathElement> paths;
  for (int index = 0; index < selection.GetSize(); ++index) {
    const QORPathElement_var path = selection[index];
    paths.push_back(path ? *path : QORPathElement(selection[index]));
  }
  return paths;
}

// What lies in two instances of a document is apart, and the document itself doesn't know how far.
bool AreSeenTogether(const QORDocument& document, const std::vector<QORPathElement>& paths) {
  const Feature* shown = nullptr;
  return std::ranges::all_of(paths, [&](const QORPathElement& path) {
    const Feature* instance = InstanceShowing(&document, InstanceIn(path));
    if (!shown) shown = instance;
    return !instance || instance == shown;
  });
}

}  // namespace

class TTRSFactory : public QORITTRSFactory {
public:
  HRESULT CreateFromSelection(const QORSO& selection, int type, bool wholeFeatures, QORITTRS** ttrs) override {
    QORDocument& document = *QORDocument::Of(this);
    const std::vector<QORPathElement> paths = PathsOf(selection);
    Feature* alone = paths.size() == 1 ? TTRSBehind(paths.front()) : nullptr;
    if (alone && alone->Document() == &document && !HasLostGeometry(*alone)) return Give(ttrs, alone);

    if (!AreSeenTogether(document, paths)) return E_FAIL;
    Features elements;
    for (const QORPathElement& path : paths)
      std::ranges::copy(ElementsOf(document, path, wholeFeatures), std::back_inserter(elements));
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
