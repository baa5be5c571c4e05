/*
 * Stores parameters as features and writes their values, in metres and radians. The setters for an
 * owner find the part under a key, or create it, and then write through `WriteReal` or
 * `WriteText`. Those check the quantity and the value, and end in one function that stores and
 * publishes only real changes.
 */
#include "parameters/ParameterStore.h"

#include <numbers>

#include "component/Text.h"
#include "model/Settling.h"
#include "parameters/Parameter.h"
#include "parameters/Units.h"

namespace host {
namespace {

constexpr Attribute<Quantity> ParameterQuantity{"Quantity"};
constexpr Attribute<double> ParameterReal{"Real"};
constexpr Attribute<QORUnicodeString> ParameterText{"Text"};

constexpr double Degree = std::numbers::pi / 180;

template <class T>
void WriteAndPublish(Feature& parameter, const Attribute<T>& key, const T& value) {
  // Writing the same value again neither stamps the feature nor tells subscribers. For a real
  // change the value is set before publishing, so they already read the new one.
  if (parameter.Get(key) == value) return;
  parameter.Set(key, value);
  QORParmValueChange change;
  QORPublish(parameter, QORIParmEvents::ValueChange, &change);
}

// The quantity matters only for creation: a part that is already there is returned as it is.
Feature* PartOf(Feature& owner, const PartKey& key, Quantity quantity) {
  if (!owner.IsNull() && !owner.Get(key)) owner.Set(key, &CreateParameter(*owner.Document(), quantity, key.name));
  return owner.Get(key);
}

// The part is returned even when its value was refused: with infinity it exists, but keeps the
// number it had.
Feature* SetNumber(Feature& owner, const PartKey& key, Quantity quantity, double value) {
  Feature* parameter = PartOf(owner, key, quantity);
  if (parameter) WriteReal(*parameter, value);
  return parameter;
}

}  // namespace

const LateType ParameterType{
    {.name = "QORVbeParm",
     .keys = {&ParameterQuantity, &ParameterReal, &ParameterText, &ParameterLow, &ParameterHigh, &ParameterLowIncluded,
              &ParameterHighIncluded, &ParameterStep, &ParameterTolerance, &ParameterWaits, &HeldBack},
     .update = [](Feature& parameter) {
       // `UpdateWithInputs` brings a held-back parameter here only while a `FullUpdate` lives, so
       // getting this far ends the hold.
       parameter.Write(ParameterWaits, Value());
       parameter.Write(HeldBack, Value());
     }}};

Feature& CreateParameter(QORDocument& document, Quantity quantity, const QORUnicodeString& name) {
  Feature& parameter = Feature::Create(document, ParameterType);
  parameter.Set(OwnName, name);
  parameter.Set(ParameterQuantity, quantity);
  return parameter;
}

Quantity QuantityOf(const Feature& parameter) { return parameter.Get(ParameterQuantity); }

double RealOf(const Feature* parameter) { return parameter ? parameter->Get(ParameterReal) : 0; }

QORUnicodeString TextOf(const Feature* parameter) { return parameter ? parameter->Get(ParameterText) : ""; }

QORUnicodeString ShownValueOf(const Feature& parameter) {
  const double value = RealOf(&parameter);
  switch (QuantityOf(parameter)) {
    case Quantity::Text: return TextOf(&parameter);
    case Quantity::Length: return ShownLength(value, CurrentLengthUnit());
    case Quantity::Angle:
      // An angle of pi/6 that isn't typed in seconds is divided by pi/180 and shown as "30deg".
      return IsTypedInSeconds(value) ? DegreesAndMinutes(value) : ShownNumber(value / Degree) + "deg";
    default: return ShownNumber(value);
  }
}

bool WriteReal(Feature& parameter, double value) {
  const Quantity quantity = QuantityOf(parameter);
  // NaN differs even from itself, so if it were let in, each further write of it would count as a
  // change.
  if (parameter.IsNull() || quantity == Quantity::Text || !std::isfinite(value)) return false;
  // Rounded before the comparison, so 3.2 written over 3 changes nothing. Halves go away from
  // zero: 2.5 becomes 3 and -2.5 becomes -3.
  WriteAndPublish(parameter, ParameterReal, quantity == Quantity::Integer ? std::round(value) : value);
  return true;
}

bool WriteText(Feature& parameter, const QORUnicodeString& text) {
  if (QuantityOf(parameter) != Quantity::Text) return false;
  WriteAndPublish(parameter, ParameterText, text);
  return true;
}

Feature* SetLength(Feature& owner, const PartKey& key, double metres) {
  return SetNumber(owner, key, Quantity::Length, metres);
}

Feature* SetAngle(Feature& owner, const PartKey& key, double radians) {
  return SetNumber(owner, key, Quantity::Angle, radians);
}

Feature* SetReal(Feature& owner, const PartKey& key, double value) {
  return SetNumber(owner, key, Quantity::Real, value);
}

Feature* SetInteger(Feature& owner, const PartKey& key, int value) {
  return SetNumber(owner, key, Quantity::Integer, value);
}

Feature* SetText(Feature& owner, const PartKey& key, const QORUnicodeString& text) {
  Feature* parameter = PartOf(owner, key, Quantity::Text);
  if (parameter) WriteText(*parameter, text);
  return parameter;
}

// Limits are kept in millimetres and degrees, values in metres and radians; dividing a value by
// this factor makes them comparable.
double RangeScaleOf(const Feature& parameter) {
  const Quantity quantity = QuantityOf(parameter);
  return quantity == Quantity::Length ? MetresPerMillimetre : quantity == Quantity::Angle ? Degree : 1;
}

// A typed bound comes back from metres a rounding error away from where it was.
bool IsInRange(const Feature& parameter, double value) {
  constexpr double Rounding = 1e-9;
  // An included limit reaches outwards by the tolerance, an excluded one inwards. For 0.025 metres
  // and a limit of 25 the distance is about 0: more than -1e-9, so it passes when included, but
  // not more than 1e-9, so it fails when excluded.
  const auto isInside = [](double distance, bool included) { return distance > (included ? -Rounding : Rounding); };
  const double scaled = value / RangeScaleOf(parameter);
  return isInside(scaled - parameter.Get(ParameterLow), parameter.Get(ParameterLowIncluded)) &&
         isInside(parameter.Get(ParameterHigh) - scaled, parameter.Get(ParameterHighIncluded));
}

}  // namespace host
