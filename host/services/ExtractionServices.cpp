#include "services/ExtractionServices.h"

#include "annotation/ExtractionViews.h"
#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "geometry/SketchStore.h"
#include "model/Attempt.h"
#include "model/Path.h"
#include "services/ContextServices.h"
#include "services/SetAccess.h"

namespace host {

class ExtractionServices : public QORIZEQExtractionServices {
public:
  bool AcceptSketch(QORISketch* object, Kind kind) override {
    Feature* sketch = Feature::Of(object, SketchType);
    return sketch && !zeq::Profile::Of(*sketch, kind == Offset).Cuts().empty();
  }

  HRESULT CreateExtractionView(const QORPathElement& path, Kind kind, bool isSectionCut, bool inverted,
                               QORIZEQView** created) override {
    QORAttempt attempt;
    Feature* sketch = Feature::Of(path.GetLeaf(), SketchType);
    Feature* set = Feature::Of(Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet));
    if (!sketch || !set) return E_FAIL;
    zeq::Profile profile = zeq::Profile::Of(*sketch, kind == Offset);
    if (sketch->Document() != set->Document()) ReachFrom(*set, path, profile);
    Feature* view = zeq::CreateExtractionView(*set, profile, isSectionCut ? QORZEQSectionCutView : QORZEQSectionView);
    if (view && inverted) zeq::InvertExtractionView(*view);
    return attempt.KeepIf(Give(created, view));
  }

  HRESULT DeleteExtractionView(QORIZEQView* object) override {
    Feature* view = Feature::Of(object, zeq::ExtractionViewType);
    if (view) view->Remove();
    return OkIf(view);
  }

  HRESULT RegisterSketch(QORBaseUnknown* object, QORISketch* drawn) override {
    Feature *support = ElementFor(Feature::Of(object)), *sketch = Feature::Of(drawn, SketchType);
    if (!support || !sketch || support->Document() != sketch->Document()) return E_FAIL;
    sketch->Set(sketch::Carrier, support);
    return S_OK;
  }

private:
  // The product shown reaches its instances by connectors. Any other part takes the profile where it lies now.
  static void ReachFrom(const Feature& set, const QORPathElement& path, zeq::Profile& profile) {
    Feature* instance = InstanceIn(path);
    if (instance && instance->Document() == set.Document()) {
      profile = profile.In(*instance);
      return;
    }
    QORMathTransformation inWork;
    if (const auto context = QORService<QORIZEQContextServices>()) context->GetContextTransformation(inWork);
    profile.placement = inWork.Inverse() * PlacementOf(path);
  }
};
QOR_SERVICE(ExtractionServices, QORIZEQExtractionServices)

}  // namespace host
