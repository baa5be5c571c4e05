#pragma once

#include <unordered_map>
#include <vector>

#include "knowledge/ExactDimensions.h"
#include "model/Feature.h"
#include "services/PlaceOnSize.h"

namespace host {

// What an annotation said when it was copied. In another place its copy can't always say the same.
class Reading {
public:
  explicit Reading(Feature& annotation);

  // A text that told a size of the feature it stood on tells that of its new one, a single limit lies as far from the
  // new size, "4x" counts what is there, a tolerance class that can't be there goes, and what had its exact place gets
  // the exact dimensions of its new one. Answers what the copy no longer says, and what speaks against it only in its
  // new place, a line each.
  QORUnicodeString PassOn(Feature& copy) const;
  // A copy stands in line with the width of a slot there only if this one did so here.
  Narrowing NarrowingOfCopies() const { return narrowing_; }

private:
  QORUnicodeString PassOnText(Feature& copy) const;
  QORUnicodeString PassOnPlace(Feature& copy) const;
  QORUnicodeString TellNewObjections(Feature& copy) const;

  QORUnicodeString text_;
  std::vector<const char*> objections_;
  Texts labelsWithoutDatum_;
  bool hasDirection_, hasPlaneOfZone_;  // of a tolerance zone
  double measured_ = 0;                 // by a dimension
  int counted_ = 0;                     // equal features that it stood on
  Narrowing narrowing_;
  std::optional<PlacesManner> exactPlace_;
  std::vector<bool> showsSize_;  // by link of its text
};

using Readings = std::unordered_map<const Feature*, Reading>;  // by object on the clipboard

}  // namespace host
