/*
 * Finds by how many quarter turns a slot, pocket or pad differs from another one, and translates
 * side names and the keys of width and length to match. The constructor measures the solid once,
 * so the object doesn't follow later changes of it. Both LikeOn overloads then compare two such
 * sets of measures through QuartersTo, which answers 0 as soon as one side has stayed in its
 * place.
 */
#include "ttrs/SidesOfPrism.h"

#include <cmath>
#include <string>

#include "geometry/SolidStore.h"
#include "parameters/ParameterStore.h"
#include "ttrs/SeenFace.h"

namespace host {
namespace {

// Needs a name that passed IsNameOfSide and has a number from 1 after "side", since stoul throws
// without digits.
std::size_t IndexOf(const QORUnicodeString& side) { return std::stoul(side.Utf8().substr(4)) - 1; }

QORUnicodeString SideAt(std::size_t index) { return "side" + std::to_string(index + 1); }

bool IsOpenAt(const Feature& solid, const QORUnicodeString& name) {
  const Feature* const side = ElementNamed(solid, name);
  return side && !ShownByPart(*side, side->Get(element::Geometry));
}

bool IsNameOfSide(const QORUnicodeString& name) {
  const std::string text = name.Utf8();
  return text.starts_with("side") && text.find('+') == text.npos;
}

}  // namespace

SidesOfPrism::SidesOfPrism(const Feature& solid) {
  // What is no prism keeps four reaches of 0 and no shapes, so all turns are equally unlike and
  // QuartersTo gives 0.
  if (!solid.Is(SlotType) && !solid.Is(PocketType) && !solid.Is(PadType)) return;
  areRounded_ = solid.Get(solid::Variant) == solid::Form::Rounded;
  const double width = MillimetresOf(solid.Get(solid::Width));
  // The two half circles at the ends add one width to the length: 10 wide and 30 long reaches 40.
  const double roundEnds = solid.Get(solid::Variant) == solid::Form::Round ? width : 0;
  const double length = MillimetresOf(solid.Get(solid::Length)) + roundEnds;
  const double endless = std::log(LargestSize);
  for (std::size_t side = 0; side < reaches_.size(); ++side) {
    const QORUnicodeString name = SideAt(areRounded_ ? 2 * side : side);
    straight_[side] = ShapeOf(ElementNamed(solid, name));
    reaches_[side] += std::log(side % 2 == 0 ? width : length);
    if (solid.Is(PadType) || !IsOpenAt(solid, name)) continue;
    // The open side gets twice what the side across gets, so that half a turn can be told from
    // none. With only closed sides, opposite reaches are equal and 0 wins over 2.
    reaches_[side] += 2 * endless;
    reaches_[(side + 2) % reaches_.size()] += endless;
  }
}

bool SidesOfPrism::AnyStaysOn(const SidesOfPrism& other) const {
  for (std::size_t side = 0; side < straight_.size(); ++side) {
    const std::optional<Shape>&own = straight_[side], &like = other.straight_[side];
    // One surface isn't enough, as two separate slots in a row share one too. Holding is tried
    // both ways because the longer side may have its point beyond the shorter one.
    if (own && like && LieOnOneSurface(*own, *like) && (own->Holds(like->PointOn()) || like->Holds(own->PointOn())))
      return true;
  }
  return false;
}

// A plate that is a little longer than wide may have become a little wider than long, and isn't turned.
std::size_t SidesOfPrism::QuartersTo(const SidesOfPrism& other) const {
  if (AnyStaysOn(other)) return 0;
  // A slot of 10 by 40 against one of 40 by 10 has an unlikeness of 2 log 4 unturned and 0 after
  // one quarter, so it is turned. For 10 by 11 against 11 by 10 it is 2 log 1.1, less than log 2,
  // and stays at 0 quarters.
  const double clearly = std::log(2);
  const auto unlikeness = [&](std::size_t quarters) {
    double sum = 0;
    for (std::size_t side = 0; side < reaches_.size(); ++side)
      sum += std::abs(reaches_[side] - other.reaches_[(side + quarters) % reaches_.size()]);
    return sum / 2;
  };
  std::size_t best = 0;
  for (std::size_t quarters = 1; quarters < reaches_.size(); ++quarters)
    if (unlikeness(quarters) < unlikeness(best) - clearly) best = quarters;
  return best;
}

QORUnicodeString SidesOfPrism::LikeOn(const SidesOfPrism& other, const QORUnicodeString& name) const {
  if (!IsNameOfSide(name)) return name;
  // Between rounded prisms one quarter apart, "side4" has index 3, thus straight side 1 and its
  // corner; that becomes 2 * 2 + 1 = 5, "side6". Where the other has no corners, it becomes
  // "side3".
  const std::size_t step = areRounded_ ? 2 : 1, index = IndexOf(name);
  const std::size_t straight = (index / step + QuartersTo(other)) % reaches_.size();
  return SideAt(other.areRounded_ ? 2 * straight + index % step : straight);
}

const PartKey& SidesOfPrism::LikeOn(const SidesOfPrism& other, const PartKey& parameter) const {
  if (QuartersTo(other) % 2 == 0) return parameter;
  // Keys are told apart by address, so a copy of solid::Length would come back unswapped. The
  // result may be the argument itself and lives no longer than that.
  return &parameter == &solid::Length ? solid::Width : &parameter == &solid::Width ? solid::Length : parameter;
}

}  // namespace host
