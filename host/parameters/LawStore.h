#pragma once

#include "model/Feature.h"

namespace host {

// "QORStatLaw". Its `OwnName` is the name of its kind.
extern const LateType StatLawType;

namespace law {
inline constexpr Attribute<int> Code{"Code"};
// Each list of values is in step with its names.
inline constexpr Attribute<Texts> NumberNames{"NumberNames"};
inline constexpr Attribute<Reals> Numbers{"Numbers"};
inline constexpr Attribute<Texts> TextNames{"TextNames"};
inline constexpr Attribute<Texts> TextValues{"Texts"};
}  // namespace law

}  // namespace host
