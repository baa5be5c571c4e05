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

// A face of a hole that is gone: "Bolts", "Bolts/3/", "wall". Empty for any other.
struct LostFace {
  explicit LostFace(const Feature& rge) {
    const Feature* element = rge.Get(RGEElement);
    if (element && element->Is(ConnectorType)) {
      instance = element->Get(connector::Instance);
      element = element->Get(connector::Element);
    }
    if (element && !IsOnFormerCopy(*element)) return;
    const std::string name = FirstNameOf(rge).Utf8();
    const std::size_t end = name.rfind('/') + 1;
    maker = name.substr(0, name.find('/') + 1);
    hole = name.substr(0, end);
    role = name.substr(end);
  }

  const Feature* instance = nullptr;
  std::string maker, hole, role;
};

std::string LostMakerOf(const Feature& rge) { return LostFace(rge).maker; }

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

std::vector<FaceInPlace> OtherFacesInPlace(const Feature& rge, Feature& picked) {
  const LostFace lost(rge);
  const std::vector<Shape> former = LastShapesOf(rge);
  const Likeness likeness = LikenessOf(rge, picked);
  if (lost.maker.empty() || former.empty() || !former.front().hollow || !likeness.hasSameRole || !likeness.isSameKind)
    return {};
  const Referent hole = Referent::Behind(&picked);
  const Feature& wall = WholeOf(*hole.elements.front());
  std::vector<FaceInPlace> others;
  for (Feature* each : rge.Document()->FeaturesOfType(RGEType)) {
    const LostFace other(*each);
    if (each == &rge || other.hole != lost.hole || other.instance != lost.instance || other.hole.empty()) continue;
    const Features like = AsItIsNow(ElementNamed(*MakerOf(hole.elements.front()), MemberPrefixOf(wall) + other.role));
    if (!like.empty()) others.push_back({each, &ElementIn(hole.instance, *like.front())});
  }
  return others;
}

}  // namespace host
