#pragma once

#include <numbers>
#include <optional>
#include <string>
#include <string_view>

struct QORLengthUnit {
  std::string_view name;
  int code;  // as dialog controls know it
  double metres;
  std::string_view symbol;
};

inline constexpr QORLengthUnit QORLengthUnits[] = {
    {"METER", 43, 1, "m"},         {"MM", 44, 0.001, "mm"},       {"CM", 45, 0.01, "cm"},
    {"KM", 46, 1000, "km"},        {"INCH", 47, 0.0254, "in"},    {"FOOT", 48, 0.3048, "ft"},
    {"F_I_F64", 49, 0.3048, "ft"}, {"F_I_F16", 50, 0.3048, "ft"}, {"F_I_DEC", 51, 0.3048, "ft"},
};

struct QORAngleUnit {
  std::string_view name;
  double radians;
  std::string_view symbol;
};

inline constexpr QORAngleUnit QORAngleUnits[] = {
    {"DEGREE", std::numbers::pi / 180, "deg"},
    {"RADIAN", 1, "rad"},
    {"GRADE", std::numbers::pi / 200, "grad"},
    {"DEGMINSEC", std::numbers::pi / 180, "deg"},
};

// 1 for a code that is no length unit.
constexpr double MetresPerUnit(int code) {
  for (const QORLengthUnit& unit : QORLengthUnits)
    if (unit.code == code) return unit.metres;
  return 1;
}

namespace host {

// The user's, for the whole session: the setting "LengthUnit", or "MM".
const QORLengthUnit& CurrentLengthUnit();
// False for a name that is no length unit.
bool SetCurrentLengthUnit(std::string_view name);
// "12.7mm", "0.000197in": as typed, or else to a ten-thousandth of a millimetre in every unit.
std::string ShownLength(double metres, const QORLengthUnit& unit);
// An angle, or what has no unit: as typed, or else to four decimals.
std::string ShownNumber(double number);
// As typed: "0°20′30.5″", or "0°20′" for whole minutes. With a step in seconds, to the nearest of these; below 60 the
// seconds then always show.
inline constexpr double FinestSecond = 0.01;
std::string DegreesAndMinutes(double radians, double step = 0);
// "0°20′", "0°20'" or "0d20m30s", in radians.
std::optional<double> DegreesMinutesSeconds(std::string_view text);
// 20″, for instance, have no decimal form.
bool IsTypedInSeconds(double radians);

// Whatever is drawn stands in millimetres, or in inches for users who type inches or feet.
const QORLengthUnit& DrawnLengthUnit();
// Without its symbol. A step that is given in millimetres becomes one with two decimals more of an inch.
std::string DrawnLength(double millimetres, double step = 0);

// What separates decimals in the user's drawings does so in dialogs too.
inline constexpr const char* SeparatorSetting = "ZEQ_ANNOT_DEFAULTSEPARATOR_SETTING";
inline constexpr int CommaSeparator = 5;
std::string WithUsersSeparator(std::string number);
std::optional<double> NumberTyped(std::string_view text);

}  // namespace host
