/*
 * Looks for patterns on the same holes as a given one, and gathers for each the faces with which
 * it could grow by the holes of the elements passed in. Patterns match when the sets of holes
 * under their RGEs are equal, whichever faces they use.
 */
#include "ttrs/JoiningFeatures.h"

#include <algorithm>
#include <set>

#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Document.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using Hole = std::tuple<unsigned, unsigned, std::string>;

// The role is left out, so different faces of one hole give equal keys.
Hole HoleWith(const Feature& rge) {
  const Provenance seen = ProvenanceOf(rge);
  return {seen.instance, seen.maker, seen.member};
}

std::set<Hole> HolesUnder(Feature& ttrs) {
  std::set<Hole> holes;
  for (const Feature* rge : RGEsOf(ttrs)) holes.insert(HoleWith(*rge));
  return holes;
}

// Empty when one of them is missing.
Features FacesLike(Feature& member, Feature& element) {
  const Referent joining = Referent::Behind(&element);
  Feature* face = joining.IsLost() ? nullptr : &WholeOf(*joining.elements.front());
  const Feature* maker = face ? MakerOf(face) : nullptr;
  Features like;
  for (const Feature* rge : RGEsOf(member)) {
    // The prefix picks the joining hole and the role picks the face in it that corresponds to the
    // member's.
    const std::string name = maker ? MemberPrefixOf(*face) + ProvenanceOf(*rge).role : "";
    const Features pieces = maker ? AsItIsNow(ElementNamed(*maker, name)) : Features();
    if (pieces.empty()) return {};
    for (Feature* piece : pieces) like.push_back(&ElementIn(joining.instance, *piece));
  }
  return like;
}

}  // namespace

std::vector<PatternBeside> PatternsBeside(Feature& pattern, const Features& elements) {
  const std::set<Hole> holes = HolesUnder(pattern);
  // With the given pattern known from the start, it can't be found beside itself.
  std::set<Feature*> known{&pattern};
  std::vector<PatternBeside> beside;
  for (const Feature* rge : pattern.Document()->FeaturesOfType(RGEType)) {
    // A match has an RGE in every hole, so looking in the first one finds all candidates. The
    // pattern must have at least one RGE.
    if (HoleWith(*rge) != *holes.begin()) continue;
    for (Feature* holder : TTRSHolding(*rge)) {
      const auto members = holder->Items(TTRSComponents);
      const bool isPattern = known.insert(holder).second && IntactTTRS(holder) && TypicalMemberOf(holder) != holder;
      if (!isPattern || members.size() != holes.size() || HolesUnder(*holder) != holes) continue;
      PatternBeside& found = beside.emplace_back(holder);
      for (Feature* element : elements)
        if (Features faces = FacesLike(*members.front(), *element); !faces.empty())
          found.joining.push_back(std::move(faces));
    }
  }
  return beside;
}

}  // namespace host
