/*
 * Finds the feature that a name in a macro stands for. FindNamed asks one Search for the part in
 * work, then the product shown, then the product's instances, and takes the first hit. Along the
 * way the Search collects the names it compared in passed, across all three stages, so that a
 * refusal can offer what there is.
 */
#include "scripting/Names.h"

#include <algorithm>
#include <cstdint>

#include "component/Refusal.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"

namespace host {
namespace {

// Names of the sets that are compared with one that isn't there.
constexpr std::size_t MostToSuggestFrom = 500;

class Search {
public:
  // Geometry first, so that finding it costs the same however many annotations there are.
  Feature* InHolder(const Feature* holder, const std::string& name) {
    if (!holder) return nullptr;
    if (Feature* found = Among(holder->Items(part::Members), name)) return found;
    // The index answers at once when exactly one feature in the sets has the name. With several,
    // the whole tree is walked to find the first. With none, the walk gathers suggestions: if 120
    // names have been passed already, it stops at 620.
    const Features named = NamedInSets(*holder, name);
    if (named.size() == 1) return named.front();
    return Among(holder->Items(AnnotationSets), name, named.empty() ? passed.size() + MostToSuggestFrom : SIZE_MAX);
  }

  Feature* InInstancesOf(const Feature& product, const std::string& name) {
    for (Feature* instance : product.Items(product::Instances)) {
      const std::string own = instance->DisplayName().Utf8();
      if (IsNamed(*instance, name)) return instance;
      if (!name.starts_with(own + "/")) continue;
      const std::string rest = name.substr(own.size() + 1);
      // For "Plate.2/Bore/wall" the prefix becomes "Plate.2/" and "Bore/wall" is sought inside the
      // instance. The prefix is never shortened, because the search returns from here without
      // trying the next instance.
      prefix_ += own + "/";
      const Feature* part = PartShownBy(*instance);
      // An instance that shows no part is taken as a product with instances of its own.
      return part ? InHolder(part, rest) : InInstancesOf(*instance, rest);
    }
    return nullptr;
  }

  std::vector<std::string> passed;

private:
  // By the document's index. Among several of one name, the order of the tree decides.
  static Features NamedInSets(const Feature& holder, const std::string& name) {
    Features named = holder.Document()->FeaturesWithAlias(name);
    // Climbs from each feature to its ancestor directly below the holder and keeps the feature
    // only if that ancestor is one of the sets. A feature from elsewhere ends at null, which is no
    // set.
    std::erase_if(named, [&](const Feature* each) {
      while (each && each->Father() != &holder) each = each->Father();
      return !std::ranges::count(holder.Items(AnnotationSets), each);
    });
    return named;
  }

  // Goes depth first: what a feature owns is compared before its next sibling, so the order of the
  // tree decides between equal names.
  Feature* Among(std::span<Feature* const> features, const std::string& name, std::size_t mostPassed = SIZE_MAX) {
    for (Feature* feature : features) {
      if (passed.size() >= mostPassed) break;
      if (IsNamed(*feature, name)) return feature;
      if (Feature* below = Among(feature->Owned(), name, mostPassed)) return below;
    }
    return nullptr;
  }

  bool IsNamed(const Feature& feature, const std::string& name) {
    // A feature without an alias is neither compared nor suggested, but Among still looks at what
    // it owns.
    if (!feature.Find(Alias)) return false;
    const std::string own = feature.Get(Alias).Utf8();
    passed.push_back(prefix_ + own);
    return own == name;
  }

  std::string prefix_;
};

}  // namespace

Feature& FindNamed(const std::string& name) {
  Search search;
  const Feature* product = ProductShown();
  Feature* found = search.InHolder(PartInWork(), name);
  if (!found) found = search.InHolder(product, name);
  if (!found && product) found = search.InInstancesOf(*product, name);
  if (!found) RefuseUnknown("object", name, search.passed);
  return *found;
}

}  // namespace host
