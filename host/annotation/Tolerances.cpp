#include "annotation/Tolerances.h"

#include <algorithm>

#include "annotation/Datums.h"
#include "annotation/Kinds.h"
#include "annotation/Tolerance.h"
#include "component/Text.h"
#include "drafting/FrameStore.h"
#include "parameters/ParameterStore.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

namespace Id = QORZEQKind;
using enum Where;

constexpr double NewValue = 0.1 * MetresPerMillimetre;
constexpr double NewUnitLength = 25 * MetresPerMillimetre;
constexpr double NewZoneLength = 10 * MetresPerMillimetre;
constexpr int TabulatedType = 1;

const std::vector<Characteristic> WithoutFrame{
    {{0, 1, 2}, QORSymbolStraightness, &Id::Straightness, &Id::FormFamily},
    {{3, 4}, QORSymbolStraightness, &Id::Straightness, &Id::FormFamily, Always, Always},
    {{6, 7}, QORSymbolFlatness, &Id::Flatness, &Id::FormFamily},
    {{8}, QORSymbolFlatness, &Id::Flatness, &Id::FormFamily, Always},
    {{9, 10}, QORSymbolCircularity, &Id::Circularity, &Id::FormFamily},
    {{11, 12}, QORSymbolCylindricity, &Id::Cylindricity, &Id::FormFamily},
    {{13, 14}, QORSymbolLineProfile, &Id::LineProfile, &Id::FormFamily},
    {{15, 16}, QORSymbolSurfaceProfile, &Id::SurfaceProfile, &Id::FormFamily},
    {{17, 18, 20}, QORSymbolPosition, &Id::PatternPosition, &Id::FormFamily, Always, Always, Always},
};

const std::vector<Characteristic> WithFrame{
    {{0, 1, 2, 31}, QORSymbolAngularity, &Id::Angularity, &Id::OrientationFamily, OnSize, OnAxis},
    {{3, 4, 5, 27}, QORSymbolPerpendicularity, &Id::Perpendicularity, &Id::OrientationFamily, OnSize, OnAxis, OnAxis},
    {{6, 7, 8, 28}, QORSymbolParallelism, &Id::Parallelism, &Id::OrientationFamily, OnSize, OnAxis},
    {{9, 10, 11, 12, 13, 29, 30}, QORSymbolPosition, &Id::Position, &Id::LocationFamily, OnSize, OnAxis, OnAxis},
    {{14, 15}, QORSymbolConcentricity, &Id::Concentricity, &Id::LocationFamily, Never, Always},
    {{16, 17, 18}, QORSymbolSymmetry, &Id::Symmetry, &Id::LocationFamily},
    {{19, 20}, QORSymbolLineProfile, &Id::LineProfileWithDRF, &Id::LocationFamily},
    {{21, 22}, QORSymbolSurfaceProfile, &Id::SurfaceProfileWithDRF, &Id::LocationFamily},
    {{23, 24}, QORSymbolCircularRunOut, &Id::CircularRunOut, &Id::RunOutFamily},
    {{25, 26}, QORSymbolTotalRunOut, &Id::TotalRunOut, &Id::RunOutFamily},
};

bool HasAxis(QORBaseUnknown* support) {
  const int canonicity = CanonicityOf(support);
  return ClassOf(support) == QORClassCylindrical || canonicity == QORCanonicityCone;
}

std::string Millimetres(const Feature& tolerance, const PartKey& key) {
  return FormatNumber(RealOf(tolerance.Get(key)) / MetresPerMillimetre);
}

bool IsTabulated(const Feature& tolerance, const ValueKeys& keys) { return tolerance.Get(keys.type) == TabulatedType; }

std::string ShownValue(const Feature& tolerance, const ValueKeys& keys) {
  return IsTabulated(tolerance, keys) ? TextOf(tolerance.Get(keys.tabulated)).Utf8()
                                      : Millimetres(tolerance, keys.numerical);
}

std::string Modifier(int code) { return code == QORModifierNone ? "" : " " + LetterOfModifier(code).Utf8(); }

std::string ModifiersOf(const Feature& tolerance) {
  std::string text;
  if (Admits(tolerance, &Characteristic::materialCondition)) text += Modifier(tolerance.Get(MaterialCondition));
  if (tolerance.Get(FreeState)) text += Modifier(QORModifierFreeState);
  if (tolerance.Get(TangentPlane) == 1) text += Modifier(QORModifierTangentPlane);
  if (tolerance.Get(HasProjectedZone))
    text += Concat(Modifier(QORModifierProjectedZone), " ", Millimetres(tolerance, ProjectedZoneLength));
  if (tolerance.Get(HasShiftedProfile)) {
    const std::string shift = ShownValue(tolerance, ProfileShift);
    text += Concat(" UZ", shift.starts_with('-') ? "" : "+", shift);
  }
  return text;
}

std::string UnitBasisOf(const Feature& tolerance) {
  if (!tolerance.Get(UnitBasis)) return "";
  const std::string first = " /" + Millimetres(tolerance, UnitBasisLength1);
  return tolerance.Get(UnitBasisSquareArea) ? first + "x" + Millimetres(tolerance, UnitBasisLength2) : first;
}

