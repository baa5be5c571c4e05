/*
 * Finds the pattern members that an annotation leaves out although it never knew of them. The
 * support is traced back to whole faces, the patterns of these are gathered, and the support's own
 * faces are taken off. Numbers then tell whether a member came after the annotation. On import,
 * the members left out are stored by number with the copy, and later queries read them there.
 */
#include "constructed/LaterMembers.h"

#include <algorithm>
#include <set>

#include "annotation/CountedFeatures.h"
#include "annotation/Datums.h"
#include "annotation/Supported.h"
#include "constructed/ConstructedStore.h"
#include "geometry/SolidStore.h"
#include "model/Archive.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Their numbers, on what was imported.
constexpr Attribute<std::vector<int>> LeftOut{"LeftOut"};
const UndeclaredKeys ofImport{&LeftOut};

// Goes from constructed geometry to its source until it meets elements without an intact one, and
// takes the whole face of each. An axis on a bore thus yields the bore's wall.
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

// In their order. The depth of a hole in a pocket says nothing of further pockets.
Features MembersBeside(const Feature& annotation) {
  Feature* support = zeq::WithoutDirection(zeq::MainSupportOf(annotation));
  const Features faces = support ? FacesBehind(RGEsOf(*support)) : Features();
  // A face on which another of the support stands is a ground, and its pattern is not followed.
  std::set<Feature*> members, grounds;
  for (Feature* face : faces) grounds.insert(GroundOf(face));
  for (Feature* face : faces)
    if (!members.contains(face) && !grounds.contains(face))
      std::ranges::copy(FacesInPatternOf(*face), std::inserter(members, members.end()));
  for (Feature* face : faces) members.erase(face);
  Features beside(members.begin(), members.end());
  // The set is ordered by address, which differs from run to run; numbers give a stable order.
  std::ranges::sort(beside, {}, &Feature::Number);
  return beside;
}

}  // namespace

Features LaterMembersBeside(const Feature& annotation) {
  const std::vector<int> leftOut = annotation.Get(LeftOut);
  // For an annotation numbered 40, member 12 was there, but not if it returned at 55 or is listed
  // as left out.
  const auto wasThere = [&](const Feature* member) {
    const int number = member->Number();
    return std::max(number, member->Get(element::Returned)) < static_cast<int>(annotation.Number()) &&
           !std::ranges::count(leftOut, number);
  };
  const Features beside = MembersBeside(annotation);
  // One earlier member is enough to empty the answer.
  return std::ranges::any_of(beside, wasThere) ? Features() : beside;
}

Features LeftOutByImport(const Feature& source, Feature& copy) {
  Feature* support = zeq::WithoutDirection(zeq::MainSupportOf(source));
  const bool isOnSeveral = support && zeq::FeaturesCountedBy(source, *support).left > 1;
  // The first count is either zero or that of all members, so they are equal when no earlier
  // member was left out, and also when there are none beside.
  const bool meansAll = isOnSeveral && LaterMembersBeside(source).size() == MembersBeside(source).size();
  const Features leftOut = meansAll ? MembersBeside(copy) : Features();
  std::vector<int> numbers;
  for (const Feature* member : leftOut) numbers.push_back(member->Number());
  // Written even when empty.
  copy.Set(LeftOut, numbers);
  return leftOut;
}

}  // namespace host
