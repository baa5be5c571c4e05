#include "constructed/JoiningFeatures.h"

#include <algorithm>
#include <map>
#include <set>

#include "annotation/LikeStatements.h"
#include "annotation/Supported.h"
#include "constructed/ConstructedStore.h"
#include "geometry/ProductStore.h"
#include "geometry/ThreadStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Document.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A hole, slot ... or one member of a pattern of such.
struct Hole {
  auto operator<=>(const Hole&) const = default;

  Feature *instance = nullptr, *maker = nullptr;
  std::string member;
};
using Holes = std::set<Hole>;
using Shapes = std::vector<Shape>;

// For a thread, the wall into which it is cut.
Referent FaceUnder(Feature* geometry) {
  Feature* wall = geometry && IsOfThread(*geometry) ? IntactTTRS(geometry->Get(constructed::Source)) : nullptr;
  return Referent::Behind(wall ? RGEsOf(*wall).front()->Get(RGEElement) : geometry);
}

Hole HoleWith(const Referent& face) {
  const Feature* element = face.IsLost() ? nullptr : &WholeOf(*face.elements.front());
  Feature* maker = element ? element->Get(element::Maker) : nullptr;
  return maker ? Hole{face.instance, maker, MemberPrefixOf(*element)} : Hole();
}

// Each once, in their order.
std::vector<Hole> HolesWith(const Features& elements) {
  std::vector<Hole> holes;
  for (Feature* element : elements)
    if (const Hole hole = HoleWith(FaceUnder(element)); hole != Hole() && !std::ranges::count(holes, hole))
      holes.push_back(hole);
  return holes;
}

Holes HolesUnder(Feature& ttrs) {
  Holes holes;
  for (const Feature* rge : RGEsOf(ttrs)) holes.insert(HoleWith(FaceUnder(rge->Get(RGEElement))));
  return holes;
}

// The same of another hole. What else is on neither of them is common to both, or each instance has its own.
Referent LikeOf(const Referent& face, const Hole& former, const Hole& hole) {
  Feature& element = WholeOf(*face.elements.front());
  if (HoleWith(face) == former) {
    const std::string role = element.Name().Utf8().substr(former.member.size());
    return {AsItIsNow(ElementNamed(*hole.maker, hole.member + role)), hole.instance};
  }
  if (face.instance == former.instance && &element == GroundOf(former.maker))
    return {AsItIsNow(GroundOf(hole.maker)), hole.instance};
  if (face.instance != former.instance || hole.instance == former.instance) return face;
  const bool isSamePart = face.elements.front()->Document() == hole.maker->Document();
  return isSamePart ? Referent{face.elements, hole.instance} : Referent();
}

bool HaveEqualSizes(const Shape& a, const Shape& b) {
  return a.kind == b.kind && a.hollow == b.hollow &&
         (a.Is(Shape::Kind::Plane) ||
          (QORIsNoLength(a.radius - b.radius) && QORIsNoLength(a.secondRadius - b.secondRadius)));
}

bool AreEqual(const Shapes& some, const Shapes& others) {
  const auto areAsFar = [](const Shape& a, const Shape& b, const Shape& c, const Shape& d) {
    return QORIsNoLength(Distance(a, b).value_or(0) - Distance(c, d).value_or(0)) &&
           std::abs(Angle(a, b).value_or(0) - Angle(c, d).value_or(0)) <= QORFunctionEpsg();
  };
  for (std::size_t each = 0; each < some.size(); ++each)
    if (!HaveEqualSizes(some[each], others[each]) || !areAsFar(some.front(), some[each], others.front(), others[each]))
      return false;
  return true;
}

// True for what stands on no thread. The planes between which that lies tell its depth.
bool HasEqualThread(const Feature& rge, const Referent& former, const Referent& face) {
  if (!IsOfThread(*rge.Get(RGEElement))) return true;
  const std::optional<Thread> own = ThreadOf(former.elements.front()), other = ThreadOf(face.elements.front());
  const bool isDepth = Referent::Of(rge).Shapes().front().Is(Shape::Kind::Plane);
  return own && other && own->designation == other->designation && QORIsNoLength(own->diameter - other->diameter) &&
         QORIsNoLength(own->pitch - other->pitch) &&
         (!isDepth || QORIsNoLength(own->cylinder.length - other->cylinder.length));
}

