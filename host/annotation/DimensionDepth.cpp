#include "annotation/DimensionDepth.h"

#include "annotation/MemberView.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"
#include "component/Registration.h"

namespace host::zeq {

class DimensionDepthView : public MemberView, public QORIXOVDimControlZ {
public:
  HRESULT SetZ(const QORMathPoint& point) override {
    const Feature* view = ViewOf(Self());
    if (!view) return E_FAIL;
    if (PositionMasterOf(Self())) return S_OK;
    return QORIZEQDrawable_var(&Self())->SetDepth(PlaneOfView(*view).DepthOf(point));
  }
};
QOR_EXTENSION(DimensionDepthView, "QORZEQAnyDimension QORZEQCoordDim", QORIXOVDimControlZ)

}  // namespace host::zeq
