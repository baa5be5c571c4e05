#pragma once

#include <vector>

namespace host {

class Feature;

// What the dialogs ask when an annotation is made is asked again for as long as it is there: could it be made on this
// geometry, as that is now? The rules that speak against it, gravest first. Lost geometry has rules of its own.
std::vector<const char*> ObjectionsTo(Feature& annotation);
// Of a tolerance, the first of these questions.
bool SuitsItsGeometry(const Feature& tolerance);

}  // namespace host
