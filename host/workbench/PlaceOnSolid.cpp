#include "workbench/PlaceOnSolid.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "annotation/CountedFeatures.h"
#include "annotation/DimensionStore.h"
#include "annotation/SizesOfSolids.h"
#include "geometry/SolidStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"
#include "workbench/ElementsOfSolid.h"

namespace host {
namespace {

bool StandsOn(const Feature& solid, Feature& element) {
  Feature* const support = solid.Get(solid::Support);
  return support && &WholeOf(*support) == &WholeOf(element);
}

// The one that has made all of them, but for the face on which it stands itself.
const Feature* SolidOf(const Features& elements) {
  for (Feature* element : elements) {
    const Feature* const solid = SolidBehind(*element);
    const auto isOnIt = [&](Feature* each) { return SolidBehind(*each) == solid || StandsOn(*solid, *each); };
    if (solid && std::ranges::all_of(elements, isOnIt)) return solid;
  }
  return nullptr;
}

// Several when it says the same of each, as a "2x 11" does of two slots.
Features EqualsUnder(const Feature& annotation) {
  Feature* const support = zeq::MainSupportOf(annotation);
  if (!support) return {};
  return zeq::FeaturesCountedBy(annotation, *support).left > 0 ? AlikeMembersOf(support) : Features{support};
}

Referent PlaceOf(const Feature& rge) { return Referent::Behind(SurfaceUnder(rge.Get(RGEElement))); }

// None when some of it is lost, or is no element of a part.
Features ElementsUnder(Feature& support) {
  Features elements;
  for (const Feature* rge : RGEsOf(support)) {
    const Referent place = PlaceOf(*rge);
    if (place.IsLost() || !place.elements.front()->Is(ElementType)) return {};
    elements.push_back(place.elements.front());
  }
  return elements;
}

// One for each support; none when some of these stand on no single one.
std::vector<PlaceOnSolid::Solid> SolidsUnder(const Features& supports) {
  std::vector<PlaceOnSolid::Solid> solids;
  for (Feature* support : supports) {
    const Features elements = ElementsUnder(*support);
    const Feature* const solid = SolidOf(elements);
    if (!solid) return {};
    const auto own = std::ranges::find(elements, solid, [](Feature* each) { return SolidBehind(*each); });
    solids.emplace_back(FirstBeside(**own), PlaceOf(*RGEsOf(*support).front()).instance);
  }
  return solids;
}

QORUnicodeString RoleIn(const Feature& solid, Feature& element) {
  return SolidBehind(element) == &solid ? ModelOf(element).Name() : QORUnicodeString();
}

// Of the solid, also when a thread or an axis on it was clicked.
QORPathElement_var ElementIn(const QORPathElement& clicked) {
  return QORPathOf(SurfaceUnder(Feature::Of(clicked.GetLeaf())), &clicked);
}

Features ElementsIn(const Feature& solid, const std::vector<QORUnicodeString>& roles) {
  Features elements;
  for (const QORUnicodeString& role : roles)
    elements.push_back(role.IsEmpty() ? solid.Get(solid::Support) : ElementNamed(solid, role));
  return elements;
}

QORUnicodeString RoleOf(const QORPathElement& clicked) {
  return ModelOf(*Feature::Of(ElementIn(clicked)->GetLeaf())).Name();
}

bool IsSolidItself(const QORPathElement* clicked) { return Feature::Of(clicked->GetLeaf(), SolidType); }

QORPathElement_var LikeOn(const ClickedSolid& solid, const QORUnicodeString& role) {
  Feature* const like =
      role.IsEmpty() ? SolidBehind(*solid.first)->Get(solid::Support) : NamedBeside(*solid.first, role);
  const Features present = AsItIsNow(like);
  return present.empty() ? nullptr : QORPathOf(present.front(), solid.place);
}

void AddTo(std::vector<ClickedSolid>& solids, Feature& first, const QORPathElement_var& place,
           const QORPathElement_var& clicked) {
  const auto known = std::ranges::find_if(solids, [&](const ClickedSolid& each) { return *each.place == *place; });
  if (known == solids.end())
    solids.push_back({&first, place, {clicked}, SidesOfPrism(*SolidBehind(first))});
  else
    known->clicked.push_back(clicked);
}

}  // namespace

std::vector<ClickedSolid> ClickedSolid::In(const QORListValQORBaseUnknown_var& paths) {
  std::vector<ClickedSolid> solids;
  for (const QORPathElement_var path : paths) {
    const QORPathElement_var element = ElementIn(*path);
    Feature* const leaf = element ? Feature::Of(element->GetLeaf()) : nullptr;
    Feature* const first = leaf && (leaf->Is(ElementType) || leaf->Is(SolidType)) ? FirstBeside(*leaf) : nullptr;
    if (!first) return {};
    for (Feature* each : leaf->Is(PatternType) ? FacesInPatternOf(*first) : Features{first})
      AddTo(solids, *each, QORPathOf(each, element), path);
  }
  return solids;
}

bool ClickedSolid::IsWhole() const { return std::ranges::any_of(clicked, IsSolidItself); }

bool ClickedSolid::HasAllSides() const {
  std::vector<QORUnicodeString> sides;
  for (const Feature* face : FacesOf(*SolidBehind(*first)))
    if (IsNameOfSide(face->Name()) && LikeOn(*this, face->Name())) sides.push_back(face->Name());
  return !sides.empty() && std::ranges::none_of(sides, [&](const auto& side) { return Named(side).empty(); });
}

std::vector<QORPathElement_var> ClickedSolid::Named(const QORUnicodeString& role) const {
  std::vector<QORPathElement_var> named;
  std::ranges::copy_if(clicked, std::back_inserter(named),
                       [&](const QORPathElement_var& each) { return !IsSolidItself(each) && RoleOf(*each) == role; });
  return named;
}

Feature* ClickedSolid::Step() const {
  Features elements;
  for (const QORPathElement_var& each : clicked) elements.push_back(Feature::Of(ElementIn(*each)->GetLeaf()));
  return StepAmong(elements, *first);
}

PlaceOnSolid::PlaceOnSolid(const Feature& annotation) : onThread_(PiecesOfThreadUnder(annotation)) {
  const Features equals = EqualsUnder(annotation);
  solids_ = SolidsUnder(equals);
  if (solids_.empty()) return;
  Feature& support = *equals.front();
  const Features elements = ElementsUnder(support);
  const Feature& solid = *SolidOf(elements);
  kind_ = &solid.Type();
  for (Feature* element : elements)
    if (const QORUnicodeString role = RoleIn(solid, *element); !std::ranges::count(roles_, role))
      roles_.push_back(role);
  if (Feature* step = StepAmong(elements, *On().first)) steps_ = StepsInLineWith(*step);
  sides_ = SidesOfPrism(solid);
  if (annotation.Is(zeq::DimensionType)) measuredBy_ = ParameterOn(solid, ElementsIn(solid, roles_));
  isOnStep_ = roles_.size() == 1 && !steps_.empty() && &WholeOf(*elements.front()) == steps_.front().face;
  const bool isAboutOne = zeq::MeansOneFeature(annotation, support);
  needsSeveralFaces_ = roles_.size() > 1 && (isAboutOne || !zeq::IsNote(annotation));
  anyFaceWillDo_ = !onThread_.empty() || (needsSeveralFaces_ && std::ranges::count(roles_, QORUnicodeString()) > 0);
  needsWhole_ = needsSeveralFaces_ && isAboutOne;
  isOnAllSides_ = HasTwoWidths(support.Get(ttrs::Canonicity));
  meansMiddle_ = !zeq::IsNote(annotation);
}

bool PlaceOnSolid::HasOtherSides(const ClickedSolid& other) const {
  return sides_.AreRounded() != other.sides.AreRounded() && std::ranges::any_of(roles_, IsNameOfSide);
}

std::vector<QORUnicodeString> PlaceOnSolid::RolesOn(const ClickedSolid& other) const {
  std::vector<QORUnicodeString> roles;
  const Feature& solid = *SolidBehind(*other.first);
  if (isOnAllSides_) {
    for (const Feature* face : FacesOf(solid))
      if (IsNameOfSide(face->Name()) && !(meansMiddle_ && other.sides.IsBeyondOnlyWidth(face->Name())))
        roles.push_back(face->Name());
    return roles;
  }
  if (measuredBy_ && HasOtherSides(other))
    for (Feature* element : ElementsMeasuredBy(sides_.LikeOn(other.sides, *measuredBy_), solid))
      roles.push_back(RoleIn(solid, *element));
  else
    for (const QORUnicodeString& role : roles_) roles.push_back(sides_.LikeOn(other.sides, role));
  return roles;
}

bool PlaceOnSolid::Fits(const ClickedSolid& other) const {
  if (solids_.empty() || kind_ != &SolidBehind(*other.first)->Type()) return false;
  const std::vector<QORUnicodeString> roles = RolesOn(other);
  const auto isClicked = [&](const QORUnicodeString& role) { return !other.Named(role).empty(); };
  return other.IsWhole() || (!roles.empty() && std::ranges::all_of(roles, isClicked));
}

bool PlaceOnSolid::Includes(const QORPathElement& element, const ClickedSolid& other) const {
  return std::ranges::count(RolesOn(other), RoleOf(element)) > 0;
}

bool PlaceOnSolid::IsWholeBehind(const ClickedSolid& other, bool isAlone) const {
  if (kind_ != &SolidBehind(*other.first)->Type()) return false;
  if (other.HasAllSides()) return needsWhole_;
  if (other.clicked.size() != 1) return false;
  if (HasOtherSides(other)) return needsWhole_;
  const QORPathElement& clicked = *other.clicked.front();
  return needsWhole_ ? Includes(clicked, other) : anyFaceWillDo_ && (isAlone || !Includes(clicked, other));
}

std::vector<QORPathElement_var> PlaceOnSolid::OthersAmong(const ClickedSolid& own) const {
  std::vector<QORPathElement_var> others = own.clicked;
  std::erase_if(others, [&](const QORPathElement_var& each) { return Includes(*each, own); });
  return others.empty() ? own.clicked : others;
}

std::vector<QORPathElement_var> PlaceOnSolid::LikesOn(const ClickedSolid& other) const {
  std::vector<QORPathElement_var> likes;
  for (const QORUnicodeString& role : RolesOn(other)) {
    std::vector<QORPathElement_var> like = other.Named(role);
    if (like.empty()) like = {LikeOn(other, role)};
    if (!like.front()) return {};
    likes.insert(likes.end(), like.begin(), like.end());
  }
  return likes;
}

std::vector<QORPathElement_var> PlaceOnSolid::LikesOnStep(Feature* face, const ClickedSolid& clicked) const {
  if (!face) return {};
  Feature* const first = FirstBeside(*face);
  const ClickedSolid other =
      first == clicked.first ? clicked : ClickedSolid{first, QORPathOf(first, clicked.place), {}};
  if (!isOnStep_) return NamedBeside(*first, "wall") == face ? LikesOn(other) : std::vector<QORPathElement_var>();
  const std::vector<QORPathElement_var> named = other.Named(ModelOf(*face).Name());
  return named.empty() ? std::vector{QORPathOf(AsItIsNow(face).front(), clicked.place)} : named;
}

}  // namespace host
