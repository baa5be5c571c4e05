#pragma once

#include "annotation/Annotation.h"

namespace host {

class Feature;

// Its view has shown its geometry, or that of what it was copied from, and doesn't any more: that lies at the back, is
// cut away or covered, and the annotation is read as about what is seen there instead. Whose act brings this about is
// told so at once, but for what another part covers. A size is out of sight there even if it has never been in sight.
bool HasTurnedAway(Feature& annotation);
// For a copy whose place the user will choose, as that of a new one.
void ForgetHowSeen(Feature& annotation);

}  // namespace host

// Whether its view doesn't show what the dimension measures.
bool QORIsOutOfSight(QORIZEQ* dimension);
