#include "knowledge/LeftOutMembers.h"

#include <algorithm>
#include <set>

#include "annotation/CountedFeatures.h"
#include "annotation/Datums.h"
#include "annotation/LikeStatements.h"
#include "annotation/Supported.h"
#include "constructed/LaterMembers.h"
#include "geometry/ElementStore.h"
#include "knowledge/FindBeside.h"
#include "ttrs/RGEStore.h"

namespace host {
namespace {

// Whatever speaks of several features holds one of each. Null when nothing does.
Feature* SupportOnlyOf(Feature& face, const Feature* instance) {
  Features holders;
  for (Feature* piece : AsItIsNow(&face)) std::ranges::copy(HoldersOf(*piece, instance), std::back_inserter(holders));
  const auto sizeOf = [](Feature* holder) { return RGEsOf(*holder).size(); };
  return holders.empty() ? nullptr : *std::ranges::min_element(holders, {}, sizeOf);
}

bool LacksLikeOf(const Feature& annotation, Feature& feature) {
  return !FindOn(feature, Scope::Instance, *zeq::TypeSpeakingOfAll(annotation), [&](const Feature& other) {
    return CanContradict(other, annotation) && zeq::SayTheLike(other, annotation);
  });
}

bool LeavesOutLaterMembers(const Feature& annotation, Feature& support) {
  const Feature* instance = Referent::Of(*RGEsOf(support).front()).instance;
  return std::ranges::any_of(LaterMembersBeside(annotation), [&](Feature* face) {
    Feature* own = SupportOnlyOf(*face, instance);
    return !own || LacksLikeOf(annotation, *own);
  });
}

// A tolerance or datum stands on the pattern, be it with a direction.
bool HasDemands(Feature& pattern, const Feature& size) {
  Features supports = pattern.PointedAtBy(LinkedTTRS);
  std::erase_if(supports, [&](Feature* each) { return zeq::WithoutDirection(each) != &pattern; });
  supports.push_back(&pattern);
  return std::ranges::any_of(supports, [&](const Feature* support) {
    return std::ranges::any_of(zeq::AnnotationsOn(*support), [&](const Feature* each) {
      return (each->Is(zeq::ToleranceType) || each->Is(zeq::DatumType)) && CanContradict(*each, size);
    });
  });
}

bool LeavesOutTolerancedMembers(const Feature& size, const Feature& support) {
  const Features sized = support.Get(TTRSComponents);
  if (!size.Is(zeq::AnyDimensionType)) return false;
  return std::ranges::any_of(sized.front()->PointedAtBy(TTRSComponents), [&](Feature* pattern) {
    Features others = pattern->Get(TTRSComponents);
    const std::size_t all = others.size();
    std::erase_if(others, [own = std::set(sized.begin(), sized.end())](Feature* each) { return own.contains(each); });
    return !others.empty() && others.size() + sized.size() == all && IntactTTRS(pattern) &&
           TypicalMemberOf(pattern) != pattern && HasDemands(*pattern, size) &&
           std::ranges::any_of(others, [&](Feature* each) { return LacksLikeOf(size, *each); });
  });
}

}  // namespace

bool LeavesOutMembers(const Feature& annotation) {
  Feature* support =
      zeq::TypeSpeakingOfAll(annotation) ? IntactTTRS(zeq::WithoutDirection(zeq::MainSupportOf(annotation))) : nullptr;
  return support && zeq::FeaturesCountedBy(annotation, *support).left > 1 &&
         (LeavesOutLaterMembers(annotation, *support) || LeavesOutTolerancedMembers(annotation, *support));
}

}  // namespace host
