#include "workbench/PlacesOnSolids.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "annotation/AnnotationStore.h"
#include "geometry/ProductStore.h"
#include "workbench/ElementsOfSolid.h"

namespace host {

std::set<PlaceOnSolid::Solid> PlacesOnSolids::SolidsLike(const ClickedSolid& other) const {
  std::set<PlaceOnSolid::Solid> solids;
  std::vector<const PlaceOnSolid*> fitting;
  for (const auto& [object, place] : places_)
    if (place.Fits(other)) {
      fitting.push_back(&place);
      solids.insert(place.On());
    }
  const auto isMeant = [&](const QORPathElement* clicked) {
    return std::ranges::any_of(fitting, [&](const PlaceOnSolid* each) { return each->Includes(*clicked, other); });
  };
  return other.IsWhole() || std::ranges::all_of(other.clicked, isMeant) ? solids : std::set<PlaceOnSolid::Solid>();
}

std::set<PlaceOnSolid::Solid> PlacesOnSolids::WholesBehind(const ClickedSolid& other, bool isAlone) const {
  std::set<PlaceOnSolid::Solid> solids;
  for (const auto& [object, place] : places_)
    if (place.IsWholeBehind(other, isAlone)) solids.insert(place.On());
  return solids;
}

bool PlacesOnSolids::IsFromThere(const PlaceOnSolid& place, const ClickedSolid& clicked,
                                 const PasteTarget& target) const {
  return target.isOrigin && place.StoodOn({clicked.first, InstanceIn(target.document, InstanceIn(*clicked.place))});
}

Steps PlacesOnSolids::StepsCopiedWith(const PlaceOnSolid& place) const {
  Steps steps = place.InLine();
  std::erase_if(steps, [&](const Step& step) {
    return std::ranges::none_of(places_, [&](const auto& each) {
      return each.second.On().second == place.On().second && each.second.IsOn(step);
    });
  });
  return steps;
}

const PlaceOnSolid* PlacesOnSolids::PlaceMeantBy(const ClickedSolid& clicked, const Steps& others) const {
  const auto unlikeness = [&](const PlaceOnSolid& each) {
    const Features likes = LikesOfSteps(StepsCopiedWith(each), others);
    return std::tuple(std::ranges::count(likes, nullptr), !each.Fits(clicked),
                      each.InLine().front().UnlikenessTo(others.front()), each.On().first->Number());
  };
  std::map<decltype(unlikeness(places_.begin()->second)), const PlaceOnSolid*> ranked;
  for (const auto& [object, place] : places_)
    if (!place.InLine().empty()) ranked.emplace(unlikeness(place), &place);
  return ranked.empty() ? nullptr : ranked.begin()->second;
}

bool PlacesOnSolids::IsBesideThere(const PlaceOnSolid& place, const ClickedSolid& clicked,
                                   const PasteTarget& target) const {
  const Steps& steps = place.InLine();
  const auto own = std::ranges::find(steps, clicked.Step(), &Step::face);
  return target.isOrigin && place.On().second == InstanceIn(target.document, InstanceIn(*clicked.place)) &&
         own != steps.end() && !own->IsOpposedTo(steps.front());
}

std::map<const Feature*, std::vector<QORPathElement_var>> PlacesOnSolids::PathsByStep(const ClickedSolid& clicked,
                                                                                      const PasteTarget& target) const {
  if (!clicked.Step()) return {};
  const Steps others = StepsInLineWith(*clicked.Step());
  const PlaceOnSolid* const meant = PlaceMeantBy(clicked, others);
  if (!meant || IsBesideThere(*meant, clicked, target)) return {};
  const Steps steps = StepsCopiedWith(*meant);
  if (steps.size() < 2) return {};
  const Features likes = LikesOfSteps(steps, others);
  std::map<const Feature*, std::vector<QORPathElement_var>> paths;
  for (const auto& [object, place] : places_)
    for (std::size_t each = 0; each < steps.size(); ++each)
      if (place.On().second == meant->On().second && place.IsOn(steps[each]))
        paths[object] = place.LikesOnStep(likes[each], clicked);
  return paths;
}

PastePlaces PlacesOnSolids::For(const PasteTarget& target) const {
  PastePlaces places;
  if (!target.destinations) return places;
  const bool isAlone = target.destinations->Size() == 1;
  std::set<PlaceOnSolid::Solid> served;  // with the step that was clicked before
  for (const ClickedSolid& clicked : ClickedSolid::In(*target.destinations)) {
    const Feature* const instance = InstanceIn(*clicked.place);
    if (served.contains({clicked.first, instance})) continue;
    const std::set<PlaceOnSolid::Solid> solids = SolidsLike(clicked), wholes = WholesBehind(clicked, isAlone);
    const auto byStep = PathsByStep(clicked, target);
    for (const auto& [object, paths] : byStep)
      for (const QORPathElement_var& path : paths) served.emplace(FirstBeside(*Feature::Of(path->GetLeaf())), instance);
    const auto pathsFor = [&](const Feature& object, const PlaceOnSolid& place) {
      const bool isFromThere = IsFromThere(place, clicked, target) && !clicked.HasAllSides();
      if (const auto own = byStep.find(&object); own != byStep.end() && !zeq::IsNote(object)) return own->second;
      if (!isFromThere && place.NeedsOtherFaces() && wholes.contains(place.On())) return place.LikesOn(clicked);
      if (!solids.contains(place.On())) return clicked.clicked;
      if (clicked.IsWhole()) return place.LikesOn(clicked);
      if (zeq::IsNote(object)) return clicked.clicked;
      return isFromThere ? place.OthersAmong(clicked) : place.LikesOn(clicked);
    };
    for (const auto& [object, place] : places_) {
      std::vector<QORPathElement_var> paths = pathsFor(*object, place);
      if (place.IsDepthOfThread()) std::erase_if(paths, [](const auto& path) { return !IsThreaded(*path); });
      auto& [destinations, onThread, lacking] = places[object];
      onThread = place.OnThread();
      for (QORPathElement* path : paths) destinations.Append(path);
      if (paths.empty()) lacking.push_back(clicked.first);
    }
  }
  return places;
}

}  // namespace host
