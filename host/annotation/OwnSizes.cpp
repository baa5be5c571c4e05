#include "annotation/OwnSizes.h"

#include <optional>

#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

struct Ground {
  const Feature* feature;
  Feature* instance;
};

std::vector<Ground> GroundsOf(Feature& support) {
  std::vector<Ground> grounds;
  for (const Feature* rge : RGEsOf(support)) {
    const Referent referent = Referent::Of(*rge);
    if (referent.IsLost()) continue;
    Feature* element = referent.elements.front();
    if (const Feature* maker = MakerOf(&OriginalOf(*element))) grounds.push_back({maker, referent.instance});
    if (const std::optional<Thread> thread = ThreadOf(element)) grounds.push_back({thread->feature, referent.instance});
  }
  return grounds;
}

}  // namespace

const LinkKey* KeyOfOwnSize(Feature& support, const Feature& parameter) {
  for (const Ground& ground : GroundsOf(support))
    for (const auto& [key, value] : ground.feature->Attributes())
      if (const auto* own = static_cast<const LinkKey*>(key);
          key->sort == Key::Sort::Part && ground.feature->Get(*own) == &parameter)
        return static_cast<const LinkKey*>(key);
  return nullptr;
}

Feature* OwnSize(Feature& support, const LinkKey& key) {
  for (const Ground& ground : GroundsOf(support))
    if (Feature* size = ground.feature->Get(key)) return ground.instance ? &ConnectorOf(*size, *ground.instance) : size;
  return nullptr;
}

}  // namespace host::zeq
