#include "services/Placement.h"

#include "annotation/AnnotationStore.h"
#include "annotation/View.h"
#include "annotation/ViewTransfer.h"
#include "command/Selection.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "drafting/FindPlace.h"
#include "geometry/ElementStore.h"
#include "geometry/GeometryName.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "services/Membership.h"
#include "services/PlaceOnSize.h"
#include "services/ReadableSide.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The leaf, or the first face of a feature.
Feature* ShapedAt(const QORPathElement& path) {
  Feature* leaf = Feature::Of(path.GetLeaf());
  if (!leaf || ShapeOf(leaf)) return leaf;
  const Features faces = FacesOf(*leaf);
  return faces.empty() ? nullptr : faces.front();
}

std::optional<QORPickData> PickDataNear(const std::optional<QORMathPoint>& hit, const QORPathElement& path,
                                        const QORMathTransformation& intoPart) {
  if (Feature* ttrs = Feature::Of(path.GetLeaf(), TTRSType)) return PickDataOf(*ttrs, hit);
  Feature* shaped = ShapedAt(path);
  if (!shaped) return std::nullopt;
  const QORMathTransformation placement = intoPart * PlacementOf(path);
  const Shape shape = placement * *ShapeOf(shaped);
  return PickAt(shape, hit ? shape.Nearest(*hit) : shape.PointOn());
}

std::optional<QORPickData> PickDataAt(const QORPathElement& path, const QORMathTransformation& intoPart) {
  std::optional<QORMathPoint> hit = path.GetHitPoint();
  if (hit) hit = intoPart * *hit;
  std::optional<QORPickData> pick = PickDataNear(hit, path, intoPart);
  if (pick) pick->isClicked = hit.has_value();
  return pick;
}

// Whether the support only holds surfaces that the former one held, too.
bool HasStoodOn(Feature& support, Feature* former) {
  const Features surfaces = former ? RGEsOf(*former) : Features();
  return std::ranges::all_of(RGEsOf(support), [&](Feature* each) { return std::ranges::count(surfaces, each) > 0; });
}

struct ViewFilterState {
  bool on = false;
};

}  // namespace

class Placement : public QORIZEQPlacement {
public:
  HRESULT GetPickData(const QORSO& selection, const QORMathTransformation& transformation, QORPickData& pick) override {
    const QORPathElement* path = selection.PathAt(0);
    const std::optional<QORPickData> found = PickDataAt(path ? *path : QORPathElement(selection[0]), transformation);
    return found ? GiveValue(&pick, *found) : E_FAIL;
  }

  HRESULT PlaceAnnotation(QORIZEQ* annotation, const QORPickData& pick, QORPlace& place, QORIZEQ* companion) override {
    const auto search = QORService<QORIZEQViewSearch>();
    if (!search || FAILED(search->SetAnnotation(annotation))) return E_FAIL;
    search->SetPickData(pick);
    search->SetCompanion(companion ? QORIZEQ_var(companion) : QORIZEQ_var(SizeToReadWith(*Feature::Of(annotation))));
    QORIZEQView_var view;
    unsigned char created = 0;
    if (FAILED(search->Search()) || FAILED(search->GetView(view.Out(), &created))) return E_FAIL;
    return search->GetPlacement(place);
  }

  void FindPlaceFor(QORIZEQ* annotation) override {
    Feature* drawing = DrawingBehind(annotation);
    if (drawing && !PutInLineWithSize(*Feature::Of(annotation))) FindPlace(*drawing);
  }

  void StayInSight(QORIZEQ* object, QORITTRS* former) override {
    Feature& annotation = *Feature::Of(object);
    Feature* support = IntactTTRS(zeq::MainSupportOf(annotation));
    const auto pick = support ? PickDataOf(*support) : std::nullopt;
    Feature* view = zeq::ViewOf(annotation);
    if (!pick || !view || HasStoodOn(*support, Feature::Of(former))) return;
    QORAttempt attempt;
    const auto search = QORService<QORIZEQViewSearch>();
    search->SetAnnotation(object);
    search->SetPickData(*pick);
    search->SetCompanion(IsHoleAcross(Feature::Of(former), *view->Get(zeq::DraftingView)) ? QORIZEQ_var(object)
                                                                                          : LocatedBy(annotation));
    search->Search();
    QORIZEQView_var found;
    search->GetView(found.Out(), nullptr);
    Feature* seen = Feature::Of(found);
    if (seen && seen != view) attempt.KeepIf(OkIf(zeq::TransferToView({&annotation}, *seen)));
  }

  HRESULT Delete(IUnknown* object) override {
    if (!object) return E_FAIL;
    if (Feature* feature = Feature::Of(object)) {
      // An annotation that only loses its drawing stays, with what stands on it.
      if (feature->Is(zeq::AnnotationType)) QORService<QORIZEQRegistration>()->Detach(QORIZEQ_var(feature));
      feature->Remove();
    }
    return OkIf(object->IsNull());
  }
};
QOR_SERVICE(Placement, QORIZEQPlacement)

// What is greyed is derived from the active view whenever it is drawn; only the switch has to be kept.
class ViewFilter : public QORIZEQViewFilter {
public:
  int GetState() override { return InSession<ViewFilterState>().on; }
  HRESULT Switch(int on) override {
    InSession<ViewFilterState>().on = on;
    return Refresh();
  }
  HRESULT Refresh() override {
    Feature::UpdateChanged();
    return S_OK;
  }
};
QOR_SERVICE(ViewFilter, QORIZEQViewFilter)

namespace {

// The names that supports get by themselves mean nothing to the user.
QORUnicodeString NameReadOf(Feature& feature) {
  std::vector<std::string> geometry;
  for (const Feature* rge : feature.Is(TTRSType) && !IsNamedSurface(feature) ? RGEsOf(feature) : Features())
    if (const QORUnicodeString name = NameOfGeometry(*rge); !name.IsEmpty()) geometry.push_back(name.Utf8());
  return geometry.empty() ? GeometryName(feature) : Join(geometry, " ");
}

}  // namespace

class NameServices : public QORIZEQNameServices {
public:
  HRESULT GetObjectName(QORBaseUnknown* object, QORUnicodeString& name) override {
    Feature* feature = Feature::Of(object);
    return feature ? GiveValue(&name, NameReadOf(*feature)) : E_FAIL;
  }
};
QOR_SERVICE(NameServices, QORIZEQNameServices)

}  // namespace host
