#pragma once

#include <array>
#include <optional>

#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

// A keyway lies at 3 o'clock in one hub and at 12 o'clock in another: its width runs between other sides there, and
// another parameter measures it. So it is with any slot, pocket or pad that is turned.
class SidesOfPrism {
public:
  // Anything but a prism has no sides that could take the place of others.
  explicit SidesOfPrism(const Feature& solid);

  // The name of what takes the place of that element there.
  QORUnicodeString LikeOn(const SidesOfPrism& other, const QORUnicodeString& name) const;
  const PartKey& LikeOn(const SidesOfPrism& other, const PartKey& parameter) const;

private:
  // By how many quarters it has to be turned to lie as the other one does.
  std::size_t QuartersTo(const SidesOfPrism& other) const;
  // Whether a side lies where its like does on the other prism, as on a plate that has only got another size.
  bool AnyStaysOn(const SidesOfPrism& other) const;

  bool areRounded_ = false;  // then every second side is a corner
  std::array<std::optional<Shape>, 4> straight_;
  // From each straight side to the one across. That is a logarithm, as twice as wide is as unlike as half as wide. What
  // is open there has no end, and less so for the side that is missing.
  std::array<double, 4> reaches_{};
};

}  // namespace host
