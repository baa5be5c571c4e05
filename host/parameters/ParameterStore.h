#pragma once

// Parameters as the host sees them. An owner keeps each as a part, which has the name of its key:
//
//   inline constexpr PartKey UpperLimit{"UpperLimit"};
//   SetLength(dimension, UpperLimit, 0.0001);  // makes the parameter at first, and writes it from then on
//   RealOf(dimension.Get(UpperLimit));

#include "math/Math.h"
#include "model/Feature.h"

namespace host {

// "QORVbeParm". Its name is its `OwnName`.
extern const LateType ParameterType;

inline constexpr double MetresPerMillimetre = 0.001;

enum class Quantity { Real, Integer, Length, Angle, Text };

// What it drives has not followed its value yet. The update clears this, so an undo of that update makes it due again.
inline constexpr Attribute<bool> ParameterWaits{"Waits"};

// Without an owner, holding 0 or an empty text.
Feature& CreateParameter(QORDocument& document, Quantity quantity, const QORUnicodeString& name);
Quantity QuantityOf(const Feature& parameter);

// Metres, radians or a plain number. A missing parameter reads as 0, or as an empty text.
double RealOf(const Feature* parameter);
QORUnicodeString TextOf(const Feature* parameter);
inline double MillimetresOf(const Feature* length) { return RealOf(length) / MetresPerMillimetre; }
// In the unit in force, with its symbol: "25mm".
QORUnicodeString ShownValueOf(const Feature& parameter);

// The one way of writing: a change is recorded, then published. False when the parameter can't hold the value.
bool WriteReal(Feature& parameter, double value);
bool WriteText(Feature& parameter, const QORUnicodeString& text);

// Each gives the parameter under the key; null only when the owner is a null object.
Feature* SetLength(Feature& owner, const PartKey& key, double metres);
Feature* SetAngle(Feature& owner, const PartKey& key, double radians);
Feature* SetReal(Feature& owner, const PartKey& key, double value);
Feature* SetInteger(Feature& owner, const PartKey& key, int value);
Feature* SetText(Feature& owner, const PartKey& key, const QORUnicodeString& text);

// The range and the step of the spinner, in millimetres and degrees.
inline constexpr EditorGuide<double> ParameterLow{"Low", -QORMathInfinite};
inline constexpr EditorGuide<double> ParameterHigh{"High", QORMathInfinite};
inline constexpr EditorGuide<bool> ParameterLowIncluded{"LowIncluded", true};
inline constexpr EditorGuide<bool> ParameterHighIncluded{"HighIncluded", true};
inline constexpr EditorGuide<double> ParameterStep{"Step"};
// What 1 in the range is in the value: 0.001 for a length.
double RangeScaleOf(const Feature& parameter);
// Whether the user may type this value, given in metres or radians.
bool IsInRange(const Feature& parameter, double value);

// Empty, or the lower and the upper deviation, in the unit of the value.
inline constexpr Attribute<Reals> ParameterTolerance{"Tolerance"};

}  // namespace host
