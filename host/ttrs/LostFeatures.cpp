/*
 * Works out what was lost along with a face, and what could take its place. LostFace reads one RGE
 * and gives the number of the instance or maker that is gone. RemaindersWithout uses these numbers
 * to find the TTRS in the document that stood on the same losses. OtherFacesInPlace and
 * GroundsInPlace start from a face picked for a lost one and pair further RGEs or components with
 * the faces they could move to. The pairs are for the caller to apply; no TTRS is changed here.
 */
#include "ttrs/LostFeatures.h"

#include <algorithm>
#include <set>

#include "component/Text.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/ThreadStore.h"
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
  // A face lost from a copy that the pattern still makes shares its prefix with an element that is
  // present, so it doesn't count.
  const auto isOfCopy = [copy = MemberPrefixOf(element)](const Feature* made) { return MemberPrefixOf(*made) == copy; };
  return pattern && pattern->Is(PatternType) && std::ranges::none_of(MadeBy(*pattern), isOfCopy);
}

bool IsTied(const Feature* ttrs) { return ttrs->Get(LinkedTTRS) && ttrs->Get(ttrs::LinkState) == QORLinkTied; }

// A face of an instance, a hole or a pattern that is gone.
struct LostFace {
  // The same face of another instance takes its place with all others of that; any other one, with those of its hole.
  static LostFace For(const Feature& picked, const Feature& rge) {
    LostFace lost(rge);
    if (lost.hasLostInstance && picked.Get(connector::Element) != lost.element) lost.KeepToHole();
    return lost;
  }
  explicit LostFace(const Feature& rge) : element(rge.Get(RGEElement)) {
    const Feature* shown = element && element->Is(ConnectorType) ? element : nullptr;
    if (shown) element = shown->Get(connector::Element);
    // This is set before the early return below, as callers read it for present faces too.
    hasLostInstance = shown && element && !shown->Get(connector::Instance);
    // A face that is still there, or that was lost on its own, ends here with gone at 0 and seen
    // not filled in. An RGE without an element goes on and is counted under its maker.
    if (element && !hasLostInstance && !IsOnFormerCopy(*element)) return;
    seen = ProvenanceOf(rge);
    gone = hasLostInstance ? seen.instance : seen.maker;
  }

  void KeepToHole() {
    hasLostInstance = false;
    // The number changes its meaning along with the flag: from that of the instance to that of the
    // maker.
    gone = seen.maker;
  }

  bool LiesBeside(const LostFace& other) const {
    const bool isInSameHole = seen.instance == other.seen.instance && seen.member == other.seen.member;
    // The test for 0 comes first, or two present faces would match with 0 == 0. After a lost
    // instance its number is enough, whichever hole the faces are in.
    return gone && gone == other.gone && (hasLostInstance || isInSameHole);
  }

  Feature* element;
  bool hasLostInstance;
  Provenance seen;
  unsigned gone = 0;  // the number of what is; 0 for any other face
};

// A thread is lost with its wall.
unsigned LostFeatureOf(const Feature& rge) {
  // A gone of 0 also fits a face that is present, so the wall is searched only when the RGE has
  // lost what it refers to.
  if (const unsigned gone = LostFace(rge).gone; gone || !Referent::Of(rge).IsLost()) return gone;
  for (const Feature* thread : TTRSHolding(rge))
    for (const Feature* wall : IsTied(thread) ? RGEsOf(*thread->Get(LinkedTTRS)) : Features())
      if (const unsigned gone = LostFace(*wall).gone) return gone;
  return 0;
}

std::set<unsigned> LostFeaturesOf(const Features& rges) {
  std::set<unsigned> lost;
  for (const Feature* rge : rges) lost.insert(LostFeatureOf(*rge));
  // Present faces give 0. If it stayed, RemaindersWithout would take them all for lost.
  lost.erase(0);
  return lost;
}

// The same face of another instance, or of a hole the one that is like it.
bool TakesPlaceOf(const LostFace& lost, const Feature& rge, Feature& picked) {
  // In another instance the element is the very same, so no likeness has to be judged.
  if (lost.hasLostInstance) return picked.Get(connector::Element) == lost.element;
  const Likeness likeness = LikenessOf(rge, picked);
  return likeness.hasSameRole && likeness.isSameKind && likeness.areCutOut;
}

// A thread can't go along to a plain wall.
bool LacksThreadOf(const Feature& rge, Feature& face) {
  const auto isThread = [](const Feature* built) {
    const Feature* element = built->Get(RGEElement);
    return element && element->Find(DeclaredPitch);
  };
  // The first tied thread found on the wall decides. A wall without one lacks nothing, whatever
  // the face is.
  for (const Feature* wall : TTRSHolding(rge))
    for (Feature* built : wall->PointedAtBy(LinkedTTRS))
      if (IsTied(built) && std::ranges::any_of(RGEsOf(*built), isThread)) return !ThreadOf(&face);
  return false;
}

Feature* FaceBeside(Feature& face, const std::string& role) {
  // The hole comes from the face and the role from the caller, so one face of a hole leads to
  // another of the same hole. The face must have a maker.
  return ElementNamed(*MakerOf(&face), MemberPrefixOf(WholeOf(face)) + role);
}

