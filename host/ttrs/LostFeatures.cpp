#include "ttrs/LostFeatures.h"

#include <algorithm>
#include <set>

#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Document.h"
#include "ttrs/LinkState.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A face alone may be gone from a hole that is still there.
bool IsOnFormerCopy(const Feature& element) {
  const Feature* pattern = element.Get(element::Gone) ? element.Get(element::Maker) : nullptr;
  const auto isOfCopy = [copy = MemberPrefixOf(element)](const Feature* made) { return MemberPrefixOf(*made) == copy; };
  return pattern && pattern->Is(PatternType) && std::ranges::none_of(MadeBy(*pattern), isOfCopy);
}

bool IsTied(const Feature* ttrs) { return ttrs->Get(LinkedTTRS) && ttrs->Get(ttrs::LinkState) == QORLinkTied; }

// The feature or pattern that has lost the hole; empty for any other loss.
std::string LostMakerOf(const Feature& rge) {
  const Feature* element = rge.Get(RGEElement);
  if (element && element->Is(ConnectorType)) element = element->Get(connector::Element);
  return !element || IsOnFormerCopy(*element) ? NameOfMaker(rge).Utf8() : "";
}

// A thread is lost with its wall.
std::string LostFeatureOf(const Feature& rge) {
  if (const std::string name = LostMakerOf(rge); !name.empty() || !Referent::Of(rge).IsLost()) return name;
  for (const Feature* thread : TTRSHolding(rge))
    for (const Feature* wall : IsTied(thread) ? RGEsOf(*thread->Get(LinkedTTRS)) : Features())
      if (const std::string name = LostMakerOf(*wall); !name.empty()) return name;
  return {};
}

std::set<std::string> LostFeaturesOf(const Features& rges) {
  std::set<std::string> names;
  for (const Feature* rge : rges) names.insert(LostFeatureOf(*rge));
  names.erase("");
  return names;
}

}  // namespace

Features TTRSOnLostFeatures(const Features& rges) {
  const std::set<std::string> lost = LostFeaturesOf(rges);
  Features found;
  for (const Feature* each : lost.empty() ? Features() : rges.front()->Document()->FeaturesOfType(RGEType))
    if (lost.contains(LostFeatureOf(*each))) std::ranges::copy(TTRSHolding(*each), std::back_inserter(found));
  std::ranges::sort(found, {}, &Feature::Number);
  found.erase(std::ranges::unique(found).begin(), found.end());
  return found;
}

Features ComponentsWithoutFeatures(Feature& ttrs, const Features& rges) {
  const auto isLost = [lost = LostFeaturesOf(rges)](const Feature* each) {
    return lost.contains(LostFeatureOf(*each));
  };
  Features present = ttrs.Get(TTRSComponents);
  std::erase_if(present, [&](Feature* component) { return std::ranges::any_of(RGEsOf(*component), isLost); });
  const bool isOtherFace = present.size() == 1 && TypicalMemberOf(&ttrs) == &ttrs;
  return isOtherFace || ttrs.Get(ttrs::LinkState) == QORLinkStandsIn ? Features() : present;
}

}  // namespace host
