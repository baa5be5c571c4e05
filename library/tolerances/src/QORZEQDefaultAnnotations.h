#pragma once

// What the commands and the dialog of default annotations ask of an annotation.

#include "annotation/DefaultSearch.h"

// Whether its kind can apply to many surfaces.
bool QORZEQCanBeDefault(QORBaseUnknown* annotation);
// The families that an automatic search may look for, the widest first.
std::vector<QORZEQSurfaceFamily> QORZEQFamiliesFor(QORBaseUnknown* annotation);
// False for one in manual search, and for what is no default annotation.
bool QORZEQSearchesAutomatically(QORBaseUnknown* annotation);
// An annotation of a tolerancing schema stays the default annotation that the schema made it.
bool QORZEQIsInSchema(QORIZEQ* annotation);
// The same annotation, or copies of one.
bool QORZEQShareIdentity(QORBaseUnknown* annotation, QORBaseUnknown* other);
