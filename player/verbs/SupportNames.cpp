/*
 * Lists one word for each RGE under the given supports, in their order and with repeats kept, so
 * that other describers can show them as facts.
 */
#include "player/verbs/SupportNames.h"

#include "player/core/Facts.h"
#include "player/core/Words.h"
#include "ttrs/TTRSStore.h"

namespace player {

std::vector<std::string> NamesOfGeometry(const host::Features& supports) {
  std::vector<std::string> names;
  for (host::Feature* support : supports)
    for (host::Feature* rge : host::RGEsOf(*support))
      names.push_back(host::HasLostGeometry(*rge) ? "lost" : AsWord(NameOf(rge->Get(host::RGEElement))));
  return names;
}

}  // namespace player
