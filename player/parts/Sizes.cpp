/*
 * Gives the parameters of a feature names in plain words and finds them by these. SizeNamed
 * gathers candidates with SizesOf and compares their SpokenName with the name asked for.
 */
#include "player/parts/Sizes.h"

#include <algorithm>

#include "component/Refusal.h"
#include "component/Text.h"
#include "geometry/SolidStore.h"
#include "parameters/ParameterStore.h"

namespace player {

using namespace host;

std::string SpokenName(const Feature& parameter) {
  std::string spoken;
  for (const char letter : parameter.Name().Utf8()) {
    // The casts keep bytes above 127 from reaching isupper as negative values, which is undefined.
    if (std::isupper(static_cast<unsigned char>(letter)) && !spoken.empty()) spoken += ' ';
    spoken += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  }
  return spoken;
}

Features SizesOf(const Feature& feature) {
  Features sizes = feature.Owned();
  // The type is tested first, so QuantityOf is asked of parameters only.
  std::erase_if(sizes, [](Feature* each) { return !each->Is(ParameterType) || QuantityOf(*each) == Quantity::Text; });
  return sizes;
}

Feature& SizeNamed(const Feature& feature, const std::string& name) {
  Features sizes = SizesOf(feature);
  // The original's sizes go behind the pattern's own, so the pattern's wins where both share a
  // name.
  if (const Feature* original = feature.Is(PatternType) ? feature.Get(solid::Support) : nullptr)
    std::ranges::copy(SizesOf(*original), std::back_inserter(sizes));
  std::vector<std::string> known;
  for (Feature* size : sizes)
    if (known.emplace_back(SpokenName(*size)) == name) return *size;
  RefuseUnknown(Concat("size of ", feature.DisplayName(), " called"), name, known);
}

}  // namespace player
