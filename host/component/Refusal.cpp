/*
 * Words the refusals of a name and throws them. Both functions have Alternatives rank the
 * candidates by edit distance, and use a fixed phrase when there are none.
 */
#include "component/Refusal.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "component/Text.h"

namespace host {
namespace {

constexpr std::size_t MostNames = 12;
constexpr std::size_t LongestName = 80;

std::size_t EditDistance(std::string_view a, std::string_view b) {
  std::vector<std::size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (char c : a) {
    std::size_t diagonal = row[0]++;
    // One row is enough, since diagonal saves the old value that the next column needs. From "tpo"
    // to "top" the result is 2, as swapped letters cost two edits.
    for (std::size_t j = 1; j < row.size(); ++j)
      diagonal = std::exchange(row[j], std::min({row[j] + 1, row[j - 1] + 1, diagonal + (c != b[j - 1])}));
  }
  return row.back();
}

std::string Alternatives(const std::string& name, std::vector<std::string> known) {
  // Bounds the work of the comparison when the name is very long.
  const std::string asked = name.substr(0, LongestName);
  std::vector<std::pair<std::size_t, std::string>> ranked;
  for (std::string& each : known) ranked.emplace_back(EditDistance(asked, each), std::move(each));
  std::ranges::sort(ranked);
  // Sorting has put equal names side by side, as unique needs, and names of equal distance in
  // alphabetical order.
  ranked.erase(std::unique(ranked.begin(), ranked.end()), ranked.end());

  std::vector<std::string> offered;
  for (const auto& [distance, each] : ranked)
    if (offered.size() < MostNames) offered.push_back(each.find(' ') == each.npos ? each : Quoted(each));
  // Counted after the duplicates are gone: 12 different names are listed in full, 13 end in dots.
  if (ranked.size() > MostNames) offered.push_back("...");
  return "try " + Join(offered, ", ");
}

}  // namespace

void RefuseUnknown(const std::string& what, const std::string& name, std::vector<std::string> known) {
  throw Refusal(Concat("there is no ", what, " ", Quoted(name.substr(0, LongestName)), "; ",
                       known.empty() ? "there is none at all" : Alternatives(name, std::move(known))));
}

void RefuseUnusable(const std::string& complaint, const std::string& name, std::vector<std::string> usable) {
  throw Refusal(
      Concat(complaint, "; ", usable.empty() ? "no other can be used now" : Alternatives(name, std::move(usable))));
}

}  // namespace host
