/*
 * Turns the stored values of a tolerance into the lines of its drawn frame, and tells other code
 * what the tolerance may carry on its support. The stored code picks a table row through
 * CharacteristicOf, and Admits tests one field of that row against the traits of the support.
 * RedrawTolerance first brings the zone sketch and the datum modifiers up to date, then builds one
 * to three lines with LineOf, which relies on those modifiers. The lines are worked out anew at
 * each redraw. Lengths are set in metres but read and written out from millimetres.
 */
#include "annotation/Tolerances.h"

#include <algorithm>
#include <cmath>

#include "annotation/AlongZone.h"
#include "annotation/CountedFeatures.h"
#include "annotation/Datums.h"
#include "annotation/Kinds.h"
#include "annotation/Standards.h"
#include "annotation/Tolerance.h"
#include "annotation/ToleranceZoneStore.h"
#include "annotation/Traits.h"
#include "component/Text.h"
#include "drafting/FrameStore.h"
#include "parameters/ParameterStore.h"
#include "parameters/Units.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

namespace Id = QORZEQKind;
using enum Where;

// What a new tolerance begins with is a round number in the user's unit.
struct Proposal {
  double millimetres, inches;

  // Gives metres, by the unit in use at the moment of conversion, so a proposal can be passed
  // wherever metres are expected. In inches NewValue becomes 0.004 × 0.0254 = 0.0001016 m, in
  // millimetres 0.1 × 0.001 = 0.0001 m.
  operator double() const {
    const QORLengthUnit& unit = DrawnLengthUnit();
    return (unit.symbol == "in" ? inches : millimetres) * unit.metres;
  }
};
constexpr Proposal NewValue{0.1, 0.004}, NewUnitLength{25, 1}, NewZoneLength{10, 0.4};
constexpr int TabulatedType = 1;

// clang-format off
const std::vector<Characteristic> WithoutFrame{
    {.codes = {0, 1, 2}, .symbol = QORSymbolStraightness, .identifier = &Id::Straightness, .family = &Id::FormFamily,
     .middle = OnWidth, .direction = OnPlane, .basis = Basis::Length, .directionRequired = true},
    {.codes = {3, 4}, .symbol = QORSymbolStraightness, .identifier = &Id::Straightness, .family = &Id::FormFamily,
     .middle = Always, .materialCondition = Always, .cylindricalZone = Always, .direction = Always,
     .basis = Basis::Length},
    {.codes = {6, 7}, .symbol = QORSymbolFlatness, .identifier = &Id::Flatness, .family = &Id::FormFamily,
     .middle = OnMiddle, .basis = Basis::Area},
    {.codes = {8}, .symbol = QORSymbolFlatness, .identifier = &Id::Flatness, .family = &Id::FormFamily,
     .middle = Always, .materialCondition = Always, .basis = Basis::Area},
    {.codes = {9, 10}, .symbol = QORSymbolCircularity, .identifier = &Id::Circularity, .family = &Id::FormFamily},
    {.codes = {11, 12}, .symbol = QORSymbolCylindricity, .identifier = &Id::Cylindricity, .family = &Id::FormFamily},
    {.codes = {13, 14}, .symbol = QORSymbolLineProfile, .identifier = &Id::LineProfile, .family = &Id::FormFamily,
     .middle = OnMiddle, .direction = Always, .basis = Basis::Length},
    {.codes = {15, 16}, .symbol = QORSymbolSurfaceProfile, .identifier = &Id::SurfaceProfile, .family = &Id::FormFamily,
     .middle = OnMiddle, .basis = Basis::Area},
    {.codes = {17, 18, 20}, .symbol = QORSymbolPosition, .identifier = &Id::PatternPosition, .family = &Id::FormFamily,
     .middle = Always, .materialCondition = Always, .cylindricalZone = OnAxis, .projectedZone = OnAxis,
     .direction = OnAxis},
};