// Of a wall that comes in halves, the same half.
Feature& PieceLike(const Feature& rge, const Features& pieces) {
  // Only the last part of the name is compared: "A/B/2" finds the piece whose name ends in "/2".
  // Without a match the first piece is taken, so there must be at least one.
  const auto lastOf = [](const QORUnicodeString& name) { return Split(name.Utf8(), "/").back(); };
  const auto isSame = [&](const Feature* each) { return lastOf(each->Name()) == lastOf(NameOfGeometry(rge)); };
  const auto found = std::ranges::find_if(pieces, isSame);
  return found == pieces.end() ? *pieces.front() : **found;
}

}  // namespace

std::vector<Remainder> RemaindersWithout(const Features& rges) {
  const std::set<unsigned> lost = LostFeaturesOf(rges);
  std::set<const Feature*> gone;
  Features holders;
  // An empty input has no lost features, so front() isn't reached for it.
  for (const Feature* each : lost.empty() ? Features() : rges.front()->Document()->FeaturesOfType(RGEType))
    if (lost.contains(LostFeatureOf(*each))) {
      gone.insert(each);
      std::ranges::copy(TTRSHolding(*each), std::back_inserter(holders));
    }
  // A TTRS that held two of the lost RGEs would give two remainders without this.
  std::ranges::sort(holders, {}, &Feature::Number);
  holders.erase(std::ranges::unique(holders).begin(), holders.end());

  const auto isGone = [&](const Feature* rge) { return gone.contains(rge); };
  std::vector<Remainder> remainders;
  for (Feature* ttrs : holders) {
    Features present = ttrs->Get(TTRSComponents);
    // One lost RGE takes its whole component away, even if others in it are still there.
    std::erase_if(present, [&](Feature* component) { return std::ranges::any_of(RGEsOf(*component), isGone); });
    // A pattern of 4 that loses 3 members keeps the last one; a TTRS that is no pattern isn't kept
    // for a single component.
    const bool isOtherFace = present.size() == 1 && TypicalMemberOf(ttrs) == ttrs;
    if (!present.empty() && !isOtherFace && ttrs->Get(ttrs::LinkState) != QORLinkStandsIn)
      remainders.push_back({ttrs, present});
  }
  return remainders;
}

std::vector<FaceInPlace> OtherFacesInPlace(const Feature& rge, Feature& picked) {
  const LostFace lost = LostFace::For(picked, rge);
  const Referent place = Referent::Behind(&picked);
  if (!TakesPlaceOf(lost, rge, picked)) return {};
  std::vector<FaceInPlace> others;
  for (Feature* each : rge.Document()->FeaturesOfType(RGEType)) {
    LostFace other(*each);
    // Both must be read at the same level before they are compared, since the number of an
    // instance says nothing about that of a maker.
    if (other.hasLostInstance && !lost.hasLostInstance) other.KeepToHole();
    if (each == &rge || !other.LiesBeside(lost)) continue;
    // With the instance lost, the same element is sought in the new instance; otherwise the face
    // with the same role in the picked hole.
    const Features like =
        AsItIsNow(other.hasLostInstance ? other.element : FaceBeside(*place.elements.front(), other.seen.role));
    if (like.empty() || LacksThreadOf(*each, *like.front())) continue;
    // Of the keyway on the other side of a bore, it is the other end that lies open there.
    if (IsCovered(*like.front()) && !WasCovered(*each)) continue;
    // The name alone doesn't prove that the face fits, so the one found must pass the same test as
    // the picked one.
    Feature& present = ElementIn(place.instance, PieceLike(*each, like));
    if (TakesPlaceOf(other, *each, present)) others.push_back({each, &present});
  }
  return others;
}

std::vector<GroundInPlace> GroundsInPlace(const Feature& rge, Feature& picked) {
  const Referent place = Referent::Behind(&picked);
  const bool isLike = TakesPlaceOf(LostFace::For(picked, rge), rge, picked);
  // If the picked face can't take the place, the ground stays empty and so does the result.
  const Features ground = AsItIsNow(isLike ? GroundOf(place.elements.front()) : nullptr);
  const Provenance seen = ProvenanceOf(rge);
  // The same ground in another instance doesn't count.
  const auto isGround = [&](const Feature* each) {
    Feature* element = LostFace(*each).element;
    return element && WholeOf(*element).Number() == seen.ground && ProvenanceOf(*each).instance == seen.instance;
  };
  std::vector<GroundInPlace> grounds;
  // The way goes from the TTRS on the lost face up to those it is a component of, then down to
  // their components. One is taken only when all its RGEs lie on the old ground.
  for (const Feature* surface : ground.empty() ? Features() : TTRSHolding(rge))
    for (Feature* ttrs : surface->PointedAtBy(TTRSComponents))
      for (Feature* component : ttrs->Get(ttrs::LinkState) == QORLinkStandsIn ? Features() : ttrs->Get(TTRSComponents))
        if (std::ranges::all_of(RGEsOf(*component), isGround))
          grounds.push_back({ttrs, component, &ElementIn(place.instance, *ground.front())});
  return grounds;
}

}  // namespace host
