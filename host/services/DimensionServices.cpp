/*
 * Derives from the drawing of a dimension and from its support what the dimension measures, which
 * type and limits follow, and which thread lies behind a wall. Valuation looks up support and
 * drawing first, then settles the type, and writes the limits last, so a dimension for which no
 * size is found stays as it was. The support is judged by its canonicity and the drawing by its
 * measure, and the two have to fit each other.
 */
#include "services/DimensionServices.h"

#include "annotation/DimensionLimits.h"
#include "annotation/PlaneDemand.h"
#include "component/Registration.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "geometry/ThreadStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Both values are written to the dimension together. The default subtype serves the cases in
// SizeOf that name a type alone, the widths and the angles.
struct Size {
  QORZEQDimensionType type;
  QORZEQLinearDimensionSubType subtype = QORZEQDistanceSubType;
};

// The form in the drawing decides alone. Any form other than one or two distances counts as an
// angle.
Size SizeOfChamfer(const Feature& drawing) {
  const QORDrwDimChfValueForm form = drawing.Get(dim::ChamferForm);
  return {QORZEQChamferDimension, form == QORDrwChfOneDistance    ? QORZEQDistanceSubType
                                  : form == QORDrwChfTwoDistances ? QORZEQChamferDistancesSubType
                                                                  : QORZEQChamferAngleSubType};
}

// A cylinder shown with its radius becomes a linear dimension with the radius subtype; a torus
// keeps the subtype too but gets the associated type. For a thread `shown` is ignored, so diameter
// and radius both end as the thread subtype. A cone yields nothing, since its diameter changes
// along the axis.
std::optional<Size> SizeOfRound(QORTTRSCanonicity canonicity, QORZEQLinearDimensionSubType shown) {
  if (canonicity == QORCanonicityCone) return std::nullopt;
  if (canonicity == QORCanonicityThread) return Size{QORZEQLinearDimension, QORZEQThreadSubType};
  return Size{canonicity == QORCanonicityTorus ? QORZEQAssociatedLinearDimension : QORZEQLinearDimension, shown};
}

// The size that the support has by itself, when the drawing shows that one.
std::optional<Size> SizeOf(const Feature& support, const Feature& drawing) {
  const QORTTRSCanonicity canonicity = support.Get(ttrs::Canonicity);
  const bool hasWidth = canonicity == QORCanonicityTabSlot || canonicity == QORCanonicityCylindricalTabSlot;
  const bool hasAngle = canonicity == QORCanonicityCone || canonicity == QORCanonicityAngularTabSlot;
  // An angle shown on a cone gives an angular dimension, while a distance shown on the same cone
  // gives none. A chamfer is taken from the drawing without a look at the canonicity.
  switch (MeasureOf(drawing)) {
    case Measure::Distance: return hasWidth ? std::optional(Size{QORZEQLinearDimension}) : std::nullopt;
    case Measure::Angle: return hasAngle ? std::optional(Size{QORZEQAngularDimension}) : std::nullopt;
    case Measure::Diameter: return SizeOfRound(canonicity, QORZEQDiameterSubType);
    case Measure::Radius: return SizeOfRound(canonicity, QORZEQRadiusSubType);
    case Measure::Chamfer: return SizeOfChamfer(drawing);
    default: return std::nullopt;
  }
}

// Limits that the user has chosen, of whatever kind, stay.
void GiveLimits(Feature& dimension, const Feature& drawing) {
  // Only numerical limits that are both 0 count as not chosen. With 0 and 0, a drawing that has
  // 0.2 and -0.1 passes these on; with 0.1 and 0 nothing is written. Limits taken over once
  // therefore also stay at the next valuation.
  const auto [upper, lower] = zeq::LimitsOf(dimension);
  if (upper != 0 || lower != 0 || dimension.Get(zeq::ValueType) != QORZEQNumericalLimits) return;
  zeq::SetLimitsOf(dimension, {drawing.Get(dim::UpperTolerance), drawing.Get(dim::LowerTolerance)});
}

bool Valuate(Feature& dimension) {
  Feature* support = zeq::DimensionedPartOf(dimension);
  const Feature* drawing = DimensionDrawingBehind(&dimension);
  // Has to come before the first write, as everything below reads the support and the drawing.
  if (!support || !drawing || HasLostGeometry(*support)) return false;
  const bool isSemantic = dimension.Is(zeq::SemanticDimensionType);
  // An oriented dimension keeps its type and subtype, and it succeeds even where SizeOf would find
  // nothing.
  if (!zeq::IsOriented(dimension)) {
    const std::optional<Size> size = SizeOf(*support, *drawing);
    // For a non-semantic dimension the answer is only whether there is a size; neither type nor
    // limits are written.
    if (!size || !isSemantic) return size.has_value();
    zeq::SetTypeOfDimension(dimension, size->type);
    dimension.Set(zeq::LinearSubType, size->subtype);
  }
  GiveLimits(dimension, *drawing);
  return true;
}

// The wall itself, for the connector of a wall and for the geometry of its thread too.
Feature* WallBehind(Feature* element) {
  // A connector is followed to its element, and that one is looked at in the same way. A null at
  // any point comes back as null.
  if (element && element->Is(ConnectorType)) return WallBehind(element->Get(connector::Element));
  Feature* source = element ? element->Get(constructed::Source) : nullptr;
  // For constructed geometry the wall is the first element of the first RGE of its source. A
  // source that has lost its geometry isn't asked for one, and the element itself is returned.
  return source && !HasLostGeometry(*source) ? Referent::Of(*RGEsOf(*source).front()).elements.front() : element;
}

}  // namespace

class DimensionGeometry : public QORIZEQDimensionGeometry {
public:
  HRESULT GetGeometricElements(QORIZEQ* dimension, QORIUnknownList** elements) override {
    const Feature* drawing = DimensionDrawingBehind(dimension);
    if (!drawing) return E_FAIL;
    std::vector<QORBaseUnknown_var> measured;
    // The order of the ends is kept. An end whose element has no measured shape is skipped, so the
    // list can be shorter than the number of ends.
    for (const Feature* end : EndsOf(*drawing))
      if (Feature* element = end->Get(dimend::Element); MeasuredShapeOf(element)) measured.emplace_back(element);
    return Give(elements, QORNew<QORIUnknownListImpl>(measured));
  }

  HRESULT GetThread(QORBaseUnknown* element, QORISpecObject** thread) override {
    const std::optional<Thread> found = ThreadOf(WallBehind(Feature::Of(element)));
    return Give(thread, found ? found->feature : nullptr);
  }
};
QOR_SERVICE(DimensionGeometry, QORIZEQDimensionGeometry)

class DimensionValuation : public QORIZEQExpertValuateFromAnnot {
public:
  HRESULT SetAnnotation(QORIZEQ* dimension) override {
    dimension_ = dimension;
    return OkIf(Feature::Of(dimension, zeq::AnyDimensionType));
  }

  HRESULT Valuate(bool* valuated, bool* toleranced) override {
    Feature* dimension = Feature::Of(dimension_, zeq::AnyDimensionType);
    // SetAnnotation stores its argument even when it reports a failure, so the type is checked
    // again here. On E_FAIL neither flag has been written.
    if (!dimension || !valuated || !toleranced) return E_FAIL;
    *valuated = *toleranced = host::Valuate(*dimension);
    // A dimension without a size is a valid answer too: S_OK with both flags false.
    return S_OK;
  }

private:
  QORIZEQ_var dimension_;
};
QOR_SERVICE(DimensionValuation, QORIZEQExpertValuateFromAnnot)

}  // namespace host
