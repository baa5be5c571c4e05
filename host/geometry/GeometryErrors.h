#pragma once

#include "model/Feature.h"

namespace host {

// Raises a text of resources/QORGeometry.txt, in which {1} is the feature and {2} the limit.
[[noreturn]] void RefuseGeometry(const Feature& feature, const char* key, const QORUnicodeString& limit = {});

}  // namespace host
