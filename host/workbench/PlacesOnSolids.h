#pragma once

#include <map>
#include <set>
#include <unordered_map>
#include <vector>

#include "workbench/PasteTarget.h"
#include "workbench/PlaceOnSolid.h"

namespace host {

struct PastePlace {
  QORListValQORBaseUnknown_var In(QORDocument& document) const {
    return onThread.empty() ? destinations : PiecesOnWalls(onThread, destinations, document);
  }

  QORListValQORBaseUnknown_var destinations;
  PiecesOfThread onThread;  // for what goes onto the threads of the destinations
  Features lacking;         // of each clicked hole, pad ... that has no like of what the object stood on, an element
};
using PastePlaces = std::unordered_map<const Feature*, PastePlace>;  // by object of the clipboard

// On which holes, pads ... stood what was copied, and where it finds its like on others.
class PlacesOnSolids {
public:
  void Add(const Feature& object, const Feature& source) { places_.emplace(&object, source); }
  // What stood on one hole goes to one hole: a click on the bore sends the size of the counterbore to that there. What
  // has no like there has no place. A note goes where the user clicks, unless that is the hole itself. So does what
  // stood on other faces of the same hole: its like there is where it came from.
  PastePlaces For(const PasteTarget& target) const;

private:
  // From where came what stood on the like of all that was clicked there. Empty when more was clicked, or less.
  std::set<PlaceOnSolid::Solid> SolidsLike(const ClickedSolid& other) const;
  // From where came what is about the whole that the single face clicked there stands for.
  std::set<PlaceOnSolid::Solid> WholesBehind(const ClickedSolid& other, bool isAlone) const;
  bool IsFromThere(const PlaceOnSolid& place, const ClickedSolid& clicked, const PasteTarget& target) const;
  // The step on which it stood, and those in line with it from which something else came.
  Steps StepsCopiedWith(const PlaceOnSolid& place) const;
  // Whose like was clicked: that by which most others find theirs in line with it. Null when nothing came from a step.
  const PlaceOnSolid* PlaceMeantBy(const ClickedSolid& clicked, const Steps& others) const;
  // The user has clicked another step of the same bore or shaft, on the same side.
  bool IsBesideThere(const PlaceOnSolid& place, const ClickedSolid& clicked, const PasteTarget& target) const;
  // What stood on several steps of one bore or shaft goes to as many of another one: where each object goes, if
  // anywhere. Empty when all goes to the clicked step.
  std::map<const Feature*, std::vector<QORPathElement_var>> PathsByStep(const ClickedSolid& clicked,
                                                                        const PasteTarget& target) const;

  std::unordered_map<const Feature*, PlaceOnSolid> places_;  // by object
};

}  // namespace host