// Whole ones, each with its instance.
using Faces = std::set<std::pair<const Feature*, const Feature*>>;

std::pair<const Feature*, const Feature*> WholeFace(const Referent& face) {
  return {face.instance, face.IsLost() ? nullptr : &WholeOf(*face.elements.front())};
}

Faces FacesUnder(Feature& ttrs) {
  Faces faces;
  for (const Feature* rge : RGEsOf(ttrs)) faces.insert(WholeFace(FaceUnder(rge->Get(RGEElement))));
  return faces;
}

// Be it of the thread on it, or of one of its pieces.
Features SupportsWith(const QORDocument& document, const Referent& face) {
  Features supports;
  const auto addHoldersOf = [&](const Feature& geometry) {
    if (const Feature* rge = FindRGE(document, geometry))
      std::ranges::copy(TTRSHolding(*rge), std::back_inserter(supports));
  };
  for (Feature* piece : AsItIsNow(&WholeOf(*face.elements.front()))) addHoldersOf(ElementIn(face.instance, *piece));
  for (const Feature* wall : Features(supports))
    for (const Feature* built : wall->PointedAtBy(constructed::Source))
      if (IsOfThread(*built)) addHoldersOf(*built);
  return supports;
}

// About these faces and no others, be it together with those of further holes.
Features StatementsOn(const QORDocument& document, const std::vector<Referent>& faces) {
  Faces all;
  for (const Referent& face : faces) all.insert(WholeFace(face));
  Features statements;
  for (Feature* own : SupportsWith(document, faces.back())) {
    if (FacesUnder(*own) != all) continue;
    std::ranges::copy(zeq::AnnotationsOn(*own), std::back_inserter(statements));
    for (Feature* pattern : own->PointedAtBy(TTRSComponents))
      if (TypicalMemberOf(pattern) != pattern)
        std::ranges::copy(zeq::AnnotationsOn(*pattern), std::back_inserter(statements));
  }
  return statements;
}

// Such as the size of a counterbore that has other limits than the rest.
bool HaveOwnInsteadOf(const Features& statements, const std::vector<Referent>& faces) {
  const Features own = statements.empty() ? Features() : StatementsOn(*statements.front()->Document(), faces);
  return std::ranges::any_of(statements, [&](const Feature* each) {
    const LateType* type = zeq::TypeSpeakingOfAll(*each);
    return type && std::ranges::any_of(own, [&](const Feature* other) {
             return zeq::TypeSpeakingOfAll(*other) == type && zeq::SayTheLike(*each, *other);
           });
  });
}

// Of a pattern, or of one surface that has a face in each of several holes.
class OnHoles {
public:
  explicit OnHoles(Feature& ttrs)
      : components_(ttrs.Get(TTRSComponents)),
        statements_(zeq::AnnotationsOn(ttrs)),
        areOneSurface_(!ttrs.Get(ttrs::Composite)) {
    const bool isPattern = TypicalMemberOf(&ttrs) != &ttrs;
    if (components_.size() < 2 || !(isPattern || areOneSurface_) || !IntactTTRS(&ttrs)) return;
    std::map<Hole, int> users;
    for (Feature* each : components_)
      for (const Hole& hole : HolesUnder(*each)) ++users[hole];
    for (Feature* each : components_) holes_.push_back(OwnHoleOf(*each, users));
    if (std::ranges::count(holes_, Hole())) holes_.clear();
  }

  // None when some members have no hole of their own.
  Holes GetHoles() const { return {holes_.begin(), holes_.end()}; }
  Features Without(const Holes& holes) const {
    Features staying;
    for (std::size_t each = 0; each < holes_.size(); ++each)
      if (!holes.contains(holes_[each])) staying.push_back(components_[each]);
    return staying;
  }

  // Its members, of which a slot has one for each corner. None where the hole lacks a face of them, isn't equal or has
  // the like statement for itself.
  std::vector<JoiningMember> On(const Hole& hole) const {
    const auto near = std::ranges::find(holes_, hole.instance, &Hole::instance);
    const Hole& former = near == holes_.end() ? holes_.front() : *near;
    std::vector<JoiningMember> members;
    for (std::size_t each = 0; each < holes_.size(); ++each)
      if (holes_[each] == former && members.emplace_back(LikeMember(*components_[each], former, hole)).faces.empty())
        return {};
    return members;
  }

