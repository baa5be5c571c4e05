#pragma once

#include <utility>

#include "geometry/ElementStore.h"
#include "model/Feature.h"

namespace host {

// What an annotation stood on when it was copied: its bore, counterbore or mouth, say, and of which hole.
class PlaceOnSolid {
public:
  // The first element of a hole, pad ... or of one member of a pattern, and the instance in which that lies.
  using Solid = std::pair<const Feature*, const Feature*>;

  explicit PlaceOnSolid(const Feature& annotation);

  // Empty when it stood on nothing or on several elements. Only tells which stood together: the solid may be gone.
  const Solid& On() const { return solid_; }
  // That element is in its hole what this was in its own.
  bool Matches(Feature& element) const;
  // What is in the hole of that element what this was in its own; null when nothing is.
  Feature* LikeBeside(Feature& element) const;

private:
  Solid solid_{};
  const LateType* kind_ = nullptr;
  QORUnicodeString role_;
};

}  // namespace host
