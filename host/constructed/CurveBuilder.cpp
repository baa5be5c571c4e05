#include "constructed/CurveBuilder.h"

#include "geometry/Chain.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

class QORZEQCreateCurveTest : public QORIZEQCurveBuilder {
public:
  HRESULT Examine(QORITTRS* chain) override {
    host::Feature* ttrs = host::Feature::Of(chain, host::TTRSType);
    return OkIf(ttrs && !HasLostGeometry(*ttrs) && ChainOf(ShapesOf(*ttrs)));
  }
};
QOR_COMPONENT(QORZEQCreateCurveTest, QORIZEQCurveBuilder)
