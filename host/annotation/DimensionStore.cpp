/*
 * Declares to the store the kinds of dimension: for each a name and a base and, where it needs
 * them, the keys it adds and the function that updates it. The non-semantic and the semantic kind
 * build on one common base, and two more build on the semantic one; the coordinate dimension
 * stands apart, on the type with leaders. The two blocks group attributes under a name that code
 * can ask a feature for.
 */
#include "annotation/DimensionStore.h"

#include "annotation/CoordinateDimension.h"
#include "annotation/DimensionLimits.h"

namespace host::zeq {

const LateType AnyDimensionType{
    {.name = "QORZEQAnyDimension",
     .base = &AnnotationType,
     .keys = {&DrivingParameters, &DrivingFeature, &DrivingTolerance, &DimensionElements, &BasedTTRS, &MeasuredHole},
     .update = FollowPart}};
const LateType NonSemanticDimensionType{{.name = "QORZEQNonSemanticDimension", .base = &AnyDimensionType}};
const LateType SemanticDimensionType{
    {.name = "QORZEQSemanticDimension",
     .base = &AnyDimensionType,
     .keys = {&DimensionCode, &LinearSubType, &ValueType, &SymmetricLowerLimit, &UpperLimit, &LowerLimit,
              &TabulatedValue, &SimpleLimitType, &SimpleLimitValue, &EnvelopeCondition, &ControlRadius}}};
const LateType DimensionType{
    {.name = "QORZEQDimension", .base = &SemanticDimensionType, .keys = {&ProposedGeneralClass}, .update = FollowSize}};
const LateType BasicDimensionType{{.name = "QORZEQBasicDim", .base = &SemanticDimensionType}};
// A coordinate dimension shows the middle of its face, so to it no input is shallow.
const LateType CoordinateDimensionType{
    {.name = "QORZEQCoordDim", .base = &WithLeadersType, .update = FollowCoordinates, .shallowInput = &FeatureType}};

const Block GeneralToleranceBlock{"GeneralTolerance", {&GeneralTolerance}};
const Block ThreadBlock{"Thread", {&Pitch}};

}  // namespace host::zeq
