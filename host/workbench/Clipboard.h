#pragma once

#include <cstddef>
#include <map>
#include <set>
#include <unordered_map>

#include "component/Weak.h"
#include "model/CutAndPaste.h"
#include "model/Feature.h"
#include "workbench/PlaceOnSolid.h"
#include "workbench/Reading.h"

namespace host {

// What was copied, as it was then. It has its own drawings and supports and no link to any document, so it keeps
// nothing alive there and outlasts the originals. The links that led outside are only remembered; a paste has them back
// while it runs, as far as they mean something in its target.
class Clipboard {
public:
  static constexpr const char* Catalogue = "QORCCPNotify";

  // Raises a QORError when an object refuses, and a paste when all do. The clipboard is then as it was; the caller
  // takes the paste back.
  void Copy(const std::vector<QORBaseUnknown_var>& objects);
  // Answers what the user should look at, a line each.
  QORUnicodeString Paste(QORDocument& target, QORICutAndPastable::Destinations destinations);

private:
  // A connector goes with the last that stands on it, and can be made again from what it connects.
  struct OuterTarget {
    explicit OuterTarget(Feature* feature);
    QORBaseUnknown_var object, element, instance;
  };
  struct OuterLink {
    Feature* holder;
    const Key* key;
    std::vector<OuterTarget> targets;
  };
  class Loan;
  struct Place {
    QORListValQORBaseUnknown_var destinations;
    Features lacking;  // of each clicked hole, pad ... that has no like of what the object stood on, an element
  };
  using Places = std::unordered_map<const Feature*, Place>;  // by object

  QORDocument& Document();
  std::vector<OuterLink> CutOuterLinks(std::size_t first);
  void Discard(std::size_t first, std::size_t end);
  Features InOrderOfPaste() const;
  // While just what was copied is selected, each copy goes beside its original. Empty when something else is.
  Places PlacesBesideOriginals(const QORDocument& target, QORICutAndPastable::Destinations destinations) const;
  // From where came what stood on the like of all that was clicked there. Empty when more was clicked, or less.
  std::set<PlaceOnSolid::Solid> SolidsLike(const ClickedSolid& other) const;
  // From where came what is about the whole that the single face clicked there stands for.
  std::set<PlaceOnSolid::Solid> WholesBehind(const ClickedSolid& other) const;
  bool IsFromThere(const PlaceOnSolid& place, const ClickedSolid& clicked, const QORDocument& target) const;
  // The step on which it stood, and those in line with it from which something else came.
  Steps StepsCopiedWith(const PlaceOnSolid& place) const;
  // Whose like was clicked: that by which most others find theirs in line with it. Null when nothing came from a step.
  const PlaceOnSolid* PlaceMeantBy(const ClickedSolid& clicked, const Steps& others) const;
  // The user has clicked another step of the same bore or shaft, on the same side.
  bool IsBesideThere(const PlaceOnSolid& place, const ClickedSolid& clicked, const QORDocument& target) const;
  // What stood on several steps of one bore or shaft goes to as many of another one: where each object goes, if
  // anywhere. Empty when all goes to the clicked step.
  std::map<const Feature*, std::vector<QORPathElement_var>> PathsByStep(const ClickedSolid& clicked,
                                                                        const QORDocument& target) const;
  // What stood on one hole goes to one hole: a click on the bore sends the size of the counterbore to that there. What
  // has no like there has no place. A note goes where the user clicks, unless that is the hole itself. So does what
  // stood on other faces of the same hole: its like there is where it came from.
  Places PlacesOnClickedSolids(const QORDocument& target, QORICutAndPastable::Destinations destinations) const;
  // Tells of each, and of what finds a place on only some of the clicked holes.
  static QORUnicodeString LeaveOutWithoutPlace(Features& sources, const Places& places);
  // Leaves out, and tells, what refuses its place, with all that hangs on it. Raises that when nothing stays of what
  // the user has copied.
  QORUnicodeString SettleAll(Features& sources, QORBaseUnknown_Associations& map,
                             QORICutAndPastable::Destinations destinations, const Places& places) const;

  QORWeak<QORDocument> document_;
  QORWeak<QORDocument> origin_;
  std::size_t first_ = 0;  // the features of the document before it are those of earlier copies
  Features objects_;
  std::unordered_map<QORBaseUnknown*, Feature*> selected_;  // what the user has copied, and the object of each
  std::vector<OuterLink> outerLinks_;
  Readings readings_;
  std::unordered_map<const Feature*, PlaceOnSolid> solidPlaces_;  // by object
};

Clipboard& TheClipboard();

}  // namespace host
