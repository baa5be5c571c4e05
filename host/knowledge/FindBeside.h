#pragma once

// The annotations with which another one has to agree. Sizes and their limits, and roughnesses, have to do so with
// those of all sets that are shown, as a part's are within a product. The rest counts within its set: that of a product
// may well repeat or widen what the part demands.

#include "annotation/AnnotationStore.h"
#include "annotation/DefaultSurfaces.h"
#include "annotation/DimensionStore.h"
#include "annotation/ToleranceStore.h"
#include "constructed/OneFeature.h"
#include "ttrs/TTRSStore.h"

namespace host {

// Visits the annotations of that type on geometry in common, until the visitor says yes to one.
template <class Visitor>
Feature* FindOn(Feature& support, Scope scope, const LateType& type, Visitor visitor) {
  const bool tellsPlace = &type == &zeq::AnyDimensionType || &type == &zeq::DatumType;
  for (const Feature* holder : tellsPlace ? HoldersAround(support, scope) : HoldersOfSurfacesOf(support, scope))
    for (const Feature::Pointer& pointer : holder->Pointers(zeq::Supports.name))
      if (pointer.from->Is(type) && visitor(*pointer.from)) return pointer.from;
  return nullptr;
}

// The same for those that share its geometry, or find theirs as it does.
template <class Visitor>
Feature* FindAround(const Feature& annotation, Scope scope, const LateType& type, Visitor visitor) {
  for (Feature* support : annotation.Items(zeq::Supports))
    if (Feature* found = IntactTTRS(support) ? FindOn(*support, scope, type, visitor) : nullptr) return found;
  for (Feature* other : zeq::SearchingLike(annotation))
    if (other->Is(type) && visitor(*other)) return other;
  return nullptr;
}

// What holds for many surfaces by default gives way to what one of them has of its own. What a part demands of itself
// counts wherever it is shown.
bool CanContradict(const Feature& a, const Feature& b, Scope scope = Scope::Instance);

// Another annotation of that type for which the condition holds, on geometry in common; or null.
template <class Condition>
Feature* FindBeside(const Feature& annotation, Scope scope, const LateType& type, Condition condition) {
  return FindAround(annotation, scope, type,
                    [&](const Feature& other) { return CanContradict(other, annotation, scope) && condition(other); });
}

}  // namespace host
