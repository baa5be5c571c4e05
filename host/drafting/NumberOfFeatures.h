#pragma once

// "4x": for how many equal features an annotation holds.

#include "model/Feature.h"

namespace host {

// On how many equal features stands what the drawing shows. Its annotation counts them.
inline constexpr Attribute<int> EqualFeatures{"EqualFeatures"};

// What the drawing says by itself. 0 when the user has typed it, or what it hangs on tells the same.
int OwnNumberOf(const Feature& drawing);
// 0 when the user has typed none.
int NumberTypedInto(const Feature& drawing);

struct TypedNumber {
  int number = 0;
  std::string behind;   // "x Ø6" of "4x Ø6"
  std::string counted;  // "Ø6"
};
// 0 when the text doesn't begin with one. "4x 9 deep" counts the features only where there are four; "2 x 45°" is a
// size anywhere.
TypedNumber NumberBefore(const QORUnicodeString& written, int there = 0);

}  // namespace host
