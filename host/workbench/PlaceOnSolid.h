#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "geometry/ElementStore.h"
#include "model/Feature.h"
#include "model/Path.h"
#include "ttrs/SidesOfPrism.h"
#include "workbench/StepsInLine.h"
#include "workbench/ThreadsOfWalls.h"

namespace host {

// A hole, pad ... or one member of a pattern, with what was clicked of it: some of its elements, or itself.
struct ClickedSolid {
  // Nothing when one of the paths leads to anything else.
  static std::vector<ClickedSolid> In(const QORListValQORBaseUnknown_var& paths);

  bool IsWhole() const;
  // All round, as for the position of a slot.
  bool HasAllSides() const;
  // Its elements of that name that were clicked: several when a face is split.
  std::vector<QORPathElement_var> Named(const QORUnicodeString& role) const;
  // The round face that was clicked, or else the wall of the solid; null without any.
  Feature* Step() const;

  Feature* first;            // of its elements, which stands for it
  QORPathElement_var place;  // of that: it tells the instances of a part apart
  std::vector<QORPathElement_var> clicked;
  SidesOfPrism sides = {};
};

// What an annotation stood on when it was copied: the bore or the mouth of a hole, say, or two sides of a slot.
class PlaceOnSolid {
public:
  // The first element of a hole, pad ... or of one member of a pattern, and the instance in which that lies.
  using Solid = std::pair<Feature*, const Feature*>;

  explicit PlaceOnSolid(const Feature& annotation);

  // Of several equal ones, the first. Empty when it stood on nothing, or on solids that aren't equal. Only tells which
  // stood together: the solid may be gone.
  Solid On() const { return solids_.empty() ? Solid() : solids_.front(); }
  bool StoodOn(const Solid& solid) const { return std::ranges::count(solids_, solid) > 0; }
  // The round face on which it stood, or else the wall of that solid, then those in line with it, as they were.
  const Steps& InLine() const { return steps_; }
  bool IsOn(const Step& step) const { return !steps_.empty() && steps_.front().face == step.face; }
  // Of the thread on that wall, when it is a size of this; else empty.
  const PiecesOfThread& OnThread() const { return onThread_; }
  bool IsDepthOfThread() const { return onThread_.size() > 1; }
  // All that it stood on has its like among what was clicked.
  bool Fits(const ClickedSolid& other) const;
  // It stood on the like of that element of the other.
  bool Includes(const QORPathElement& element, const ClickedSolid& other) const;
  // A face alone can't hold it, unless that is the threaded wall.
  bool NeedsOtherFaces() const { return needsSeveralFaces_ || !onThread_.empty(); }
  // What was clicked stands for the whole of its like: for a width or a length, one face on which it stood, or all
  // sides; for a depth or a size of a thread, any face. One that bounds the depth does so only alone: two floors have a
  // distance.
  bool IsWholeBehind(const ClickedSolid& other, bool isAlone) const;
  // What was clicked of the solid on which it stood, without its own place if there is more.
  std::vector<QORPathElement_var> OthersAmong(const ClickedSolid& own) const;
  // The likes of all that it stood on; nothing when one is missing there.
  std::vector<QORPathElement_var> LikesOn(const ClickedSolid& other) const;
  // The same where that face, beside the clicked solid, is the like of the one on which it stood, or of its wall.
  std::vector<QORPathElement_var> LikesOnStep(Feature* face, const ClickedSolid& clicked) const;

private:
  // Only one of the two has rounded corners, which are called sides, too.
  bool HasOtherSides(const ClickedSolid& other) const;
  std::vector<QORUnicodeString> RolesOn(const ClickedSolid& other) const;

  std::vector<Solid> solids_;  // several equal ones, as for a "2x 11" of two slots
  Steps steps_;
  PiecesOfThread onThread_;
  const LateType* kind_ = nullptr;
  SidesOfPrism sides_;
  const PartKey* measuredBy_ = nullptr;  // a parameter of the solid
  bool needsSeveralFaces_ = false;
  bool needsWhole_ = false;
  bool isOnAllSides_ = false;
  bool meansMiddle_ = false;    // a slot that is open has none along it
  bool anyFaceWillDo_ = false;  // to mean a depth, or a size of a thread
  bool isOnStep_ = false;       // and on nothing else
  // The names of its elements; an empty one for the face on which the solid itself stands.
  std::vector<QORUnicodeString> roles_;
};

}  // namespace host
