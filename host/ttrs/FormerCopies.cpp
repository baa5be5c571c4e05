/*
 * Recognises what stands on copies that a pattern no longer makes. PresentComponentsOf drops such
 * components from a TTRS, while TTRSOnFormerCopiesLike goes from one RGE to its pattern and from
 * there to the TTRS on the other former copies. Both look through a connector to the element in
 * the part, and through a tied TTRS to the wall behind a thread.
 */
#include "ttrs/FormerCopies.h"

#include <algorithm>

#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/UserFeatureStore.h"
#include "ttrs/LinkState.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A face alone may be gone from a hole that is still there.
bool IsOnFormerCopy(const Feature& element) {
  // Being gone isn't enough: nothing that the pattern makes now may share the member prefix. When
  // a pattern shrinks from 6 copies to 4, a face of the fifth counts, but a face lost from the
  // second doesn't, as other faces of that copy remain.
  const Feature* pattern = element.Get(element::Gone) ? element.Get(element::Maker) : nullptr;
  const auto isOfCopy = [copy = MemberPrefixOf(element)](const Feature* made) { return MemberPrefixOf(*made) == copy; };
  return pattern && pattern->Is(PatternType) && std::ranges::none_of(MadeBy(*pattern), isOfCopy);
}

// The element of a copy; null for anything else.
const Feature* FormerElementOf(const Feature& rge) {
  const Feature* element = rge.Get(RGEElement);
  if (element && element->Is(ConnectorType)) element = element->Get(connector::Element);
  return element && IsOnFormerCopy(*element) ? element : nullptr;
}

Features RGEsNaming(const Feature& element) {
  Features rges = element.PointedAtBy(RGEElement);
  for (const Feature* connector : element.PointedAtBy(connector::Element))
    std::ranges::copy(connector->PointedAtBy(RGEElement), std::back_inserter(rges));
  return rges;
}

bool IsTied(const Feature* ttrs) { return ttrs->Get(LinkedTTRS) && ttrs->Get(ttrs::LinkState) == QORLinkTied; }

// Of a thread, that of its wall.
const Feature* FormerElementBehind(const Feature& rge) {
  if (const Feature* element = FormerElementOf(rge)) return element;
  for (const Feature* own : TTRSHolding(rge))
    for (const Feature* wall : IsTied(own) ? RGEsOf(*own->Get(LinkedTTRS)) : Features())
      if (const Feature* element = FormerElementOf(*wall)) return element;
  return nullptr;
}

// Also those on the thread that is built on it.
Features HoldersOf(const Feature& rge) {
  // This is the way opposite to FormerElementBehind: from the wall up to the threads tied to it,
  // then to what holds their RGEs.
  Features holders = TTRSHolding(rge);
  for (const Feature* wall : TTRSHolding(rge))
    for (Feature* thread : wall->PointedAtBy(LinkedTTRS))
      for (const Feature* own : IsTied(thread) ? RGEsOf(*thread) : Features())
        std::ranges::copy(TTRSHolding(*own), std::back_inserter(holders));
  return holders;
}

// Of a TTRS: one of its elements is on such a copy, or on the thread in that.
bool StandsOnFormerCopy(Feature& component) {
  if (component.Is(RGEType)) return FormerElementOf(component);
  // A tied TTRS is judged by its wall alone; any other goes down through its components to the
  // RGEs.
  Feature* wall = IsTied(&component) ? component.Get(LinkedTTRS) : nullptr;
  if (wall) return std::ranges::any_of(RGEsOf(*wall), [](const Feature* rge) { return FormerElementOf(*rge); });
  return std::ranges::any_of(component.Items(TTRSComponents), [](Feature* each) { return StandsOnFormerCopy(*each); });
}

}  // namespace

Features PresentComponentsOf(Feature& ttrs) {
  Features present = ttrs.Get(TTRSComponents);
  std::erase_if(present, [](Feature* each) { return StandsOnFormerCopy(*each); });
  // A pattern has a typical member other than itself, and may shrink to one: with 3 of 4 members
  // gone, the last is returned. Where the TTRS is no pattern, a single component left gives an
  // empty result.
  const bool isOtherFace = present.size() == 1 && TypicalMemberOf(&ttrs) == &ttrs;
  return isOtherFace || ttrs.Get(ttrs::LinkState) == QORLinkStandsIn ? Features() : present;
}

Features TTRSOnFormerCopiesLike(const Feature& rge) {
  const Feature* given = FormerElementBehind(rge);
  Features found;
  // The maker can be dereferenced, since an element passes IsOnFormerCopy only when its maker is a
  // pattern.
  for (const Feature* element : given ? given->Get(element::Maker)->Get(maker::Elements) : Features())
    for (const Feature* named : IsOnFormerCopy(*element) ? RGEsNaming(*element) : Features())
      std::ranges::copy(HoldersOf(*named), std::back_inserter(found));
  std::erase_if(found, [&](const Feature* each) { return each->Document() != rge.Document(); });
  // unique drops only neighbours, so the sort must come first. A TTRS reached through several
  // elements is then listed once.
  std::ranges::sort(found, {}, &Feature::Number);
  found.erase(std::ranges::unique(found).begin(), found.end());
  return found;
}

}  // namespace host
