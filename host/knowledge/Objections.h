#pragma once

#include <vector>

namespace host {

class Feature;

// What the dialogs ask when an annotation is made is asked again for as long as the annotation is there: could it be
// made on its geometry, as the geometry is now? Gives the rules that speak against it, gravest first. With a support,
// the annotation's other supports are not looked at. Lost geometry has rules of its own, and what can't be judged
// passes.
std::vector<const char*> ObjectionsTo(const Feature& annotation, Feature* support = nullptr);

}  // namespace host
