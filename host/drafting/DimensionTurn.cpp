#include "drafting/DimensionTurn.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"

namespace host {
namespace {

// The end whose geometry tells its sides apart, if there is one.
struct Guide {
  explicit Guide(const Feature& dimension) {
    const Features ends = EndsOf(dimension);
    const MeasuredElements elements = MeasuredElementsOf(ends).value_or(MeasuredElements());
    if (elements.empty()) return;
    const auto withSides = std::ranges::find_if(elements, [](const auto& each) { return !each.shape.IsRoundAbout(); });
    isRoundAbout = withSides == elements.end();
    const std::size_t place = isRoundAbout ? 0 : withSides - elements.begin();
    end = ends[place];
    sight = {MannerOf(dimension).plane, elements[place].shape.frame};
  }

  Feature* end = nullptr;
  Sight sight;
  bool isRoundAbout = false;
};

}  // namespace

Turn TakeTurn(Feature& dimension, bool isInPlace) {
  const Guide guide(dimension);
  const Sight seen = guide.end ? guide.end->Get(dimend::ViewSeen) : Sight();
  const Turn turn = seen.To(guide.sight);
  if (turn.IsNone()) return {};
  const bool hasOnlySpun = guide.isRoundAbout && isInPlace;
  guide.end->Set(dimend::ViewSeen, hasOnlySpun ? guide.sight : seen.After(turn));
  return hasOnlySpun ? Turn() : turn;
}

Sight SightOf(const Feature& dimension) { return Guide(dimension).sight; }

Sight LastSightOf(const Feature& dimension) {
  const Feature* end = Guide(dimension).end;
  return end ? end->Get(dimend::ViewSeen) : Sight();
}

void RenewSight(Feature& dimension) {
  const Guide guide(dimension);
  if (guide.end) guide.end->Set(dimend::ViewSeen, guide.sight);
}

void NoteSight(Feature& dimension) {
  const Guide guide(dimension);
  if (guide.end && guide.end->Get(dimend::ViewSeen).IsUnknown()) guide.end->Set(dimend::ViewSeen, guide.sight);
}

void ForgetSight(Feature& dimension) {
  for (Feature* end : EndsOf(dimension)) end->Set(dimend::ViewSeen, {});
}

void CarrySight(Feature& dimension, const Turn& turn) {
  for (Feature* end : EndsOf(dimension)) end->Set(dimend::ViewSeen, end->Get(dimend::ViewSeen).After(turn));
}

}  // namespace host
