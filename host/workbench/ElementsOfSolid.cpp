/*
 * Finds its way between the elements of a solid, also when a pattern has repeated them. Copies
 * lead back to their originals, where names and makers are looked up, and the result is carried
 * over to the same copy again. The functions build on each other: StepAmong and FirstBeside end in
 * NamedBeside, and SolidBehind starts from ModelOf.
 */
#include "workbench/ElementsOfSolid.h"

#include <algorithm>

#include "constructed/ConstructedStore.h"
#include "geometry/SolidStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

Features CopiesIn(const Feature* pattern, const Feature& original) {
  Features copies = original.PointedAtBy(element::Original);
  std::erase_if(copies, [&](Feature* each) { return MakerOf(each) != pattern; });
  return copies;
}

}  // namespace

Feature* SurfaceUnder(Feature* geometry) {
  Feature* source = geometry ? geometry->Get(constructed::Source) : nullptr;
  if (!IntactTTRS(source)) return geometry;
  // Goes on through a chain of constructions as long as each rests on exactly one surface. With
  // two surfaces, the geometry reached so far is the answer.
  const std::vector<Features> surfaces = BySurface(RGEsOf(*source));
  return surfaces.size() == 1 ? SurfaceUnder(surfaces.front().front()->Get(RGEElement)) : geometry;
}

Feature& ModelOf(Feature& element) { return OriginalOf(WholeOf(element)); }

Feature* SolidBehind(Feature& elementOrSolid) { return Feature::Of(MakerOf(&ModelOf(elementOrSolid)), SolidType); }

Feature* NamedBeside(Feature& element, const QORUnicodeString& name) {
  Feature *const maker = MakerOf(&element), *const original = element.Get(element::Original);
  if (!original) return maker ? ElementNamed(*maker, name) : nullptr;
  // The name is looked up beside the original, which may be a copy itself, hence the recursion.
  // The position among the copies then links the two: the third copy of a wall leads to the third
  // copy of the floor. This needs both lists in the same order.
  const Feature* const like = NamedBeside(*original, name);
  const Features members = CopiesIn(maker, *original), likes = like ? CopiesIn(maker, *like) : Features();
  const std::size_t member = std::ranges::find(members, &element) - members.begin();
  return member < likes.size() ? likes[member] : nullptr;
}

Feature* FirstBeside(Feature& elementOrSolid) {
  const Feature* const solid = SolidBehind(elementOrSolid);
  const Features made = solid ? MadeBy(*solid) : Features();
  if (made.empty()) return nullptr;
  return &elementOrSolid == solid ? made.front() : NamedBeside(WholeOf(elementOrSolid), made.front()->Name());
}

Feature* StepAmong(const Features& elements, Feature& first) {
  const auto isRound = [](const Feature* each) {
    const std::optional<Shape> shape = ShapeOf(each);
    return shape && shape->IsRoundWall();
  };
  const auto round = std::ranges::find_if(elements, isRound);
  return round == elements.end() ? NamedBeside(first, "wall") : &WholeOf(**round);
}

}  // namespace host