  bool TakeAnyOf(const Holes& holes) const {
    return std::ranges::any_of(holes, [&](const Hole& each) { return !On(each).empty(); });
  }

private:
  JoiningMember LikeMember(Feature& component, const Hole& formerHole, const Hole& hole) const {
    const Features rges = RGEsOf(component);
    std::vector<Referent> likes;
    Shapes former, present;
    for (const Feature* rge : rges) {
      const Referent face = FaceUnder(rge->Get(RGEElement));
      const Referent& like = likes.emplace_back(LikeOf(face, formerHole, hole));
      if (like.IsLost() || !HasEqualThread(*rge, face, like)) return {};
      former.push_back(face.Shapes().front());
      present.push_back(like.Shapes().front());
    }
    const bool isOther = areOneSurface_ && !LieOnOneSurface(former.front(), present.front());
    if (isOther || !AreEqual(former, present) || HaveOwnInsteadOf(statements_, likes)) return {};
    JoiningMember member{&component, {}};
    for (std::size_t each = 0; each < rges.size(); ++each)
      for (Feature* element : likes[each].elements)
        member.faces.push_back({rges[each], &ElementIn(likes[each].instance, *element)});
    return member;
  }

  // What several share belongs to none beside one of its own, nor does what another one is drilled into.
  static Hole OwnHoleOf(Feature& component, const std::map<Hole, int>& users) {
    Holes own = HolesUnder(component), grounds;
    if (own.size() == 1) return *own.begin();
    for (const Hole& each : own)
      if (Feature* ground = GroundOf(each.maker)) grounds.insert(HoleWith({{ground}, each.instance}));
    std::erase_if(own, [&](const Hole& each) { return users.at(each) > 1 || grounds.contains(each); });
    if (own.size() > 1) std::erase_if(own, [](const Hole& each) { return !each.maker || AddsMaterial(*each.maker); });
    return own.size() == 1 ? *own.begin() : Hole();
  }

  Features components_, statements_;
  std::vector<Hole> holes_;
  bool areOneSurface_;
};

Holes Without(const Holes& holes, const Holes& others) {
  Holes rest = holes;
  std::erase_if(rest, [&](const Hole& each) { return others.contains(each); });
  return rest;
}

}  // namespace

std::vector<PatternBeside> PatternsBeside(Feature& pattern, const Features& leaving, const Features& joining) {
  const OnHoles members(pattern);
  const Holes present = members.GetHoles();
  if (present.empty()) return {};
  // Of some holes, only another face has been picked.
  const std::vector<Hole> leavers = HolesWith(leaving);
  std::vector<Hole> joiners = HolesWith(joining);
  std::erase_if(joiners, [&](const Hole& each) { return std::ranges::count(leavers, each) > 0; });
  Holes left = Without({leavers.begin(), leavers.end()}, present);
  // One that has got another size here may well keep what else it has in common with them.
  std::erase_if(left, [&](const Hole& each) { return members.On(each).empty(); });
  Holes former = Without(present, {joiners.begin(), joiners.end()});
  former.insert(left.begin(), left.end());
  Holes all = former;
  all.insert(joiners.begin(), joiners.end());

  std::set<Feature*> known{&pattern};
  std::vector<PatternBeside> found;
  for (const Feature* rge : pattern.Document()->FeaturesOfType(RGEType)) {
    if (!former.contains(HoleWith(FaceUnder(rge->Get(RGEElement))))) continue;
    for (Feature* holder : TTRSHolding(*rge)) {
      if (!known.insert(holder).second) continue;
      const OnHoles beside(*holder);
      const Holes own = beside.GetHoles();
      if (own.empty() || beside.TakeAnyOf(Without(former, own)) || members.TakeAnyOf(Without(own, all))) continue;
      PatternBeside taking{holder, beside.Without(left), {}};
      for (const Hole& each : joiners)
        if (!own.contains(each)) std::ranges::copy(beside.On(each), std::back_inserter(taking.joining));
      // What is about the leaving holes alone stays with them.
      if (!taking.staying.empty() || !taking.joining.empty()) found.push_back(std::move(taking));
    }
  }
  return found;
}

}  // namespace host
