#include "services/Recognition.h"

#include <algorithm>

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "annotation/CoordinateDimension.h"
#include "annotation/DefaultSurfaces.h"
#include "annotation/DimensionStore.h"
#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/ThreadStore.h"
#include "geometry/UserFeatureStore.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

bool Suits(const Feature& annotation, Feature& ttrs) {
  if (ttrs.Document() != annotation.Document() || HasLostGeometry(ttrs)) return false;
  if (!zeq::CanHaveFormOf(annotation, ttrs)) return false;
  if (annotation.Is(zeq::CoordinateDimensionType)) return QORAnchorPointOf(QORITTRS_var(&ttrs)).has_value();
  const auto isSurface = [](const Shape& shape) { return shape.Dimension() == 2; };
  return !annotation.Is(zeq::RoughnessType) || std::ranges::all_of(ShapesOf(ttrs), isSurface);
}

Features RepresentedBy(const Feature& feature) {
  if (feature.Is(ThreadType) || feature.Is(PatternType))
    return feature.Get(solid::Support) ? Features{feature.Get(solid::Support)} : Features();
  Features components = feature.Is(UserFeatureType) ? feature.Get(part::Members) : Features();
  std::ranges::stable_partition(components, [](Feature* each) { return !each->Is(ThreadType) && ThreadOf(each); });
  return components;
}

}  // namespace

class Recognition : public QORIXOVRecognition {
public:
  bool Recognise(QORBaseUnknown* element) override { return ShapeOf(Feature::Of(element)).has_value(); }
  bool IsFeature(QORBaseUnknown* object) override { return static_cast<bool>(Occurrence::Of(Feature::Of(object))); }

  bool IsRestricted(QORITTRS* ttrs) override {
    Feature* feature = Feature::Of(ttrs);
    return !feature || ShapesOf(*feature).empty();
  }

  HRESULT SuitsAnnotation(QORIZEQ* annotation, QORITTRS* ttrs, int& suits) override {
    Feature* support = Feature::Of(ttrs);
    if (!support) return E_FAIL;
    return GiveValue(&suits, !Feature::Of(annotation) || Suits(*Feature::Of(annotation), *support));
  }

  HRESULT GetRepresentedFeatures(QORBaseUnknown* object, QORListValQORBaseUnknown_var& features) override {
    const Feature* feature = Feature::Of(object);
    for (Feature* each : feature ? RepresentedBy(*feature) : Features()) features.Append(each);
    return OkIf(feature);
  }

  int CountMembersOfPattern(QORITTRS* ttrs) override {
    return Feature::Of(ttrs) ? host::CountMembersOfPattern(*Feature::Of(ttrs)).left : 0;
  }
};
QOR_SERVICE(Recognition, QORIXOVRecognition)

}  // namespace host
