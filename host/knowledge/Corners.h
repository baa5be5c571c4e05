#pragma once

// Where flat elements have their exact places that lie askew to their datums. Elements and datums are TTRS.

#include "model/Feature.h"

class QORMathVector;

namespace host {

// The corner in which a wall meets the next one, or the middle of a slot or pocket: a line along the axis about which
// the elements are turned, one for each. None where they have even distances themselves, or no such corners.
Features CornersOf(Feature& annotation, const Features& datums, const Features& elements, const QORMathVector& axis);

// To which its exact dimensions lead already.
Features ListedCorners(const Feature& annotation);

}  // namespace host