// The codes start again from 0 here: 9 is circularity in the table above and position in this one.
// Within one table a code may stand in one row only, because the search stops at the first match.
const std::vector<Characteristic> WithFrame{
    {.codes = {0, 1, 2, 31}, .symbol = QORSymbolAngularity, .identifier = &Id::Angularity,
     .family = &Id::OrientationFamily, .middle = OnSize, .materialCondition = OnSize, .cylindricalZone = OnAxis,
     .direction = OnAxis, .tangentPlane = OnPlane, .datumModifiers = true},
    {.codes = {3, 4, 5, 27}, .symbol = QORSymbolPerpendicularity, .identifier = &Id::Perpendicularity,
     .family = &Id::OrientationFamily, .middle = OnSize, .materialCondition = OnSize, .cylindricalZone = OnAxis,
     .projectedZone = OnAxis, .direction = OnAxis, .tangentPlane = OnPlane, .datumModifiers = true},
    {.codes = {6, 7, 8, 28}, .symbol = QORSymbolParallelism, .identifier = &Id::Parallelism,
     .family = &Id::OrientationFamily, .middle = OnSize, .materialCondition = OnSize, .cylindricalZone = OnAxis,
     .direction = OnAxis, .tangentPlane = OnPlane, .datumModifiers = true},
    {.codes = {9, 10, 11, 12, 13, 29, 30}, .symbol = QORSymbolPosition, .identifier = &Id::Position,
     .family = &Id::LocationFamily, .middle = OnSize, .materialCondition = OnSize, .cylindricalZone = OnAxis,
     .projectedZone = OnAxis, .direction = OnAxis, .datumModifiers = true, .composite = true},
    {.codes = {14, 15}, .symbol = QORSymbolConcentricity, .identifier = &Id::Concentricity,
     .family = &Id::LocationFamily, .middle = Always, .materialCondition = OnSize, .cylindricalZone = Always,
     .datumModifiers = true},
    {.codes = {16, 17, 18}, .symbol = QORSymbolSymmetry, .identifier = &Id::Symmetry, .family = &Id::LocationFamily,
     .middle = Always, .materialCondition = OnSize, .datumModifiers = true},
    {.codes = {19, 20}, .symbol = QORSymbolLineProfile, .identifier = &Id::LineProfileWithDRF,
     .family = &Id::LocationFamily, .middle = OnMiddle, .direction = Always, .basis = Basis::Length,
     .directionRequired = true, .datumModifiers = true, .composite = true},
    {.codes = {21, 22}, .symbol = QORSymbolSurfaceProfile, .identifier = &Id::SurfaceProfileWithDRF,
     .family = &Id::LocationFamily, .middle = OnMiddle, .basis = Basis::Area, .datumModifiers = true,
     .composite = true},
    {.codes = {23, 24}, .symbol = QORSymbolCircularRunOut, .identifier = &Id::CircularRunOut,
     .family = &Id::RunOutFamily},
    {.codes = {25, 26}, .symbol = QORSymbolTotalRunOut, .identifier = &Id::TotalRunOut, .family = &Id::RunOutFamily},
};

// Under ASME these two always hold regardless of feature size.
const std::vector<Characteristic> OtherwiseUnderAsme{
    {.codes = {14, 15}, .symbol = QORSymbolConcentricity, .identifier = &Id::Concentricity,
     .family = &Id::LocationFamily, .middle = Always, .cylindricalZone = Always},
    {.codes = {16, 17, 18}, .symbol = QORSymbolSymmetry, .identifier = &Id::Symmetry, .family = &Id::LocationFamily,
     .middle = Always},
};
// clang-format on

bool Offers(int traits, Where where) {
  // OnMiddle ends in the default, like Never: it speaks of supports that are themselves an axis or
  // middle plane, which these traits aren't asked about. OnWidth wants a size without an axis, so
  // a support with both is refused.
  switch (where) {
    case Always: return true;
    case OnAxis: return traits & WithAxis;
    case OnSize: return traits & WithSize;
    case OnPlane: return traits & Flat;
    case OnWidth: return traits & WithSize && !(traits & WithAxis);
    default: return false;
  }
}

std::string LengthText(const Feature& tolerance, const PartKey& key) {
  return DrawnLength(MillimetresOf(tolerance.Get(key)));
}

// A tabulated value is shown as the typed text, untouched; only a numerical one passes through the
// drawn unit.
std::string ShownValue(const Feature& tolerance, const ValueKeys& keys) {
  return IsTabulated(tolerance, keys) ? TextOf(tolerance.Get(keys.tabulated)).Utf8()
                                      : LengthText(tolerance, keys.numerical);
}

