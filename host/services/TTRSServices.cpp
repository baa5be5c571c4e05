#include "services/TTRSServices.h"

#include <algorithm>
#include <ranges>

#include "annotation/FeatureDimensioning.h"
#include "annotation/Supported.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "constructed/ConstructedStore.h"
#include "geometry/ElementStore.h"
#include "geometry/Product.h"
#include "geometry/ProductStore.h"
#include "services/UserSurface.h"
#include "ttrs/PickData.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using Objects = std::vector<QORBaseUnknown_var>;

Features GeometryOf(Feature& ttrs) {
  Features geometry;
  for (Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    if (referent.instance && !referent.IsLost())
      geometry.push_back(rge->Get(RGEElement));
    else
      std::ranges::copy(referent.elements, std::back_inserter(geometry));
  }
  return geometry;
}

Features ElementsOf(Feature& object, int mode) {
  const bool asRGE = mode == QORIZEQTTRSServices::RGE;
  if (object.Is(TTRSType) || object.Is(RGEType)) return asRGE ? RGEsOf(object) : GeometryOf(object);
  Features elements = ShapeOf(&object) ? Features{ElementFor(&object)} : FacesOf(object);
  for (Feature*& element : elements)
    if (Feature* rge = asRGE ? FindRGE(*element->Document(), *element) : nullptr) element = rge;
  return elements;
}

// Each bit of the relation asks for one generation of the TTRS whose links lead to this one; the highest bit for all
// the rest.
Objects RelatedTo(Feature& ttrs, int relation) {
  constexpr int Farthest = 8;
  Objects related;
  Features generation = ttrs.PointedAtBy(LinkedTTRS);
  for (int bit = 1; !generation.empty(); bit = std::min(2 * bit, Farthest)) {
    Features next;
    for (Feature* each : generation) {
      if (each == &ttrs) continue;
      if (relation & bit) related.push_back(each);
      std::ranges::copy(each->PointedAtBy(LinkedTTRS), std::back_inserter(next));
    }
    generation = next;
  }
  return related;
}

Features TTRSUsing(Feature& object) {
  if (object.Is(TTRSType)) return object.PointedAtBy(TTRSComponents);
  if (object.Is(RGEType)) return TTRSHolding(object);
  if (Feature* source = object.Get(constructed::Source)) return {source};
  Features users;
  for (const Feature* element : {ElementFor(&object), object.Get(element::Whole)})
    for (const Feature* rge : element ? element->PointedAtBy(RGEElement) : Features())
      std::ranges::copy(TTRSHolding(*rge), std::back_inserter(users));
  return users;
}

Features SurfacesOf(Feature& ttrs) {
  if (!ttrs.Get(ttrs::Composite)) return {&ttrs};
  Features surfaces;
  for (Feature* member : ttrs.Items(TTRSComponents))
    std::ranges::copy(SurfacesOf(*member), std::back_inserter(surfaces));
  return surfaces;
}

Features FeaturesIn(const QORListValQORBaseUnknown_var& objects) {
  Features features;
  for (QORBaseUnknown* each : objects) features.push_back(Feature::Of(each));
  return features;
}

}  // namespace

class TTRSServices : public QORIZEQTTRSServices {
public:
  HRESULT GetElements(QORBaseUnknown* object, int mode, QORIUnknownList** elements) override {
    const QORIMfGeometryAccess_var several = object;
    if (!several && !Feature::Of(object)) return E_FAIL;
    Features found;
    for (QORBaseUnknown* each : several ? several->GetElements() : QORListValQORBaseUnknown_var{object})
      if (Feature* feature = Feature::Of(each))
        std::ranges::copy(ElementsOf(*feature, mode), std::back_inserter(found));
    return Give(elements, QORNew<QORIUnknownListImpl>(Objects(found.begin(), found.end())));
  }

  HRESULT GetSubTTRS(QORITTRS* ttrs, QORITTRSList** list) override {
    const Objects components = ttrs && ttrs->IsComposite() ? ComponentsOf(ttrs) : Objects();
    return components.empty() ? E_FAIL : Give(list, QORCreateQORITTRSList(components));
  }

