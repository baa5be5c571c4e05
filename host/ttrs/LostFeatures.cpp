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

// A face of a hole that is gone: "Bolts/", "Bolts/3/", "wall". Of an instance that is, "Plate.1/" twice, and the face
// in its part. Empty for any other.
struct LostFace {
  explicit LostFace(const Feature& rge) : element(rge.Get(RGEElement)) {
    const bool isInInstance = element && element->Is(ConnectorType);
    if (isInInstance) {
      instance = element->Get(connector::Instance);
      element = element->Get(connector::Element);
    }
    const bool hasLostInstance = isInInstance && element && !instance;
    if (element && !hasLostInstance && !IsOnFormerCopy(*element)) return;
    const std::string name = FirstNameOf(rge).Utf8(), known = NameOfGeometry(rge).Utf8();
    const std::size_t end = name.rfind('/') + 1;
    maker = hasLostInstance ? known.substr(0, known.size() - std::min(known.size(), name.size()))
                            : name.substr(0, name.find('/') + 1);
    owner = hasLostInstance ? maker : name.substr(0, end);
    role = hasLostInstance ? "" : name.substr(end);
  }

  bool LiesBeside(const LostFace& other) const {
    return !owner.empty() && owner == other.owner && instance == other.instance;
  }

  Feature *element, *instance = nullptr;
  std::string maker, owner, role;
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

// The same face of another instance, or of a hole the one that is like it.
bool TakesPlaceOf(const LostFace& lost, const Feature& rge, Feature& picked) {
  if (lost.role.empty()) return !lost.owner.empty() && picked.Get(connector::Element) == lost.element;
  const Likeness likeness = LikenessOf(rge, picked);
  return likeness.hasSameRole && likeness.isSameKind && likeness.areCutOut;
}

Feature* FaceBeside(Feature& face, const std::string& role) {
  return ElementNamed(*MakerOf(&face), MemberPrefixOf(WholeOf(face)) + role);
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
  const Referent place = Referent::Behind(&picked);
  if (!TakesPlaceOf(lost, rge, picked)) return {};
  std::vector<FaceInPlace> others;
  for (Feature* each : rge.Document()->FeaturesOfType(RGEType)) {
    const LostFace other(*each);
    if (each == &rge || !other.LiesBeside(lost)) continue;
    const Features like =
        AsItIsNow(other.role.empty() ? other.element : FaceBeside(*place.elements.front(), other.role));
    // The keyway on the other side of a bore has its end there.
    if (!like.empty() && !IsCovered(*like.front())) others.push_back({each, &ElementIn(place.instance, *like.front())});
  }
  return others;
}

}  // namespace host
