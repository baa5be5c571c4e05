/*
 * Writes lengths, angles and plain numbers as text, and reads typed numbers and angles back.
 * Lengths are divided by the metres of their unit, then DigitsOf chooses how many decimals they
 * need. The length unit is read from the settings once and then held by the session, where
 * SetCurrentLengthUnit can replace it; the decimal separator is looked up at each call. Numbers
 * are written with a point, which WithUsersSeparator changes at the end.
 */
#include "parameters/Units.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "component/Session.h"
#include "component/Settings.h"
#include "component/Text.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

template <class T>
T UsersChoice(const char* key, T preset) {
  if (const QORSettingRepository* settings = QORSettingRepository::GetRepository("QORZEQEditor"))
    settings->ReadSetting(key, &preset);
  return preset;
}

const QORLengthUnit* LengthUnitNamed(std::string_view name) {
  const auto found = std::ranges::find(QORLengthUnits, name, &QORLengthUnit::name);
  return found == std::end(QORLengthUnits) ? nullptr : found;
}

struct UnitsInForce {
  UnitsInForce() {
    // The initializer of `length` has run by now and leaves null when the setting names no unit.
    // CurrentLengthUnit dereferences the pointer untested, so it must not stay null.
    if (!length) length = LengthUnitNamed("MM");
  }
  const QORLengthUnit* length = LengthUnitNamed(UsersChoice<QORUnicodeString>("LengthUnit", {}).Utf8());
};

// What was typed keeps its digits, up to six decimals. What was measured or converted may have endless ones, as 10 mm
// in inches: it gets as few as hold it so closely.
std::string DigitsOf(double number, double allowed) {
  constexpr double finest = 1e6, noise = 1e-11;
  if (std::abs(std::round(number * finest) / finest - number) < noise) allowed = noise;
  double rounded = std::round(number);
  // Adds one decimal at a time until the rest is below `allowed`, which must therefore be above 0.
  // 10 mm in inches, 0.3937007..., passes 0, 0.4, 0.39 and 0.394 and stops at 0.3937.
  for (double steps = 10; std::abs(rounded - number) >= allowed; steps *= 10)
    rounded = std::round(number * steps) / steps;
  char digits[320];
  // Adding 0.0 turns a negative zero into 0, so that no "-0" is written.
  return {digits, std::to_chars(digits, std::end(digits), rounded + 0.0, std::chars_format::fixed).ptr};
}

// To a ten-thousandth of a millimetre, and what is small to half a percent.
std::string DigitsOf(double length, const QORLengthUnit& unit) {
  // The bounds are half a millionth and half a ten-thousandth of a millimetre, converted to the
  // unit. The upper one holds from 0.01 mm on.
  return DigitsOf(length, std::clamp(std::abs(length) / 200, 0.5e-9 / unit.metres, 0.5e-7 / unit.metres));
}

double SecondsIn(double radians) { return radians / QORAngleUnits[0].radians * 3600; }

bool WritesCommas() { return UsersChoice(SeparatorSetting, 0) == CommaSeparator; }

}  // namespace

const QORLengthUnit& CurrentLengthUnit() { return *InSession<UnitsInForce>().length; }

bool SetCurrentLengthUnit(std::string_view name) {
  const QORLengthUnit* unit = LengthUnitNamed(name);
  if (unit) InSession<UnitsInForce>().length = unit;
  return unit;
}

std::string ShownNumber(double number) { return DigitsOf(number, 0.5e-4); }

std::string DegreesAndMinutes(double radians, double step) {
  const double partsOfMinute = 60 / (step > 0 ? step : FinestSecond);
  // Rounding the whole angle before it is split carries into the minutes: 19′59.996″ becomes 20′,
  // not 19′60″.
  const double parts = std::round(SecondsIn(std::abs(radians)) / 60 * partsOfMinute);
  const double minutes = std::floor(parts / partsOfMinute);
  const double seconds = std::fmod(parts, partsOfMinute) * 60 / partsOfMinute;
  const bool hasSeconds = step > 0 ? step < 60 : seconds > 0;
  return Concat(radians < 0 ? "-" : "", std::floor(minutes / 60), "°", std::fmod(minutes, 60), "′",
                hasSeconds ? Concat(seconds, "″") : "");
}

bool IsTypedInSeconds(double radians) {
  const auto isMultipleOf = [](double number, double step) { return std::abs(std::remainder(number, step)) < 1e-9; };
  // 20″ is 0.00555...° and counts; 18″ is 0.005° and does not.
  return isMultipleOf(SecondsIn(radians), FinestSecond) && !isMultipleOf(SecondsIn(radians) / 3600, 1e-6);
}

std::optional<double> DegreesMinutesSeconds(std::string_view text) {
  // "deg" must come before "d", which would otherwise match its first letter and leave "eg" in the
  // text.
  constexpr std::string_view Symbols[][3] = {{"°", "deg", "d"}, {"′", "m", "'"}, {"″", "s", "\""}};
  const double sign = text.starts_with('-') ? -1 : 1;
  if (sign < 0) text.remove_prefix(1);
  std::optional<double> sum;
  // The sign goes into the scale, so that "-0°20′" is negative although its degrees are 0.
  double scale = sign * QORAngleUnits[0].radians;
  for (const auto& spellings : Symbols) {
    for (const std::string_view symbol : spellings) {
      const std::size_t at = text.find(symbol);
      if (at == text.npos) continue;
      const std::optional<double> number = NumberTyped(text.substr(0, at));
      if (!number || *number < 0) return std::nullopt;
      sum = sum.value_or(0) + *number * scale;
      text.remove_prefix(at + symbol.size());
    }
    scale /= 60;
  }
  return text.empty() ? sum : std::nullopt;
}

std::string ShownLength(double metres, const QORLengthUnit& unit) {
  return Concat(DigitsOf(metres / unit.metres, unit), unit.symbol);
}

const QORLengthUnit& DrawnLengthUnit() {
  static const QORLengthUnit &millimetre = *LengthUnitNamed("MM"), &inch = *LengthUnitNamed("INCH");
  // Compares symbols, not names, because four units share "ft".
  return CurrentLengthUnit().symbol == inch.symbol || CurrentLengthUnit().symbol == "ft" ? inch : millimetre;
}

std::string DrawnLength(double millimetres, double step) {
  const double length = millimetres * MetresPerMillimetre / DrawnLengthUnit().metres;
  // With inches, 10 mm at a step of 0.1 is rounded to 0.001 in and gives 0.394.
  const double drawnStep = DrawnLengthUnit().symbol == "in" ? step / 100 : step;
  return DigitsOf(drawnStep > 0 ? std::round(length / drawnStep) * drawnStep : length, DrawnLengthUnit());
}

std::string WithUsersSeparator(std::string number) {
  if (WritesCommas()) std::ranges::replace(number, '.', ',');
  return number;
}

std::optional<double> NumberTyped(std::string_view text) {
  std::string number(Trimmed(text));
  // With commas in force, "2,5" and "2.5" both read as 2.5.
  if (WritesCommas()) std::ranges::replace(number, ',', '.');
  return ParseNumber(number);
}

}  // namespace host
