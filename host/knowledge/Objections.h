#pragma once

#include <vector>

namespace host {

class Feature;

// What the dialogs ask when an annotation is made is asked again for as long as it is there: could it be made on this
// geometry, as that is now? The rules that speak against it, gravest first. With a support, the annotation's other
// supports are not looked at. Lost geometry has rules of its own, and what can't be judged passes.
std::vector<const char*> ObjectionsTo(const Feature& annotation, Feature* support = nullptr);

}  // namespace host
