#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "math/Math.h"

namespace host {

inline bool AreInLine(double one, double other) { return QORIsNoLength(one - other); }
inline bool AreInLine(const QORMathVector& one, const QORMathVector& other) { return one.IsParallel(other); }

// The places that dimensions tell: along one direction as numbers, or round an axis as directions.
template <class Place>
class KnownPlaces {
public:
  // A dimension leads from one to the other.
  void AddStep(const Place& from, const Place& to) { steps_.emplace_back(from, to); }
  // With all places to which the steps lead from there.
  void Add(const Place& place) {
    if (Holds(place)) return;
    places_.push_back(place);
    for (const auto& [from, to] : steps_) {
      if (AreInLine(from, place)) Add(to);
      if (AreInLine(to, place)) Add(from);
    }
  }
  bool Holds(const Place& place) const {
    return std::ranges::any_of(places_, [&](const Place& each) { return AreInLine(each, place); });
  }

private:
  std::vector<std::pair<Place, Place>> steps_;
  std::vector<Place> places_;
};

}  // namespace host
