#include "annotation/Rebinding.h"

#include <algorithm>

#include "annotation/DimensionKinds.h"
#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/MemberView.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/SizePlace.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// An end and an RGE whose elements were both deleted fit each other.
bool StandsOn(const Feature& end, const Feature& rge) {
  Feature* element = end.Get(dimend::Element);
  return element == rge.Get(RGEElement) || std::ranges::count(Referent::Of(rge).elements, element) > 0;
}

}  // namespace

class RebindingView : public MemberView, public QORIZEQEndRebinding, public QORIZEQFirstComponent {
public:
  HRESULT RebindEnd(QORIRGE* oldElement, QORBaseUnknown* newGeometry) override {
    Feature* drawing = DimensionDrawingBehind(&Self());
    const Feature* rge = Feature::Of(oldElement, RGEType);
    Feature* geometry = Feature::Of(newGeometry);
    if (!drawing || !rge || !MeasuredShapeOf(geometry)) return E_FAIL;
    Features ends = EndsOf(*drawing);
    std::erase_if(ends, [&](const Feature* end) { return !StandsOn(*end, *rge); });
    if (ends.size() != 1 || ends.front()->Get(dimend::Drawn)) return E_FAIL;
    return Modify([&] {
      ends.front()->Set(dimend::Element, geometry);
      KeepAngle(*drawing);
      StandLike(*drawing, *drawing);
    });
  }

  HRESULT SetFirstComponent(QORITTRS* ttrs) override {
    Feature* first = Feature::Of(ttrs, TTRSType);
    if (!first) return E_FAIL;
    return IsOriented(Self()) ? Store(BasedTTRS, first) : S_OK;
  }
};
QOR_EXTENSION(RebindingView, "QORZEQAnyDimension", QORIZEQEndRebinding, QORIZEQFirstComponent)

}  // namespace host::zeq
