#pragma once

#include "model/Feature.h"

namespace host {

// The exact dimensions that an annotation has before its list is completed, and the captures that show it with them, or
// while it has none.
class FormerDimensions {
public:
  explicit FormerDimensions(Feature& annotation);

  // One that was only taken off the list, and is made anew of the same elements, goes on in the place of the new one:
  // it keeps its name, its look and all that hangs on it. The others go for good. The captures show what is new.
  void GiveWayTo(Features& made) const;

private:
  Feature& annotation_;
  Features dimensions_, captures_;
};

}  // namespace host
