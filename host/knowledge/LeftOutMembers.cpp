#include "knowledge/LeftOutMembers.h"

#include <algorithm>
#include <set>

#include "annotation/CountedFeatures.h"
#include "annotation/Datums.h"
#include "annotation/LikeStatements.h"
#include "annotation/Supported.h"
#include "constructed/ConstructedStore.h"
#include "geometry/SolidStore.h"
#include "knowledge/FindBeside.h"
#include "ttrs/RGEStore.h"

namespace host {
namespace {

// For a thread, the wall into which it is cut.
Features FacesBehind(const Features& rges) {
  Features faces;
  for (const Feature* rge : rges)
    for (Feature* element : Referent::Of(*rge).elements) {
      Feature* source = IntactTTRS(element->Get(constructed::Source));
      std::ranges::copy(source ? FacesBehind(RGEsOf(*source)) : Features{&WholeOf(*element)},
                        std::back_inserter(faces));
    }
  return faces;
}

// A face of each that isn't among them. None when one of these was there before an annotation that was made for the
// others alone.
// The depth of a hole in a pocket says nothing of further pockets.
Features LaterMembersBeside(const Features& faces, const Feature& annotation) {
  std::set<Feature*> members, grounds;
  for (Feature* face : faces) grounds.insert(GroundOf(face));
  for (Feature* face : faces)
    if (!members.contains(face) && !grounds.contains(face))
      std::ranges::copy(FacesInPatternOf(*face), std::inserter(members, members.end()));
  for (Feature* face : faces) members.erase(face);
  const auto wasThere = [&](const Feature* member) {
    return std::max<int>(member->Number(), member->Get(element::Returned)) < static_cast<int>(annotation.Number());
  };
  const bool meansAll = annotation.Get(zeq::MeansWholePattern) || std::ranges::none_of(members, wasThere);
  return meansAll ? Features(members.begin(), members.end()) : Features();
}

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
  const Features rges = RGEsOf(support);
  const Feature* instance = Referent::Of(*rges.front()).instance;
  return std::ranges::any_of(LaterMembersBeside(FacesBehind(rges), annotation), [&](Feature* face) {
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
