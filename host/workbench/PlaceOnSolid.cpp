#include "workbench/PlaceOnSolid.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "geometry/SolidStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

Feature& ModelOf(Feature& element) { return OriginalOf(WholeOf(element)); }

Features CopiesIn(const Feature* pattern, const Feature& original) {
  Features copies = original.PointedAtBy(element::Original);
  std::erase_if(copies, [&](Feature* each) { return MakerOf(each) != pattern; });
  return copies;
}

// The element of that name in the same hole, pad ... or member of a pattern.
Feature* NamedBeside(Feature& element, const QORUnicodeString& name) {
  Feature *const maker = MakerOf(&element), *const original = element.Get(element::Original);
  if (!original) return maker ? ElementNamed(*maker, name) : nullptr;
  const Feature* const like = NamedBeside(*original, name);
  const Features members = CopiesIn(maker, *original), likes = like ? CopiesIn(maker, *like) : Features();
  const std::size_t member = std::ranges::find(members, &element) - members.begin();
  return member < likes.size() ? likes[member] : nullptr;
}

}  // namespace

PlaceOnSolid::PlaceOnSolid(const Feature& annotation) {
  std::vector<Referent> places;
  if (Feature* support = zeq::MainSupportOf(annotation))
    for (const Feature* rge : RGEsOf(*support)) places.push_back(Referent::Of(*rge));
  const auto isLikeTheFirst = [&](const Referent& each) {
    return !each.IsLost() && each.elements.front()->Is(ElementType) &&
           &ModelOf(*each.elements.front()) == &ModelOf(*places.front().elements.front());
  };
  if (places.empty() || !std::ranges::all_of(places, isLikeTheFirst)) return;

  Feature& element = WholeOf(*places.front().elements.front());
  Feature& model = ModelOf(element);
  const Feature* const maker = MakerOf(&model);
  const Features made = maker ? MadeBy(*maker) : Features();
  if (made.empty()) return;
  kind_ = &maker->Type();
  role_ = model.Name();
  solid_ = {NamedBeside(element, made.front()->Name()), places.front().instance};
}

bool PlaceOnSolid::Matches(Feature& element) const {
  Feature& model = ModelOf(element);
  const Feature* const maker = MakerOf(&model);
  return solid_.first && maker && &maker->Type() == kind_ && model.Name() == role_;
}

Feature* PlaceOnSolid::LikeBeside(Feature& element) const {
  const Features like = AsItIsNow(NamedBeside(WholeOf(element), role_));
  return like.empty() ? nullptr : like.front();
}

}  // namespace host
