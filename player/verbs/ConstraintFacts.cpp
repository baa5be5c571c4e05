// The constraints that a command shows in the viewer: "Bore/diameter", and those of sketches by their own names.

#include "annotation/Constraints.h"
#include "parameters/ParameterStore.h"
#include "player/core/Facts.h"
#include "player/parts/Sizes.h"
#include "visual/GraphicProperties.h"

namespace player {
namespace {

using namespace host;

// Nothing while it is hidden.
std::optional<QORVisPropertiesValues> LookOf(const QORIVisProperties_var& constraint) {
  // Gives a value only if the constraint has the interface and reading its properties succeeds, so
  // callers can use the result as a test before they look inside.
  QORVisPropertiesValues look;
  return constraint && SUCCEEDED(constraint->GetProperties(look, QORIVisProperties::All)) ? std::optional(look)
                                                                                          : std::nullopt;
}

// The owner is the same path without its leaf. A parameter spoken of as "hole depth" under Bore
// becomes "Bore/hole-depth", since the spaces of the spoken name turn into hyphens. An empty
// result means that the path leads to no shown size.
std::string NameOfSize(const QORPathElement& path) {
  Feature* size = Feature::Of(path.GetLeaf(), ParameterType);
  if (!size || !LookOf(size)) return "";
  QORPathElement owner = path;
  owner.RemoveLeaf();
  return Concat(NameOf(&owner), "/", Join(Split(SpokenName(*size), " "), "-"));
}

// A constraint answers to the name of its path or to its own. The path name is put into the list
// of known names before it is compared, so after a miss the list holds each candidate that was
// tried.
QORPathElement_var FindShownSize(const std::string& name, std::vector<std::string>& known) {
  for (Feature* constraint : ShownConstraints())
    if (const QORPathElement_var path = PathInWork(*constraint); path && LookOf(constraint)->pickable != 0)
      if (known.emplace_back(NameOf(path)) == name || NameOf(constraint) == name) return path;
  return nullptr;
}

const Naming naming{{FindShownSize, NameOfSize}};

const SessionDescriber constraintFacts{[](Facts& facts) { facts.AddUnlessEmpty("constraints", ShownConstraints()); }};

}  // namespace
}  // namespace player
