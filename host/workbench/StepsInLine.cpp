#include "workbench/StepsInLine.h"

#include <algorithm>
#include <cmath>

#include "geometry/ElementStore.h"
#include "geometry/Extent.h"
#include "geometry/ProductStore.h"
#include "workbench/ElementsOfSolid.h"

namespace host {
namespace {

std::optional<Step> StepOf(Feature& first) {
  Feature* wall = NamedBeside(first, "wall");
  if (!wall) return std::nullopt;
  return Step{&first, wall->Get(element::Geometry), ThreadOf(wall).has_value()};
}

bool Join(const Shape& wall, const Shape& next) {
  const Extent one = ExtentAlong(wall, wall.Axis()), other = ExtentAlong(next, wall.Axis());
  return one.from < other.to + Resolution && other.from < one.to + Resolution;
}

// Also those of counterbores and countersinks, by which one hole may join the next.
Features RoundFacesInLineWith(const Step& step) {
  Features faces = AllFacesOf(*step.first->Ancestor(PartType));
  std::erase_if(faces, [&](const Feature* face) {
    const Shape shape = *ShapeOf(face);
    return !shape.IsRoundWall() || shape.hollow != step.wall.hollow || !AreCoaxial(shape, step.wall);
  });
  return faces;
}

}  // namespace

std::pair<bool, double> Step::UnlikenessTo(const Step& other) const {
  return {isThreaded != other.isThreaded, std::abs(wall.radius - other.wall.radius)};
}

Steps StepsInLineWith(Feature& first) {
  const std::optional<Step> own = StepOf(first);
  if (!own) return {};
  Steps steps{*own};
  std::vector<Shape> joined{own->wall};
  Features rest = RoundFacesInLineWith(*own);
  const auto joins = [&](const Feature* face) {
    return std::ranges::any_of(joined, [&](const Shape& each) { return Join(each, *ShapeOf(face)); });
  };
  for (auto next = rest.end(); (next = std::ranges::find_if(rest, joins)) != rest.end(); rest.erase(next)) {
    joined.push_back(*ShapeOf(*next));
    Feature* const solid = FirstBeside(**next);
    if (!solid || std::ranges::count(steps, solid, &Step::first) > 0) continue;
    if (const std::optional<Step> step = StepOf(*solid)) steps.push_back(*step);
  }
  return steps;
}

// A narrower bore behind a thread doesn't become the spotface before another one.
Features LikesOfSteps(const Steps& steps, const Steps& others) {
  const auto areAlike = [&](const Step& step, const Step& other) {
    const double widening = step.wall.radius - steps.front().wall.radius;
    return step.isThreaded == other.isThreaded && widening * (other.wall.radius - others.front().wall.radius) >= 0;
  };
  const auto unlikeness = [&](const Step& step, const Step& other) {
    const auto placeOf = [](const Step& each, const Step& from) {
      return (each.wall.Centre() - from.wall.Centre()) * from.wall.Direction();
    };
    return std::tuple(step.IsOpposedTo(steps.front()) != other.IsOpposedTo(others.front()), step.UnlikenessTo(other),
                      std::abs(placeOf(step, steps.front()) - placeOf(other, others.front())));
  };
  std::vector<std::tuple<decltype(unlikeness(steps[0], others[0])), std::size_t, std::size_t>> pairs;
  for (std::size_t step = 1; step < steps.size(); ++step)
    for (std::size_t other = 1; other < others.size(); ++other)
      if (areAlike(steps[step], others[other])) pairs.emplace_back(unlikeness(steps[step], others[other]), step, other);
  std::ranges::sort(pairs);

  Features likes(steps.size());
  likes.front() = others.front().first;
  for (const auto& [_, step, other] : pairs)
    if (!likes[step] && !std::ranges::count(likes, others[other].first)) likes[step] = others[other].first;
  return likes;
}

}  // namespace host
