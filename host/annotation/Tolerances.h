#pragma once

// What each geometric tolerance admits, and what its frame shows.

#include "annotation/ToleranceStore.h"
#include "drafting/ToleranceFrame.h"

namespace host::zeq {

// On which supports a characteristic admits something.
enum class Where { Never, Always, OnAxis, OnSize, OnWidth, OnPlane, OnMiddle };
// Per what a tolerance can be stated.
enum class Basis { None, Length, Area };

struct Characteristic {
  // Each code stands for the characteristic on one role of support.
  std::vector<int> codes;
  QORToleranceSymbol symbol;
  const IID* identifier;
  const IID* family;
  // On which supports the tolerance means the axis or middle plane, not the surface. All values but `Never` include
  // supports that are an axis or middle plane themselves; `OnMiddle` means only these.
  Where middle = Where::Never;
  Where materialCondition = Where::Never;
  Where cylindricalZone = Where::Never;
  Where projectedZone = Where::Never;
  Where direction = Where::Never;
  Where tangentPlane = Where::Never;
  Basis basis = Basis::None;
  bool directionRequired = false;
  bool datumModifiers = false;
  bool composite = false;
};

// The type is that of tolerances with, or without, a reference frame. Null for an unknown code.
const Characteristic* FindCharacteristic(const LateType& type, int code);
const Characteristic& CharacteristicOf(const Feature& tolerance);
// `Admits(tolerance, &Characteristic::materialCondition)`, on the support as it was when the tolerance was put there.
bool Admits(const Feature& tolerance, Where Characteristic::*what);
// The same on the support as it is now.
bool StillAdmits(const Feature& tolerance, Where Characteristic::*what);
// Profiles, positions, angularity and reference frames.
bool TakesBasicDimensions(const Feature& annotation);

void CompleteTolerance(Feature& tolerance, int code);
void CompleteValue(Feature& tolerance, const ValueKeys& keys, double metres);
void CompleteProjectedZone(Feature& tolerance);

bool IsTabulated(const Feature& tolerance, const ValueKeys& keys);
// The key of the second side of its unit area; null when its unit basis is a length.
const PartKey* SecondUnitLengthOf(const Feature& tolerance);
int ZoneKindOf(const Feature& tolerance);
// The feature that holds the datum's material condition in this tolerance, or null.
Feature* ModifierOfDatum(const Feature& tolerance, const Feature* datum);
// The material condition that is written for the tolerance itself or, given its modifier, for a datum.
int ConditionWrittenFor(const Feature& tolerance, const Feature& bearer);
// Whether the standard can write the offset of its profile, in every line.
bool WritesShift(const Feature& tolerance);
// The label in the frame's boxes that a material condition of a datum belongs to, or null.
const Feature* LabelModifiedBy(const Feature& modifier, const Feature& frame);
// How many boxes of its reference frame the refinement repeats.
int RefinedBoxCountOf(const Feature& tolerance);

// A tolerance's update: writes the drawn frame anew, completely.
void RedrawTolerance(Feature& tolerance);

}  // namespace host::zeq
