#include "annotation/MemberView.h"
#include "annotation/ToleranceOptions.h"
#include "annotation/Tolerances.h"
#include "component/Registration.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

bool HasSize(const Feature* datum) { return datum && IsFeatureOfSize(TypicalMemberOf(MainSupportOf(*datum))); }

QORZEQApplicability Applicability(bool isKnown, bool hasSize) {
  using enum QORZEQApplicability;
  return !isKnown ? None : hasSize ? Applicable : NeedsSize;
}

// The normal of a plane, the direction of an axis; nothing for anything else.
std::optional<QORMathVector> DirectionOf(const Feature* ttrs) {
  const QORRGEObject geometry = ttrs ? ReferenceOf(*ttrs) : QORRGEObject();
  if (geometry.kind == QORRGEObject::Planar) return geometry.plane.GetNormal();
  if (geometry.HasLine() && geometry.kind != QORRGEObject::Complex) return geometry.line.GetDirection();
  return std::nullopt;
}

}  // namespace

class ToleranceKindView : public MemberView, public QORIZEQToleranceKind {
public:
  QORZEQToleranceOptions GetOptions() override {
    const Characteristic& kind = CharacteristicOf(Self());
    const auto admits = [&](Where Characteristic::*what) { return Admits(Self(), what); };
    const Feature* frame = Self().Get(ReferenceFrame);
    QORZEQToleranceOptions options{
        .feature = Applicability(kind.materialCondition != Where::Never, admits(&Characteristic::materialCondition)),
        .datums = Applicability(kind.datumModifiers, frame && std::ranges::any_of(frame->Items(FrameDatums), HasSize)),
        .tangentPlane = admits(&Characteristic::tangentPlane),
        .cylindricalZone = admits(&Characteristic::cylindricalZone),
        .direction = admits(&Characteristic::direction),
        .directionRequired = kind.directionRequired && admits(&Characteristic::direction),
        .composite = kind.composite,
        .unitBasis = kind.basis != Basis::None,
        .areaUnitBasis = kind.basis == Basis::Area,
        .projectedZone = admits(&Characteristic::projectedZone),
        .shiftedProfile = kind.symbol == QORSymbolSurfaceProfile,
    };
    const bool isANSI = Self().Father() && Self().Father()->Get(Standard) == "ANSI";
    options.noActualSize = isANSI && (options.AllowsMaterialCondition() || options.AllowsDatumModifiers());
    return options;
  }

  bool IsDatumModifierAccepted(QORIZEQ* datum) override {
    return CharacteristicOf(Self()).datumModifiers && HasSize(Feature::Of(datum, DatumType));
  }

  // The direction of a line profile says in which planes its lines are taken, and any will do.
  bool IsDirectionAccepted(QORITTRS* direction) override {
    const std::optional<QORMathVector> picked = DirectionOf(Feature::Of(direction, TTRSType));
    const std::optional<QORMathVector> own = DirectionOf(TypicalMemberOf(MainSupportOf(Self())));
    return picked && (CharacteristicOf(Self()).symbol == QORSymbolLineProfile || !own || !own->IsParallel(*picked));
  }
};
QOR_EXTENSION(ToleranceKindView, "QORZEQTolerance", QORIZEQToleranceKind)

}  // namespace host::zeq
