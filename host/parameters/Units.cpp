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
    if (!length) length = LengthUnitNamed("MM");
  }
  const QORLengthUnit* length = LengthUnitNamed(UsersChoice<QORUnicodeString>("LengthUnit", {}).Utf8());
};

// What was typed keeps its digits, up to six decimals. What was measured or converted may have endless ones, as 10 mm
// in inches: it gets as few as hold it to a ten-thousandth of a millimetre, and what is small to half a percent.
std::string DigitsOf(double length, const QORLengthUnit& unit) {
  constexpr double finest = 1e6, noise = 1e-11;
  const bool isTyped = std::abs(std::round(length * finest) / finest - length) < noise;
  const double allowed =
      isTyped ? noise : std::clamp(std::abs(length) / 200, 0.5e-9 / unit.metres, 0.5e-7 / unit.metres);
  double rounded = std::round(length);
  for (double steps = 10; std::abs(rounded - length) >= allowed; steps *= 10)
    rounded = std::round(length * steps) / steps;
  char digits[320];
  return {digits, std::to_chars(digits, std::end(digits), rounded + 0.0, std::chars_format::fixed).ptr};
}

bool WritesCommas() { return UsersChoice(SeparatorSetting, 0) == CommaSeparator; }

}  // namespace

const QORLengthUnit& CurrentLengthUnit() { return *InSession<UnitsInForce>().length; }

bool SetCurrentLengthUnit(std::string_view name) {
  const QORLengthUnit* unit = LengthUnitNamed(name);
  if (unit) InSession<UnitsInForce>().length = unit;
  return unit;
}

std::string ShownLength(double metres, const QORLengthUnit& unit) {
  return Concat(DigitsOf(metres / unit.metres, unit), unit.symbol);
}

const QORLengthUnit& DrawnLengthUnit() {
  static const QORLengthUnit &millimetre = *LengthUnitNamed("MM"), &inch = *LengthUnitNamed("INCH");
  return CurrentLengthUnit().symbol == inch.symbol || CurrentLengthUnit().symbol == "ft" ? inch : millimetre;
}

std::string DrawnLength(double millimetres, double step) {
  const double length = millimetres * MetresPerMillimetre / DrawnLengthUnit().metres;
  const double drawnStep = DrawnLengthUnit().symbol == "in" ? step / 100 : step;
  return DigitsOf(drawnStep > 0 ? std::round(length / drawnStep) * drawnStep : length, DrawnLengthUnit());
}

std::string WithUsersSeparator(std::string number) {
  if (WritesCommas()) std::ranges::replace(number, '.', ',');
  return number;
}

std::optional<double> NumberTyped(std::string_view text) {
  std::string number(Trimmed(text));
  if (WritesCommas()) std::ranges::replace(number, ',', '.');
  return ParseNumber(number);
}

}  // namespace host
