/*
 * Decides whether the elements of a TTRS form one curve and, in the electrical variant, whether a
 * selection consists of cables, which the marker at the end makes recognisable.
 */
#include "constructed/CurveBuilder.h"

#include "command/Selection.h"
#include "component/Registration.h"
#include "constructed/ConstructedGeometry.h"
#include "geometry/Chain.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

class QORZEQCreateCurveTest : public QORIZEQCurveBuilder {
public:
  HRESULT Examine(QORITTRS* chain) override {
    host::Feature* ttrs = host::Feature::Of(chain, host::TTRSType);
    // Lost geometry is ruled out before the shapes are read and chained.
    return OkIf(ttrs && !HasLostGeometry(*ttrs) && ChainOf(ShapesOf(*ttrs)));
  }
};
QOR_COMPONENT(QORZEQCreateCurveTest, QORIZEQCurveBuilder)

class QORElectricalTolerancingCurve : public QORZEQCreateCurveTest, public QORIElectricalTolerancingCurve {
public:
  HRESULT IsCurve(const QORSO& selection, int* count) override {
    const auto isCable = [](const QORPathElement_var& path) { return path->Find<QORIFlexCurveBuild>() != nullptr; };
    // All or nothing: three cables count 3, but two cables and an edge count 0.
    return GiveValue(count, std::ranges::all_of(selection.Paths(), isCable) ? selection.GetSize() : 0);
  }
};
QOR_COMPONENT(QORElectricalTolerancingCurve, QORIZEQCurveBuilder, QORIElectricalTolerancingCurve)

class CableMarker : public host::FeatureView, public QORIFlexCurveBuild {};
QOR_EXTENSION(CableMarker, "PQNCable", QORIFlexCurveBuild)
