#include "services/ExtractionServices.h"

#include "annotation/ExtractionViews.h"
#include "component/Registration.h"
#include "geometry/Points.h"
#include "geometry/ProductStore.h"
#include "geometry/SketchStore.h"
#include "model/Attempt.h"
#include "model/Path.h"
#include "services/SetAccess.h"

namespace host {

class ExtractionServices : public QORIZEQExtractionServices {
public:
  bool AcceptSketch(const QORPathElement& path, Kind kind) override {
    Feature* sketch = Feature::Of(path.GetLeaf(), SketchType);
    return sketch && ProductReaching(*sketch, path) && !zeq::Profile::Of(*sketch, kind == Offset).Cuts().empty();
  }

  HRESULT CreateExtractionView(const QORPathElement& path, Kind kind, bool isSectionCut, bool inverted,
                               QORIZEQView** created) override {
    QORAttempt attempt;
    Feature* sketch = Feature::Of(path.GetLeaf(), SketchType);
    Feature* set = sketch ? SetReaching(*sketch, path) : nullptr;
    if (!set) return E_FAIL;
    zeq::Profile profile = zeq::Profile::Of(*sketch, kind == Offset);
    if (sketch->Document() != set->Document()) profile = profile.In(*InstanceIn(*set->Document(), InstanceIn(path)));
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
  // A part can't follow the sketch of another one: the section belongs to the product that holds both.
  static QORIProduct_var ProductReaching(Feature& sketch, const QORPathElement& path) {
    const auto sets = QORService<QORIXOVSetAccess>();
    const QORIProduct_var instance = path.Find<QORIProduct>();
    QORIProduct_var product = Ask(sets, &QORIXOVSetAccess::GetCurrentProduct);
    if (!QORIsWithinReach(product, &sketch, instance)) sets->GetElementContext(path, product.Out(), nullptr);
    return QORIsWithinReach(product, &sketch, instance) ? product : nullptr;
  }

  static Feature* SetReaching(Feature& sketch, const QORPathElement& path) {
    const QORIProduct_var product = ProductReaching(sketch, path);
    QORIXOVSet_var set;
    if (product)
      QORService<QORIXOVSetAccess>()->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr);
    return Feature::Of(set);
  }
};
QOR_SERVICE(ExtractionServices, QORIZEQExtractionServices)

}  // namespace host
