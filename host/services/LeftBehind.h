#pragma once

// What has hung on an annotation that goes to other geometry, and stays.

#include <functional>

#include "services/PlaceOnSize.h"

namespace host {

// It finds its place once the other one has gone: anew on its own geometry, or where it is unless it covers others.
void PlaceAfterUpdate(Feature& annotation, bool standsAnew, Narrowing narrowing);
// Until then it is in nobody's way.
void WithoutLeftBehind(const std::function<void()>& act);

}  // namespace host
