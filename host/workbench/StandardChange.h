#pragma once

#include "model/Feature.h"

namespace host {

// The members of the set are written by that standard from now on. The user is told of modifiers and
// labels that it doesn't know.
void FollowStandard(Feature& set, const QORUnicodeString& standard);

}  // namespace host
