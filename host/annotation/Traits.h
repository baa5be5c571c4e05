#pragma once

// What a support is to the datums and tolerances on it. A datum or tolerance keeps what its support was when it was put
// there, so that a change of the part takes nothing out of what is written: what the support can't bear any more makes
// the annotation invalid.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// The class of the support stands above these bits, from `FirstClass` on.
enum Trait { WithAxis = 1, WithSize = 2, Flat = 4, Spherical = 8, FirstClass = 16 };

bool HoldsFeaturesOfSize(const Feature& support);
// A pattern has the traits of its members, and so have several bores that differ in size.
int TraitsOf(Feature* support);
// The traits that the support had when the annotation was put on it.
int TraitsMeantBy(const Feature& annotation);
void PutOn(Feature& annotation, const Features& supports);

}  // namespace host::zeq
