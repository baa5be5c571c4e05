#include "annotation/ToleranceStore.h"

#include "annotation/AreaRelation.h"
#include "annotation/Datums.h"
#include "annotation/Tolerances.h"

namespace host::zeq {

const LateType DatumType{{.name = "QORZEQDatum",
                          .base = &WithLeadersType,
                          .keys = {&TraitsOfSupport, &LabelBloc, &Targets, &OfTargets},
                          .update = RedrawDatum}};
const LateType TargetType{{.name = "QORZEQTarget",
                           .base = &WithLeadersType,
                           .keys = {&DatumLabel, &AutomaticLabel, &FreeLabel, &TargetForm, &FirstDim, &SecondDim},
                           .update = RedrawTarget}};

const LateType ReferenceFrameType{{.name = "QORZEQReferenceFrame",
                                   .base = &AnnotationType,
                                   .keys = {&Box1, &Box2, &Box3, &FrameDatums},
                                   .update = FollowDatums}};
const LateType BoxLabelType{{.name = "QORZEQBoxLabel", .keys = {&TypedLabel, &NamedDatum, &TraitsOfDatum}}};

const LateType RestrictedAreaType{
    {.name = "QORZEQRestrictedArea", .base = &AnnotationType, .removing = [](Feature& area) {
       LeaveAnnotationsBehind(area);
       const auto removeAnnotation = AnnotationType.Inherited(&LateType::Declaration::removing);
       removeAnnotation(area);
     }}};

const LateType ToleranceType{{.name = "QORZEQTolerance",
                              .base = &WithLeadersType,
                              .keys = {&TraitsOfSupport,
                                       &ToleranceCode,
                                       &MainValue.numerical,
                                       &MainValue.tabulated,
                                       &MainValue.type,
                                       &ZoneKind,
                                       &FreeState,
                                       &MaterialCondition,
                                       &ZoneDirection,
                                       &HasZoneDirection,
                                       &UnitBasis,
                                       &UnitBasisSquareArea,
                                       &UnitBasisLength1,
                                       &UnitBasisLength2,
                                       &HasRestrictiveValue,
                                       &RestrictiveValue.numerical,
                                       &RestrictiveValue.tabulated,
                                       &RestrictiveValue.type,
                                       &HasProjectedZone,
                                       &ProjectedZoneReference,
                                       &Extremity1,
                                       &Extremity2,
                                       &Dimension1,
                                       &Dimension2,
                                       &HasShiftedProfile,
                                       &ProfileShift.type},
                              .update = RedrawTolerance}};
const LateType ToleranceWithoutDRFType{{.name = "QORZEQToleranceWithoutDRF", .base = &ToleranceType}};
const LateType ToleranceWithDRFType{
    {.name = "QORZEQToleranceWithDRF",
     .base = &ToleranceType,
     .keys = {&ReferenceFrame, &TangentPlane, &HasRefinement, &Refinement.numerical, &Refinement.tabulated,
              &Refinement.type, &RefinedDatums, &DatumModifiers}}};
const LateType DatumModifierType{
    {.name = "QORZEQDatumModifier", .keys = {&TypedLabel, &NamedDatum, &MaterialCondition}}};

const Block ProjectedZoneBlock{"ProjectedZone", {&ProjectedZoneLength, &ProjectedZonePosition}};
const Block ShiftedProfileBlock{"ShiftedProfile", {&ProfileShift.numerical, &ProfileShift.tabulated}};
const Block BasicDimensionsBlock{"BasicDimensions", {&BasicDimensions}};

}  // namespace host::zeq
