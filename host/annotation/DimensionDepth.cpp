#include "annotation/DimensionDepth.h"

#include "annotation/MemberView.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"

namespace host::zeq {

class DimensionDepthView : public MemberView, public QORIXOVDimControlZ {
public:
  HRESULT SetZ(const QORMathPoint& point) override {
    const Feature* view = ViewOf(Self());
    if (!view) return E_FAIL;
    if (PositionMasterOf(Self())) return S_OK;
    const double depth = PlaneOfView(*view).DepthOf(point);
    const int kind = view->Get(ViewKind);
    const bool isShown = kind != QORZEQSectionCutView && (kind != QORZEQSectionView || depth <= QORFunctionEpsg());
    return QORIZEQDrawable_var(&Self())->SetDepth(isShown ? depth : 0);
  }
};
QOR_EXTENSION(DimensionDepthView, "QORZEQAnyDimension", QORIXOVDimControlZ)

}  // namespace host::zeq