// The leading space is part of the result, so that callers can append modifiers one after another
// and an absent one leaves no gap.
std::string Modifier(int code) { return code == QORModifierNone ? "" : " " + LetterOfModifier(code).Utf8(); }

// How much of the zone lies outside the material; nothing for a zone that has left the profile or has no known width.
std::optional<std::string> WidthOutside(const Feature& tolerance, const ValueKeys& keys) {
  // A tabulated shift is text that can't be added to a width, so it is shown as it stands, before
  // the width is looked at.
  if (IsTabulated(tolerance, ProfileShift)) return ShownValue(tolerance, ProfileShift);
  const double half = MillimetresOf(tolerance.Get(keys.numerical)) / 2;
  const double offset = MillimetresOf(tolerance.Get(ProfileShift.numerical));
  // With a width of 0.4 a shift of 0.1 leaves 0.2 + 0.1 = 0.3 outside, and one of -0.2 leaves 0. A
  // shift of 0.3 exceeds the half width of 0.2, so there is no answer. The small margin keeps a
  // shift of exactly half the width from being lost to rounding.
  if (IsTabulated(tolerance, keys) || std::abs(offset) > half + QORFunctionEpsg()) return std::nullopt;
  return DrawnLength(half + offset);
}

// ISO writes how far the middle of the zone is offset, ASME how much of the zone lies outside.
std::string ShiftOf(const Feature& tolerance, const ValueKeys& keys) {
  if (FollowsAsme(tolerance)) {
    const std::optional<std::string> outside = WidthOutside(tolerance, keys);
    return outside ? Concat(Modifier(QORModifierUnequal), " ", *outside) : "";
  }
  // A negative offset brings its own minus sign, so only the others, zero and tabulated text
  // included, are given a plus.
  const std::string offset = ShownValue(tolerance, ProfileShift);
  return Concat(" UZ", offset.starts_with('-') ? "" : "+", offset);
}

std::string ProjectedZoneOf(const Feature& tolerance) {
  // The switch alone isn't enough: it can still be on after the tolerance has moved to a support
  // that admits no projected zone.
  const bool isProjected = tolerance.Get(HasProjectedZone) && Admits(tolerance, &Characteristic::projectedZone);
  return isProjected ? Concat(Modifier(QORModifierProjectedZone), " ", LengthText(tolerance, ProjectedZoneLength)) : "";
}

// Pasted or reconnected, a tolerance may hold modifiers that its new geometry has no use for. In ISO 1101 the material
// condition follows the projected zone, in ASME Y14.5 it precedes it. The free state is last in both.
std::string ModifiersOf(const Feature& tolerance, const ValueKeys& keys) {
  // The order of the appends is the order in the frame. The projected zone is tried on both sides
  // of the material condition, but under opposite tests, so it is written once at most.
  std::string text;
  if (tolerance.Get(HasShiftedProfile)) text += ShiftOf(tolerance, keys);
  if (tolerance.Get(TangentPlane) == 1 && Admits(tolerance, &Characteristic::tangentPlane))
    text += Modifier(QORModifierTangentPlane);
  if (!FollowsAsme(tolerance)) text += ProjectedZoneOf(tolerance);
  if (Admits(tolerance, &Characteristic::materialCondition))
    text += Modifier(ConditionWrittenFor(tolerance, tolerance));
  if (FollowsAsme(tolerance)) text += ProjectedZoneOf(tolerance);
  if (tolerance.Get(FreeState)) text += Modifier(QORModifierFreeState);
  return text;
}

// Gives "/25" for a length of 25, and "/25x10" for an area of 25 by 10. For a square area the
// second key is the first one again, which gives "/25x25".
std::string UnitBasisOf(const Feature& tolerance) {
  if (!tolerance.Get(UnitBasis)) return "";
  const std::string first = "/" + LengthText(tolerance, UnitBasisLength1);
  const PartKey* second = SecondUnitLengthOf(tolerance);
  return second ? first + "x" + LengthText(tolerance, *second) : first;
}

// A modifier belongs to the label of its datum or, when the datum has gone, to the label that the datum had.
bool BelongsTo(const Feature& modifier, const Feature& boxLabel) {
  // While the datum exists it is compared by identity, so another datum with the same label
  // doesn't match.
  const Feature* datum = modifier.Get(NamedDatum);
  return datum ? boxLabel.Get(NamedDatum) == datum : ShownLabelOf(boxLabel) == modifier.Get(TypedLabel);
}