Texts BoxesOf(const Feature& tolerance, int count) {
  const Feature* frame = tolerance.Get(ReferenceFrame);
  Texts boxes;
  for (int box = 0; frame && box < count; ++box) {
    std::vector<std::string> labels;
    for (const Feature* label : frame->Items(*Boxes[box])) {
      const Feature* modifier = ModifierOfDatum(tolerance, label->Get(NamedDatum));
      labels.push_back(Concat(ShownLabelOf(*label), modifier ? Modifier(modifier->Get(MaterialCondition)) : ""));
    }
    if (!labels.empty()) boxes.emplace_back(Join(labels, "-"));
  }
  return boxes;
}

FrameLine LineOf(const Feature& tolerance, const ValueKeys& keys, const std::string& unitBasis, int boxCount) {
  const char* sign = ZoneKindOf(tolerance) == QORZEQCylindricalZone ? "Ø" : "";
  return {CharacteristicOf(tolerance).symbol,
          Concat(sign, ShownValue(tolerance, keys), ModifiersOf(tolerance), unitBasis), BoxesOf(tolerance, boxCount),
          IsTabulated(tolerance, keys)};
}

}  // namespace

const Characteristic* FindCharacteristic(const LateType& type, int code) {
  for (const Characteristic& each : type.IsKindOf(ToleranceWithDRFType) ? WithFrame : WithoutFrame)
    if (std::ranges::count(each.codes, code)) return &each;
  return nullptr;
}

const Characteristic& CharacteristicOf(const Feature& tolerance) {
  static const Characteristic unknown{{}, QORSymbolNone, &Id::Annotation, &Id::Annotation};
  const Characteristic* found = FindCharacteristic(tolerance.Type(), tolerance.Get(ToleranceCode));
  return found ? *found : unknown;
}

bool Admits(const Feature& tolerance, Where Characteristic::*what) {
  switch (CharacteristicOf(tolerance).*what) {
    case Always: return true;
    case OnAxis: return HasAxis(TypicalMemberOf(MainSupportOf(tolerance)));
    case OnSize: return IsFeatureOfSize(TypicalMemberOf(MainSupportOf(tolerance)));
    default: return false;
  }
}

bool TakesBasicDimensions(const Feature& annotation) {
  constexpr std::array Located{QORSymbolLineProfile, QORSymbolSurfaceProfile, QORSymbolPosition, QORSymbolAngularity};
  return annotation.Is(ReferenceFrameType) ||
         (annotation.Is(ToleranceType) && std::ranges::count(Located, CharacteristicOf(annotation).symbol));
}

void CompleteValue(Feature& tolerance, const ValueKeys& keys, double metres) {
  SetLength(tolerance, keys.numerical, metres);
  SetText(tolerance, keys.tabulated, {});
}

void CompleteTolerance(Feature& tolerance, int code) {
  tolerance.Set(ToleranceCode, code);
  CompleteValue(tolerance, MainValue, NewValue);
  CompleteValue(tolerance, RestrictiveValue, NewValue);
  if (tolerance.Is(ToleranceWithDRFType)) CompleteValue(tolerance, Refinement, NewValue);
  SetLength(tolerance, UnitBasisLength1, NewUnitLength);
  SetLength(tolerance, UnitBasisLength2, NewUnitLength);
}

void CompleteProjectedZone(Feature& tolerance) {
  SetLength(tolerance, ProjectedZoneLength, NewZoneLength);
  SetLength(tolerance, ProjectedZonePosition, 0);
}

int ZoneKindOf(const Feature& tolerance) {
  if (tolerance.Find(ZoneKind)) return tolerance.Get(ZoneKind);
  return Admits(tolerance, &Characteristic::cylindricalZone) ? QORZEQCylindricalZone : QORZEQOwnZone;
}

Feature* ModifierOfDatum(const Feature& tolerance, const Feature* datum) {
  for (Feature* modifier : tolerance.Items(DatumModifiers))
    if (datum && modifier->Get(NamedDatum) == datum) return modifier;
  return nullptr;
}

int RefinedBoxCountOf(const Feature& tolerance) {
  return std::min<int>(tolerance.Get(RefinedDatums), BoxesOf(tolerance, std::size(Boxes)).size());
}

void RedrawTolerance(Feature& tolerance) {
  Feature* drawing = Feature::Of(tolerance.Get(Drawing), FrameDrawingType);
  if (!drawing) return;
  const bool isRestricted = tolerance.Get(HasRestrictiveValue);
  FrameLines lines{LineOf(tolerance, MainValue, isRestricted ? "" : UnitBasisOf(tolerance), std::size(Boxes))};
  if (isRestricted) lines.push_back(LineOf(tolerance, RestrictiveValue, UnitBasisOf(tolerance), 0));
  if (tolerance.Get(HasRefinement)) lines.push_back(LineOf(tolerance, Refinement, "", RefinedBoxCountOf(tolerance)));

  const QORUnicodeString before = TextOfDrawing(*drawing);
  WriteFrame(*drawing, lines);
  if (TextOfDrawing(*drawing) != before) tolerance.Announce(Change::Modified);
}

}  // namespace host::zeq