  HRESULT GetRelatedTTRS(QORITTRS* ttrs, int relation, QORITTRSList** list) override {
    Feature* feature = Feature::Of(ttrs);
    return feature ? Give(list, QORCreateQORITTRSList(RelatedTo(*feature, relation))) : E_FAIL;
  }

  HRESULT GetAnnotations(QORITTRS* ttrs, QORIZEQList** annotations) override {
    const Feature* feature = Feature::Of(ttrs);
    return feature ? zeq::GiveList(annotations, zeq::AnnotationsOn(*feature)) : E_FAIL;
  }

  HRESULT GetTTRSList(QORBaseUnknown* object, QORITTRSList** list) override {
    Feature* feature = Feature::Of(object);
    return feature ? zeq::GiveList(list, TTRSUsing(*feature)) : E_FAIL;
  }

  HRESULT GetProduct(QORITTRS* ttrs, QORIProduct** product) override {
    const Feature* feature = Feature::Of(ttrs);
    return feature ? Give(product, RootProductOf(feature->Document())) : E_FAIL;
  }

  HRESULT FindLikeLost(QORBaseUnknown* element, const QORListValQORBaseUnknown_var& lost, QORIRGE** like) override {
    Feature* geometry = Feature::Of(element);
    if (!geometry || lost.Size() == 0) return Give(like, nullptr);
    const Features rges = FeaturesIn(lost);
    const auto likeness = [&](const Feature* rge) { return LikenessOf(*rge, *geometry); };
    return Give(like, *std::ranges::max_element(rges | std::views::reverse, {}, likeness));
  }

  HRESULT ReleaseTTRS(QORITTRS* ttrs) override {
    if (Feature* feature = Feature::Of(ttrs)) ReleaseSupport(*feature);
    return OkIf(ttrs);
  }

  HRESULT NotifyReplacement(QORITTRS* replaced) override {
    const QORIZEQUserSurface_var surface = replaced;
    if (surface) surface->SetReplaced(true);
    return OkIf(surface);
  }
};
QOR_SERVICE(TTRSServices, QORIZEQTTRSServices)

class PlacementAnalysis : public QORIZEQPlacementAnalysis {
public:
  HRESULT Analyse(QORITTRS* ttrs, QORPickData& pick) override {
    Feature* feature = Feature::Of(ttrs);
    const std::optional<QORPickData> found = feature ? PickDataOf(*feature) : std::nullopt;
    return found ? GiveValue(&pick, *found) : E_FAIL;
  }
  HRESULT AnalyseNear(QORITTRS* ttrs, const QORMathPoint& near, QORPickData& pick) override {
    Feature* feature = Feature::Of(ttrs);
    const std::vector<Shape> shapes = feature ? ShapesOf(*feature) : std::vector<Shape>();
    const Shape* nearest = NearestOf(shapes, near);
    return nearest ? GiveValue(&pick, PickAt(*nearest, WithinFace(*feature, nearest->NearestWithin(near)))) : E_FAIL;
  }
};
QOR_SERVICE(PlacementAnalysis, QORIZEQPlacementAnalysis)

class TTRSUpdate : public QORIZEQTTRSUpdate {
public:
  HRESULT UpdateTTRS(QORITTRS* ttrs) override {
    Feature* feature = Feature::Of(ttrs);
    if (!feature) return E_FAIL;
    host::ReleaseTTRS(*feature);
    return OkIf(QORXHContext::Run([&] { feature->Update(); }));
  }

  HRESULT Expand(QORITTRS* ttrs, QORListValQORBaseUnknown_var& surfaces) override {
    Feature* feature = Feature::Of(ttrs);
    if (!feature) return E_FAIL;
    for (Feature* each : SurfacesOf(*feature)) surfaces.Append(each);
    return S_OK;
  }
};
QOR_SERVICE(TTRSUpdate, QORIZEQTTRSUpdate)

class PointCoordinates : public QORIZEQPointCoordinates {
public:
  HRESULT GetPointCoordinates(QORBaseUnknown* point, QORMathPoint* coordinates) override {
    const std::optional<Shape> shape = ShapeOf(Feature::Of(point));
    return shape && shape->Is(Shape::Kind::Point) ? GiveValue(coordinates, shape->Origin()) : E_FAIL;
  }
};
QOR_SERVICE(PointCoordinates, QORIZEQPointCoordinates)

}  // namespace host
