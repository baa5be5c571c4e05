#include "annotation/AnnotationStore.h"
#include "annotation/Set.h"
#include "component/Registration.h"
#include "constructed/ConstructedGeometry.h"
#include "constructed/ConstructedStore.h"
#include "ttrs/TTRSStore.h"

namespace host {

class ConstructedView : public FeatureView, public QORITTRSGeometry, public QORIXOVGeometry, public QORBody {
public:
  HRESULT GetTTRSList(QORITTRSList** list) override {
    Features own = Self().Get(constructed::OwnTTRS);
    for (const Feature* piece : Self().Items(constructed::Pieces))
      if (piece->Get(element::Geometry).Is(Shape::Kind::Plane))
        std::ranges::copy(piece->Items(constructed::OwnTTRS), std::back_inserter(own));
    return own.empty() ? E_FAIL : zeq::GiveList(list, own);
  }
};
QOR_EXTENSION(ConstructedView, "QORConstructedGeometry", QORITTRSGeometry, QORIXOVGeometry, QORBody)

class ThreadLimitsView : public FeatureView, public QORIZEQThreadLimits {
public:
  HRESULT GetLimits(QORBaseUnknown** first, QORBaseUnknown** second) override {
    const auto pieces = Self().Items(constructed::Pieces);
    if (!first || !second || pieces.size() < 2 || !Is<QORPlane>(pieces[0]) || !Is<QORPlane>(pieces[1])) return E_FAIL;
    Give(first, pieces[0]);
    return Give(second, pieces[1]);
  }
};
QOR_EXTENSION(ThreadLimitsView, "ZEQThread", QORIZEQThreadLimits)

class GeometryFactory : public QORIXOVGeometryFactory {
public:
  HRESULT CreateThread(QORITTRS* wall, QORIXOVSet* set, QORBaseUnknown** geometry) override {
    if (!geometry || !BelongTogether(wall, set) || ThreadGeometryOn(*Feature::Of(wall))) return E_FAIL;
    return Give(geometry, ConstructThread(*Feature::Of(set), *Feature::Of(wall)));
  }

  HRESULT CreateCurve(QORITTRS* chain, QORIXOVSet* set, QORBaseUnknown** geometry) override {
    if (!geometry || !BelongTogether(chain, set)) return E_FAIL;
    return Give(geometry, ConstructCurve(*Feature::Of(set), *Feature::Of(chain)));
  }

private:
  static bool BelongTogether(QORITTRS* ttrs, QORIXOVSet* set) {
    return Feature::Of(ttrs) && Feature::Of(set) && Feature::Of(ttrs)->Document() == Feature::Of(set)->Document();
  }
};
QOR_SERVICE(GeometryFactory, QORIXOVGeometryFactory)

}  // namespace host
