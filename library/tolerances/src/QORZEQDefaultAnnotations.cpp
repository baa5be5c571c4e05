/*
 * Answers which annotations can serve as defaults, for which families of surfaces, and what state
 * they are in. The kind of the annotation, taken from its descriptor, drives the first two
 * questions, and for straightness and sizes an attribute refines the answer. The yes-or-no queries
 * start from a negative answer, so an annotation that lacks the interface asked for is simply not
 * special, not automatic or not identical.
 */
#include "QORZEQDefaultAnnotations.h"

#include <algorithm>

#include "QORZEQAttributes.h"
#include "annotation/Kinds.h"
#include "annotation/Note.h"
#include "component/Components.h"
#include "services/SchemaServices.h"

namespace {

using namespace QORZEQKind;

constexpr IID ForAnySurface[] = {Text,           FlagNote,         Noa,
                                 Roughness,      SurfaceProfile,   SurfaceProfileWithDRF,
                                 NonSemanticGDT, NonSemanticDatum, NonSemanticDimension};
constexpr IID Sizes[] = {LinearDimension, AssociatedLinearDimension, ChamferDimension};
constexpr IID ForListedSurfaces[] = {Perpendicularity, Position, Datum, ReferenceFrame};
constexpr int AxisStraightnessCodes[] = {3, 4};

IID KindOf(QORBaseUnknown* annotation) {
  // The general kind is the fallback without a descriptor; it is not in any of the lists, so such
  // an annotation gets no families.
  const IID* kind = &Annotation;
  if (const QORIZEQValidity_var descriptor = annotation) descriptor->GetType(&kind);
  return *kind;
}

}  // namespace

bool QORZEQCanBeDefault(QORBaseUnknown* annotation) {
  int isSpecial = 0;
  if (const QORIZEQSpecialText_var text = annotation) text->IsSpecialText(&isSpecial);
  // The listed kinds are tested apart because QORZEQFamiliesFor returns nothing for them.
  return !isSpecial &&
         (std::ranges::count(ForListedSurfaces, KindOf(annotation)) || !QORZEQFamiliesFor(annotation).empty());
}

std::vector<QORZEQSurfaceFamily> QORZEQFamiliesFor(QORBaseUnknown* annotation) {
  const IID kind = KindOf(annotation);
  if (std::ranges::count(ForAnySurface, kind))
    return {QORZEQAllFaces,       QORZEQPlanarFaces,       QORZEQCylindricalFaces,
            QORZEQSphericalFaces, QORZEQNonCanonicalFaces, QORZEQFillets};
  if (kind == Flatness) return {QORZEQPlanarFaces};
  if (kind == Cylindricity || kind == Circularity) return {QORZEQCylindricalFaces};
  // With any other code, straightness falls through to the Sizes test and ends with no families.
  if (kind == Straightness &&
      std::ranges::count(AxisStraightnessCodes, QORZEQAttributes(annotation).GetInteger("ToleranceType")))
    return {QORZEQCylindricalFaces};
  if (!std::ranges::count(Sizes, kind)) return {};
  // A radius also admits fillets; the other subtypes don't.
  if (QORZEQAttributes(annotation).GetInteger("LinearDimSubType") == QORZEQRadiusSubType)
    return {QORZEQCylindricalFaces, QORZEQSphericalFaces, QORZEQFillets};
  return {QORZEQCylindricalFaces, QORZEQSphericalFaces};
}

bool QORZEQSearchesAutomatically(QORBaseUnknown* annotation) {
  int isAutomatic = 0;
  if (const QORIZEQDefaultAnnotation_var byDefault = annotation) byDefault->GetAutomaticFlag(&isAutomatic);
  return isAutomatic;
}

bool QORZEQIsInSchema(QORIZEQ* annotation) {
  int isInSchema = 0;
  if (const auto schemas = QORComponent<QORIZEQUdfSchemaServices>("QOREZEQUdfSchemaServices"))
    schemas->IsInSchema(annotation, &isInSchema);
  return isInSchema;
}

bool QORZEQShareIdentity(QORBaseUnknown* annotation, QORBaseUnknown* other) {
  const QORIZEQValidity_var first = annotation, second = other;
  IID firstIdentity{}, secondIdentity{};
  // The kinds are compared as well, so equal identifiers on a text and a dimension don't count as
  // a match.
  return first && second && KindOf(first) == KindOf(second) &&
         SUCCEEDED(first->GetInstanceIdentifier(&firstIdentity)) &&
         SUCCEEDED(second->GetInstanceIdentifier(&secondIdentity)) && firstIdentity == secondIdentity;
}
