/*
 * Gathers the steps of a bore or shaft from one of its round faces, and finds for the steps of one
 * their likes on another. StepsInLineWith puts the given face first, and LikesOfSteps takes the
 * first of each list as a pair and measures the other steps from it. So the order of the lists
 * matters, and neither list may be empty.
 */
#include "workbench/StepsInLine.h"

#include <algorithm>
#include <cmath>

#include "geometry/ElementStore.h"
#include "geometry/Extent.h"
#include "geometry/ProductStore.h"
#include "geometry/ThreadStore.h"

namespace host {
namespace {

// Both extents are taken along the axis of the first wall, so they can be compared. Walls from 0
// to 10 and from 10 to 15 join; from 12 to 15 there is a gap.
bool Join(const Shape& wall, const Shape& next) {
  const Extent one = ExtentAlong(wall, wall.Axis()), other = ExtentAlong(next, wall.Axis());
  return one.from < other.to + Resolution && other.from < one.to + Resolution;
}

// The face must belong to a part, for the ancestor is used without a check. Equal hollowness keeps
// a shaft on the same axis from counting as a step of the bore.
Features RoundFacesInLineWith(const Step& step) {
  Features faces = AllFacesOf(*step.face->Ancestor(PartType));
  std::erase_if(faces, [&](const Feature* face) {
    const Shape shape = *ShapeOf(face);
    return !shape.IsRoundWall() || shape.hollow != step.wall.hollow || !AreCoaxial(shape, step.wall);
  });
  return faces;
}

}  // namespace

Step Step::Of(Feature& roundFace) {
  return {&roundFace, roundFace.Get(element::Geometry), ThreadOf(&roundFace).has_value()};
}

// Pairs compare by their first member first, so a difference in thread outweighs any difference in
// radius.
std::pair<bool, double> Step::UnlikenessTo(const Step& other) const {
  return {isThreaded != other.isThreaded, std::abs(wall.radius - other.wall.radius)};
}

Steps StepsInLineWith(Feature& roundFace) {
  Steps steps{Step::Of(roundFace)};
  Features rest = RoundFacesInLineWith(steps.front());
  const auto joins = [&](const Feature* face) {
    return std::ranges::any_of(steps, [&](const Step& step) { return Join(step.wall, *ShapeOf(face)); });
  };
  // The search starts again after each face, because a new step can reach one that joined nothing
  // before: from 0 to 10, a wall from 15 to 20 has to wait for the one from 10 to 15. Each round
  // erases a face, so the loop ends. A wall of several faces enters once, as its whole.
  for (auto next = rest.end(); (next = std::ranges::find_if(rest, joins)) != rest.end(); rest.erase(next))
    if (Feature& whole = WholeOf(**next); !std::ranges::count(steps, &whole, &Step::face))
      steps.push_back(Step::Of(whole));
  return steps;
}

// A narrower bore behind a thread doesn't become the spotface before another one.
Features LikesOfSteps(const Steps& steps, const Steps& others) {
  const auto areAlike = [&](const Step& step, const Step& other) {
    // The product is negative when one step widens and the other narrows. From radius 5 to 8 is 3,
    // from 6 to 4 is -2, so these two are not alike. A step as wide as the first gives 0 and
    // passes with either.
    const double widening = step.wall.radius - steps.front().wall.radius;
    return step.isThreaded == other.isThreaded && step.wall.kind == other.wall.kind &&
           widening * (other.wall.radius - others.front().wall.radius) >= 0;
  };
  const auto unlikeness = [&](const Step& step, const Step& other) {
    const auto placeOf = [](const Step& each, const Step& from) {
      return (each.wall.Centre() - from.wall.Centre()) * from.wall.Direction();
    };
    // Compared in this order: the side on which the step opens, then thread and radius, then how
    // far its distance from the first step differs from the other's.
    return std::tuple(step.IsOpposedTo(steps.front()) != other.IsOpposedTo(others.front()), step.UnlikenessTo(other),
                      std::abs(placeOf(step, steps.front()) - placeOf(other, others.front())));
  };
  std::vector<std::tuple<decltype(unlikeness(steps[0], others[0])), std::size_t, std::size_t>> pairs;
  // Starts at 1, as the first steps belong together whatever they are like.
  for (std::size_t step = 1; step < steps.size(); ++step)
    for (std::size_t other = 1; other < others.size(); ++other)
      if (areAlike(steps[step], others[other])) pairs.emplace_back(unlikeness(steps[step], others[other]), step, other);
  std::ranges::sort(pairs);

  // By index of steps; null stays where no like was found.
  Features likes(steps.size());
  likes.front() = others.front().face;
  // The pairs come with the least unlike first, and a pair counts if both its step and its face
  // are still free. So a face goes to one step at most, and a step whose candidates are all taken
  // gets none.
  for (const auto& [_, step, other] : pairs)
    if (!likes[step] && !std::ranges::count(likes, others[other].face)) likes[step] = others[other].face;
  return likes;
}

}  // namespace host
