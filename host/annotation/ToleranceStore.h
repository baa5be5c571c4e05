#pragma once

// Semantic datums, targets, reference frames and geometric tolerances in the store. Their parts are parameters.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// Of datums and tolerances: see `TraitsMeantBy`.
inline constexpr Attribute<int> TraitsOfSupport{"TraitsOfSupport", -1};

extern const LateType DatumType;
inline constexpr PartKey LabelBloc{"LabelBloc"};
inline constexpr ListKey Targets{"Targets"};
inline constexpr Attribute<bool> OfTargets{"OfTargets"};

extern const LateType TargetType;
inline constexpr LinkKey DatumLabel{"DatumLabel"};
inline constexpr Attribute<bool> AutomaticLabel{"NomageAuto", true};
inline constexpr PartKey FreeLabel{"FreeLabel"};
inline constexpr Attribute<int> TargetForm{"TargetForm"};
inline constexpr PartKey FirstDim{"FirstDim"};
inline constexpr PartKey SecondDim{"SecondDim"};

// Each label in a box of a frame is a feature, which keeps what was typed when it names no datum, and what its last
// datum was.
extern const LateType ReferenceFrameType;
inline constexpr ChildrenKey Box1{"Box1"}, Box2{"Box2"}, Box3{"Box3"};
inline constexpr const ChildrenKey* DatumBoxes[] = {&Box1, &Box2, &Box3};
// The datums that its boxes name: through these links the frame depends on them.
inline constexpr ListKey FrameDatums{"Datums"};
extern const LateType BoxLabelType;
inline constexpr Attribute<QORUnicodeString> TypedLabel{"Label"};
inline constexpr LinkKey NamedDatum{"Datum"};
inline constexpr Attribute<int> TraitsOfDatum{"TraitsOfDatum"};

// The supports of a restricted area are the restricting surface, then the restricted one.
extern const LateType RestrictedAreaType;

// A value of a tolerance: a length, or with type 1 a text.
struct ValueKeys {
  PartKey numerical;
  PartKey tabulated;
  Attribute<int> type;
};

// "QORZEQTolerance", the base of the two that follow.
extern const LateType ToleranceType;
extern const LateType ToleranceWithoutDRFType;
inline constexpr Attribute<int> ToleranceCode{"ToleranceType"};
inline constexpr ValueKeys MainValue{PartKey("TolNumValue"), PartKey("TolTabValue"), Attribute<int>("TolValueType")};
inline constexpr Attribute<int> ZoneKind{"ZoneKind", -1};  // -1: the one that suits characteristic and support
inline constexpr Attribute<bool> FreeState{"FreeState"};
inline constexpr Attribute<int> MaterialCondition{"MaterialCondition"};
inline constexpr LinkKey ZoneDirection{"PerpendicularDirection"};
inline constexpr Attribute<bool> HasZoneDirection{"PerpendicularDirectionValuated"};
inline constexpr Attribute<bool> UnitBasis{"UnitBasis"};
inline constexpr Attribute<bool> UnitBasisSquareArea{"UnitBasisSquareArea"};
inline constexpr PartKey UnitBasisLength1{"UnitBasisLength1"};
inline constexpr PartKey UnitBasisLength2{"UnitBasisLength2"};
inline constexpr Attribute<bool> HasRestrictiveValue{"RestrictiveValue"};
inline constexpr ValueKeys RestrictiveValue{PartKey("ResNumValue"), PartKey("ResTabValue"),
                                            Attribute<int>("ResValueType")};

inline constexpr Attribute<bool> HasProjectedZone{"ProjTolZone"};
inline constexpr LinkKey ProjectedZoneReference{"ProjTolZoneReference"};
inline constexpr LinkKey Extremity1{"Extremity1"}, Extremity2{"Extremity2"};
inline constexpr LinkKey Dimension1{"Dimension1"}, Dimension2{"Dimension2"};
extern const Block ProjectedZoneBlock;
inline constexpr PartKey ProjectedZoneLength{"ProjZoneLength1"};
inline constexpr PartKey ProjectedZonePosition{"ProjZoneLength2"};

inline constexpr Attribute<bool> HasShiftedProfile{"ShiftedProf"};
extern const Block ShiftedProfileBlock;
inline constexpr ValueKeys ProfileShift{PartKey("ProfNumValue"), PartKey("ProfTabValue"),
                                        Attribute<int>("ProfTolValueType")};

extern const Block BasicDimensionsBlock;
inline constexpr ListKey BasicDimensions{"BasicDimensions"};

extern const LateType ToleranceWithDRFType;
inline constexpr LinkKey ReferenceFrame{"ReferenceFrame"};
inline constexpr Attribute<int> TangentPlane{"TangentPlane"};
inline constexpr Attribute<bool> HasRefinement{"RefinementTolerance"};
inline constexpr ValueKeys Refinement{PartKey("RefTolNumValue"), PartKey("RefTolTabValue"),
                                      Attribute<int>("RefTolValueType")};
inline constexpr Attribute<int> RefinedDatums{"RefinedDatums"};
inline constexpr ChildrenKey DatumModifiers{"DatumModifiers"};
// Holds a NamedDatum, as a label in a box does, and its MaterialCondition.
extern const LateType DatumModifierType;

}  // namespace host::zeq
