#pragma once

// Dimensions in the store, as annotations. Their parts are parameters.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// "QORZEQAnyDimension", the base of the non-semantic, the semantic and the basic dimension.
extern const LateType AnyDimensionType;
extern const LateType NonSemanticDimensionType;
inline constexpr ListKey DrivingParameters{"DrivingParameters"};
inline constexpr LinkKey DrivingFeature{"DrivingFeature"};
// That of the first parameter, as the dimension has last met it.
inline constexpr Attribute<Reals> DrivingTolerance{"DrivingTolerance"};
inline constexpr ListKey DimensionElements{"Elements"};
inline constexpr LinkKey BasedTTRS{"BasedTTRS"};
// The hole, or the pattern of holes, one of whose widths it measures.
inline constexpr LinkKey MeasuredHole{"MeasuredHole"};

// "QORZEQSemanticDimension", the base of the two that follow.
extern const LateType SemanticDimensionType;
extern const LateType DimensionType;
extern const LateType BasicDimensionType;
inline constexpr Attribute<int> DimensionCode{"DimensionType", 1};
inline constexpr Attribute<int> LinearSubType{"LinearDimSubType"};
inline constexpr Attribute<int> ValueType{"ValueType"};
inline constexpr Attribute<bool> SymmetricLowerLimit{"SymetricLowerLimit"};
inline constexpr PartKey UpperLimit{"UpperLimit"};
inline constexpr PartKey LowerLimit{"LowerLimit"};
inline constexpr PartKey TabulatedValue{"TabulatedValue"};
inline constexpr Attribute<int> SimpleLimitType{"SimpleLimitType"};
inline constexpr PartKey SimpleLimitValue{"SimpleLimitValue"};
inline constexpr Attribute<bool> EnvelopeCondition{"EnvelopCondition"};
inline constexpr Attribute<bool> ControlRadius{"ControlRadius"};

inline constexpr Attribute<int> ProposedGeneralClass{"TolGeneralProposed", -1};
extern const Block GeneralToleranceBlock;
inline constexpr Attribute<QORUnicodeString> GeneralTolerance{"TolGeneralString"};
extern const Block ThreadBlock;
inline constexpr Attribute<bool> Pitch{"Pitch"};

extern const LateType CoordinateDimensionType;

}  // namespace host::zeq