// A datum that has gone may have been replaced by another one with its label.
void FollowModifiedDatums(const Feature& tolerance) {
  const Feature* frame = tolerance.Get(ReferenceFrame);
  for (Feature* modifier : tolerance.Items(DatumModifiers)) {
    // Without a frame, or without a matching label in it, the modifier keeps the datum it had.
    if (const Feature* label = frame ? LabelModifiedBy(*modifier, *frame) : nullptr)
      modifier->Set(NamedDatum, label->Get(NamedDatum));
    // Comes after the datum has been set, so that the label noted is the current one. It is what
    // BelongsTo falls back on once the datum is gone.
    modifier->Set(TypedLabel, ShownLabelOf(*modifier));
  }
}

// Modifiers stay stored when the characteristic has no use for them, and are merely not written.
// If several belong to one label, the first counts.
std::string DatumModifierOf(const Feature& tolerance, const Feature& boxLabel) {
  if (!CharacteristicOf(tolerance).datumModifiers) return "";
  for (const Feature* modifier : tolerance.Items(DatumModifiers))
    if (BelongsTo(*modifier, boxLabel)) return Modifier(ConditionWrittenFor(tolerance, *modifier));
  return "";
}

// The first `count` boxes that are filled.
Texts BoxesOf(const Feature& tolerance, int count) {
  const Feature* frame = tolerance.Get(ReferenceFrame);
  Texts boxes;
  // Empty boxes are passed over without being counted: with the first and third filled, a count of
  // 2 gives both. Without a frame, or for a count of 0, the result is empty.
  for (int box = 0; frame && box < std::ssize(DatumBoxes) && std::ssize(boxes) < count; ++box) {
    std::vector<std::string> labels;
    for (const Feature* label : frame->Items(*DatumBoxes[box]))
      labels.push_back(Concat(ShownLabelOf(*label), DatumModifierOf(tolerance, *label)));
    // Labels that share a box form one common datum, so A and B become "A-B", each with its own
    // modifier before the hyphen.
    if (!labels.empty()) boxes.emplace_back(Join(labels, "-"));
  }
  return boxes;
}

// Parallel to a face, square to another axis or at an angle, an axis can still turn: its zone lies between two planes.
// A second datum may tell the rest.
bool LetsAxisTurn(const Feature& tolerance) {
  const Feature* frame = tolerance.Get(ReferenceFrame);
  // Asking for two boxes is enough to tell exactly one from more. A box with several labels still
  // counts as one.
  if (!frame || BoxesOf(tolerance, 2).size() != 1) return false;
  const auto isAxis = [](const Feature* label) { return TraitsNamedBy(*label) & WithAxis; };
  // The class is a number held in multiples of FirstClass, so it is divided out and compared
  // whole, whereas WithAxis is tested as a flag.
  const auto isPlane = [](const Feature* label) { return TraitsNamedBy(*label) / FirstClass == QORClassPlanar; };
  const Features labels = BoxLabelsOf(*frame);
  const bool namesAxis = std::ranges::any_of(labels, isAxis), namesPlane = std::ranges::any_of(labels, isPlane);
  switch (CharacteristicOf(tolerance).symbol) {
    case QORSymbolParallelism: return namesPlane;
    case QORSymbolPerpendicularity: return namesAxis;
    case QORSymbolAngularity: return namesPlane || namesAxis;
    default: return false;
  }
}

// The centre of a sphere is located within a sphere.
const char* ZoneSignOf(const Feature& tolerance) {
  const QORToleranceSymbol symbol = CharacteristicOf(tolerance).symbol;
  const bool locates = symbol == QORSymbolPosition || symbol == QORSymbolConcentricity;
  // Tested before the zone kind, so a spherical support gets its sign whatever kind of zone has
  // been chosen.
  if (locates && TraitsMeantBy(tolerance) & Spherical) return "SØ";
  return ZoneKindOf(tolerance) == QORZEQCylindricalZone ? "Ø" : "";
}

