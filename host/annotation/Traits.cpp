#include "annotation/Traits.h"

#include <algorithm>

#include "annotation/Datums.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

bool HasOwnSize(const Feature* ttrs) { return ttrs->Get(ttrs::FeatureOfSize) == QORFeatureOfSize; }

int OwnTraitsOf(const Feature& ttrs) {
  const QORMmrTTRSClass form = ttrs.Get(ttrs::Class);
  const QORTTRSCanonicity canonicity = ttrs.Get(ttrs::Canonicity);
  // The median plane of two faces is no surface that a plane could touch or a line lie in, and neither are two steps.
  const bool isFlat = form == QORClassPlanar && !HasOwnSize(&ttrs) && ttrs.Get(ttrs::Role) != QORRoleRelated;
  return (form == QORClassCylindrical || canonicity == QORCanonicityCone ? WithAxis : 0) |
         (HasOwnSize(&ttrs) ? WithSize : 0) | (isFlat ? Flat : 0) | (canonicity == QORCanonicitySphere ? Spherical : 0);
}

Feature* JudgedSupportOf(const Feature& annotation) {
  if (annotation.Is(DatumType)) return SurfaceOfDatum(annotation);
  return annotation.Is(ToleranceType) ? MainSupportOf(annotation) : nullptr;
}

bool HasSeveralSurfaces(const Feature* support) { return support && support->Items(TTRSComponents).size() > 1; }

// Only some of the surfaces still are what they all were meant to be.
bool IsMixed(const Feature& annotation) {
  Feature* support = JudgedSupportOf(annotation);
  const int missing = TraitsMeantBy(annotation) % FirstClass & ~TraitsOf(support);
  return HasSeveralSurfaces(support) && std::ranges::any_of(support->Items(TTRSComponents), [&](const Feature* each) {
           return OwnTraitsOf(*each) & missing;
         });
}

// 2 when several surfaces make up one axis, plane or centre, 1 when they at least share a direction, else 0.
int UnityOf(int traits) {
  const int form = traits / FirstClass;
  return form >= QORClassComplex ? 0 : form == QORClassPrismatic ? 1 : 2;
}

// The surfaces of a datum or a tolerance made up one plane, axis or centre, or had one direction, and don't any more.
bool HasComeApart(const Feature& annotation) {
  Feature* support = JudgedSupportOf(annotation);
  return HasSeveralSurfaces(support) && UnityOf(TraitsOf(support)) < UnityOf(TraitsMeantBy(annotation));
}

}  // namespace

bool HoldsFeaturesOfSize(const Feature& support) {
  return support.Get(ttrs::Composite) && std::ranges::all_of(support.Items(TTRSComponents), HasOwnSize);
}

int TraitsOf(Feature* support) {
  if (!support) return 0;
  int traits = OwnTraitsOf(*TypicalMemberOf(support));
  if (HoldsFeaturesOfSize(*support)) {
    int shared = ~0;
    for (const Feature* member : support->Items(TTRSComponents)) shared &= OwnTraitsOf(*member);
    traits |= shared;
  }
  return traits + int(support->Get(ttrs::Class)) * FirstClass;
}

int TraitsMeantBy(const Feature& annotation) {
  return annotation.Find(TraitsOfSupport) ? annotation.Get(TraitsOfSupport) : TraitsOf(MainSupportOf(annotation));
}

// Surfaces that replace others don't change what the annotation says of them all.
void PutOn(Feature& annotation, const Features& supports) {
  const bool hadSeveral = HasSeveralSurfaces(JudgedSupportOf(annotation));
  if (hadSeveral) annotation.Set(TraitsOfSupport, TraitsMeantBy(annotation));
  annotation.Set(Supports, supports);
  if (Feature* support = JudgedSupportOf(annotation);
      support && !(hadSeveral && (HasComeApart(annotation) || IsMixed(annotation))))
    annotation.Set(TraitsOfSupport, TraitsOf(support));
}

}  // namespace host::zeq