// The unit basis and the number of boxes come from the caller because they differ between the
// lines of one frame; the symbol, zone sign and modifiers are worked out alike for all of them.
FrameLine LineOf(const Feature& tolerance, const ValueKeys& keys, const std::string& unitBasis, int boxCount) {
  return {CharacteristicOf(tolerance).symbol,
          Concat(ZoneSignOf(tolerance), ShownValue(tolerance, keys), unitBasis, ModifiersOf(tolerance, keys)),
          BoxesOf(tolerance, boxCount), IsTabulated(tolerance, keys)};
}

}  // namespace

// The type has to choose the table, since codes overlap: 3 is straightness without a frame and
// perpendicularity with one. The pointer leads into a constant table and isn't owned by the
// caller.
const Characteristic* FindCharacteristic(const LateType& type, int code) {
  for (const Characteristic& each : type.IsKindOf(ToleranceWithDRFType) ? WithFrame : WithoutFrame)
    if (std::ranges::count(each.codes, code)) return &each;
  return nullptr;
}

const Characteristic& CharacteristicOf(const Feature& tolerance) {
  // Stands in for an unknown code, so that callers needn't check for null. Its fields are left at
  // Never, hence it admits nothing.
  static const Characteristic unknown{{}, QORSymbolNone, &Id::Annotation, &Id::Annotation};
  const Characteristic* found = FindCharacteristic(tolerance.Type(), tolerance.Get(ToleranceCode));
  if (!found) return unknown;
  // Only concentricity and symmetry are found here. Under ASME their replacement rows admit no
  // material condition and no datum modifiers, so those stored on the tolerance drop out of the
  // frame without being deleted.
  const auto other = std::ranges::find(OtherwiseUnderAsme, found->symbol, &Characteristic::symbol);
  return other != OtherwiseUnderAsme.end() && FollowsAsme(tolerance) ? *other : *found;
}

bool Admits(const Feature& tolerance, Where Characteristic::*what) {
  return Offers(TraitsMeantBy(tolerance), CharacteristicOf(tolerance).*what);
}

// Asks the main support directly, where Admits goes by the traits that the tolerance is meant to
// have. The two can differ once the geometry has changed.
bool StillAdmits(const Feature& tolerance, Where Characteristic::*what) {
  return Offers(TraitsOf(MainSupportOf(tolerance)), CharacteristicOf(tolerance).*what);
}

bool TakesBasicDimensions(const Feature& annotation) {
  constexpr std::array Located{QORSymbolLineProfile, QORSymbolSurfaceProfile, QORSymbolPosition, QORSymbolAngularity};
  return annotation.Is(ReferenceFrameType) ||
         (annotation.Is(ToleranceType) && std::ranges::count(Located, CharacteristicOf(annotation).symbol));
}

// Clears the tabulated text along with setting the number, but leaves the type key alone, so this
// doesn't switch a tabulated value to a numerical one.
void CompleteValue(Feature& tolerance, const ValueKeys& keys, double metres) {
  SetLength(tolerance, keys.numerical, metres);
  SetText(tolerance, keys.tabulated, {});
}

// The restrictive value, the refinement and the unit lengths are filled although their switches
// aren't set here, so that turning one on later finds a usable value. Only tolerances with a
// reference frame have a refinement.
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
  // A position of 0 starts the zone right at its origin.
  SetLength(tolerance, ProjectedZonePosition, 0);
}

bool IsTabulated(const Feature& tolerance, const ValueKeys& keys) { return tolerance.Get(keys.type) == TabulatedType; }

// For a square area this is the key of the first length, not a copy of its value, so both sides
// follow one stored number. The stored second length is then ignored.
const PartKey* SecondUnitLengthOf(const Feature& tolerance) {
  if (CharacteristicOf(tolerance).basis != Basis::Area) return nullptr;
  return tolerance.Get(UnitBasisSquareArea) ? &UnitBasisLength1 : &UnitBasisLength2;
}

// A directed zone needs its direction, and a cylindrical one an axis.
int ZoneKindOf(const Feature& tolerance) {
  const int chosen = tolerance.Get(ZoneKind);
  const bool isDirected = chosen == QORZEQDirectedZone || chosen == QORZEQDirectedZoneWithDRF;
  // A directed zone that has lost its direction isn't kept; it falls through to the kind that the
  // support calls for.
  if (chosen == QORZEQOwnZone || (isDirected && tolerance.Get(HasZoneDirection))) return chosen;
  // A stored cylindrical kind isn't taken at its word but derived again: on an axis with a single
  // planar datum, parallelism gets its own zone instead, because the axis can still turn.
  const bool isRound = Admits(tolerance, &Characteristic::cylindricalZone) && !LetsAxisTurn(tolerance);
  return isRound ? QORZEQCylindricalZone : QORZEQOwnZone;
}

Feature* ModifierOfDatum(const Feature& tolerance, const Feature* datum) {
  // The check for null matters: modifiers whose datum has gone hold null too, and would otherwise
  // match a null datum. Unlike BelongsTo, this doesn't fall back on labels.
  for (Feature* modifier : tolerance.Items(DatumModifiers))
    if (datum && modifier->Get(NamedDatum) == datum) return modifier;
  return nullptr;
}

// The condition is read from the bearer, but the standard is asked of the tolerance, so its datum
// modifiers follow the same rule as the tolerance itself.
int ConditionWrittenFor(const Feature& tolerance, const Feature& bearer) {
  const int condition = bearer.Get(MaterialCondition);
  return condition == QORModifierNoActualSize && !WritesNoActualSize(tolerance) ? QORModifierNone : condition;
}

// Under ASME every line in use must fit the shift. With a main value of 0.4, a restrictive value
// of 0.1 and a shift of 0.1, the main line fits (0.2) but the restrictive one doesn't (0.05), so
// the answer is false. Lines that are switched off aren't looked at.
bool WritesShift(const Feature& tolerance) {
  const auto fits = [&](const ValueKeys& keys) { return WidthOutside(tolerance, keys).has_value(); };
  return !FollowsAsme(tolerance) ||
         (fits(MainValue) && (!tolerance.Get(HasRestrictiveValue) || fits(RestrictiveValue)) &&
          (!tolerance.Get(HasRefinement) || fits(Refinement)));
}

const Feature* LabelModifiedBy(const Feature& modifier, const Feature& frame) {
  // Goes through the labels in the order of the boxes, so the first match wins when a datum is
  // named twice.
  for (const Feature* label : BoxLabelsOf(frame))
    if (BelongsTo(modifier, *label)) return label;
  return nullptr;
}

int RefinedBoxCountOf(const Feature& tolerance) {
  // The stored count may exceed what the frame still holds: 3 refined datums with only two boxes
  // filled give 2.
  return std::min<int>(tolerance.Get(RefinedDatums), BoxesOf(tolerance, std::size(DatumBoxes)).size());
}

void RedrawTolerance(Feature& tolerance) {
  // Both steps come before the test for a drawing, so the sketch and the modifiers are kept up
  // even without one. The modifiers must also be settled before the lines are built, since the
  // boxes look them up by datum or label.
  FollowProjectedZone(tolerance);
  FollowModifiedDatums(tolerance);
  Feature* drawing = Feature::Of(tolerance.Get(Drawing), FrameDrawingType);
  if (!drawing) return;
  const bool isRestricted = tolerance.Get(HasRestrictiveValue);
  // The unit basis is written once: on the main line or, if there is a restrictive value, on that
  // line instead. The restrictive line gets no boxes, as the datums already stand in the main one.
  FrameLines lines{LineOf(tolerance, MainValue, isRestricted ? "" : UnitBasisOf(tolerance), std::size(DatumBoxes))};
  if (isRestricted) lines.push_back(LineOf(tolerance, RestrictiveValue, UnitBasisOf(tolerance), 0));
  if (tolerance.Get(HasRefinement)) lines.push_back(LineOf(tolerance, Refinement, "", RefinedBoxCountOf(tolerance)));

  // Has to be taken before the frame is overwritten, as it is what the new text is compared with.
  const QORUnicodeString before = TextOfDrawing(*drawing);
  WriteFrame(*drawing, lines);
  CountFeatures(tolerance);
  PointAlongZone(tolerance);
  // Compared after the last step that works on the tolerance, and announced only when the text
  // differs, so a redraw with the same outcome doesn't report a modification.
  if (TextOfDrawing(*drawing) != before) tolerance.Announce(Change::Modified);
}

}  // namespace host::zeq
