#include "drafting/DimensionText.h"

#include <algorithm>

#include "component/Text.h"
#include "drafting/AngleFormats.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "drafting/NumberFormat.h"
#include "drafting/NumberOfFeatures.h"
#include "parameters/ParameterStore.h"
#include "parameters/Units.h"

namespace host {
namespace {

double Rounded(double value, double step) { return step > 0 ? std::round(value / step) * step : value; }

const QORAngleFormat& AngleFormatOf(const Feature& dimension) {
  const auto named = std::ranges::find(QORAngleFormats, dimension.Get(dim::FormatName).Utf8(), &QORAngleFormat::name);
  return named == std::end(QORAngleFormats) ? QORAngleFormats[0] : *named;
}

// Rounded in the number format, a nominal size that is limited finely would lose much of its tolerance. Of a class, the
// finest deviations count. A format coarser than the usual one is meant to round what has wide limits.
double StepOf(const Feature& dimension) {
  constexpr double UsualStep = 0.01, FinestClass = 0.003, SeenShare = 1.0 / 30;
  if (dimension.Find(dim::Precision)) return dimension.Get(dim::Precision);
  const double step = NumberFormatOf(dimension).Step();
  const bool isAngle = MeasureOf(dimension) == Measure::Angle;
  const double perRadian = AngleFormatOf(dimension).perRadian;
  const auto isHidden = [&](double size, double by) {
    return isAngle ? Rounded(size * QORRadianToDegree, by) == 0 : DrawnLength(size, by) == "0";
  };
  const auto isFiner = [&](double deviation) {
    if (!isAngle) return DrawnLength(deviation, step) != DrawnLength(deviation);
    return std::abs(Rounded(deviation * perRadian, step) - deviation * perRadian) > QORFunctionEpsg();
  };
  const double upper = dimension.Get(dim::UpperTolerance), lower = dimension.Get(dim::LowerTolerance);
  const bool isFine = upper != lower ? isFiner(upper) || isFiner(lower) ||
                                           isHidden(std::abs(upper - lower) * SeenShare, std::min(step, UsualStep))
                                     : !dimension.Get(dim::ToleranceName).IsEmpty() && isHidden(FinestClass, step);
  return isFine ? 0 : step;
}

// Degrees and minutes stay as they are.
QORUnicodeString InFormatOf(const Feature& dimension, const QORUnicodeString& numbers,
                            const QORUnicodeString& beside = {}) {
  const std::string text = numbers.Utf8();
  return text.find("′") != text.npos ? text : NumberFormatOf(dimension).Applied(text, beside.Utf8());
}

int AngleFieldsOf(const Feature& dimension) {
  return AngleFormatOf(dimension).fields - dimension.Get(dim::DisplayIndex);
}

QORUnicodeString InOneAngleUnit(const Feature& dimension, double radians, double step) {
  const QORAngleFormat& format = AngleFormatOf(dimension);
  return Concat(ShownNumber(Rounded(radians * format.perRadian, step)), format.symbol);
}

QORUnicodeString ShownAngle(const Feature& dimension, double radians) {
  const int fields = AngleFieldsOf(dimension);
  if (fields > 1) return DegreesAndMinutes(radians, fields > 2 ? 1 : 60);
  return InOneAngleUnit(dimension, radians, StepOf(dimension));
}

QORUnicodeString ShownNumberOf(const Feature& dimension, double value) {
  return MeasureOf(dimension) == Measure::Angle ? ShownAngle(dimension, value) : DrawnLength(value, StepOf(dimension));
}

// The reverse of `ShownDeviationOf`.
std::optional<double> SizeWritten(const Feature& dimension, const std::string& text) {
  if (MeasureOf(dimension) != Measure::Angle) {
    const std::optional<double> length = ParseNumber(text);
    return length ? std::optional(*length * DrawnLengthUnit().metres / MetresPerMillimetre) : std::nullopt;
  }
  if (const std::optional<double> angle = DegreesMinutesSeconds(text)) return angle;
  const QORAngleFormat& format = AngleFormatOf(dimension);
  const std::optional<double> number = ParseNumber(text.substr(0, text.find(format.symbol)));
  return number ? std::optional(*number / format.perRadian) : std::nullopt;
}

// "25.015 MAX" is a size itself, and stands in place of the nominal one to which it was given. A nominal size that has
// changed since, or lies beyond the limit, stays in sight.
bool ShowsLimitAlone(const Feature& dimension) {
  const std::optional<SingleLimit> limit = SingleLimitIn(dimension);
  if (!limit) return false;
  const double size = MeasuredValueOf(dimension);
  const bool hasChanged =
      dimension.Find(dim::LimitedSize) && std::abs(dimension.Get(dim::LimitedSize) - size) > QORFunctionEpsg();
  const double nominal = SizeWritten(dimension, ShownDeviationOf(dimension, size).Utf8()).value_or(size);
  return !hasChanged && (limit->isMaximum ? nominal <= limit->size : nominal >= limit->size);
}

QORUnicodeString ShownValue(const Feature& dimension) {
  const QORUnicodeString value = ShowsLimitAlone(dimension) ? dimension.Get(dim::ToleranceText)
                                                            : ShownNumberOf(dimension, MeasuredValueOf(dimension));
  const QORDrwDimChfValueForm form = dimension.Get(dim::ChamferForm);
  if (MeasureOf(dimension) != Measure::Chamfer || form == QORDrwChfOneDistance) return value;
  const auto figure = FigureOf(dimension);
  return value + " x " +
         (form == QORDrwChfTwoDistances
              ? ShownNumberOf(dimension, figure ? figure->secondValue : dimension.Get(dim::LastSecondValue))
              : ShownAngle(dimension, figure ? figure->slope : dimension.Get(dim::LastSlope)));
}

QORUnicodeString ShownTolerance(const Feature& dimension) {
  const QORUnicodeString name = dimension.Get(dim::ToleranceName);
  if (name.IsEmpty() || ShowsLimitAlone(dimension)) return {};
  if (name == QORUnicodeString(QORIDrwDimTolerance::AlphanumericName)) {
    const QORUnicodeString second = dimension.Get(dim::SecondToleranceText);
    const QORUnicodeString first = dimension.Get(dim::ToleranceText);
    if (SingleLimitIn(dimension)) return " " + InFormatOf(dimension, first);
    return " " + first + (second.IsEmpty() ? second : "/" + second);
  }
  const double upper = dimension.Get(dim::UpperTolerance), lower = dimension.Get(dim::LowerTolerance);
  const auto shown = [&](double deviation, double other) {
    return InFormatOf(dimension, ShownDeviationOf(dimension, deviation), ShownDeviationOf(dimension, other));
  };
  const auto withSign = [&](double deviation, double other) {
    return (deviation > 0 ? "+" : "") + shown(deviation, other);
  };
  return upper > 0 && upper == -lower ? " ±" + shown(upper, lower)
                                      : " " + withSign(upper, lower) + "/" + withSign(lower, upper);
}

}  // namespace

QORUnicodeString TextOfDimension(const Feature& dimension) {
  QORUnicodeString symbol = dimension.Get(dim::SymbolBefore);
  if (symbol == QORUnicodeString(QORIDrwDimTexts::DiameterSymbol)) symbol = "Ø";
  if (dimension.Get(dim::MeasuresSphere) && (symbol == "Ø" || symbol == "R")) symbol = "S" + symbol;
  QORUnicodeString text = dimension.Find(dim::Designation) ? dimension.Get(dim::Designation)
                                                           : symbol + InFormatOf(dimension, ShownValue(dimension));
  text += dimension.Get(dim::SymbolAfter) + ShownTolerance(dimension);
  if (dimension.Find(dim::Requirement)) text += " " + dimension.Get(dim::Requirement);
  if (dimension.Get(dim::Auxiliary)) text = "(" + text + ")";
  if (dimension.Get(TextFrameKind) == dim::BoxedValue) text = "[" + text + "]";
  text = dimension.Get(dim::TextBefore) + text + dimension.Get(dim::TextAfter);
  if (const int number = OwnNumberOf(dimension)) text = Concat(number, "x ") + text;
  if (dimension.Find(dim::TextAbove)) text = dimension.Get(dim::TextAbove) + "\n" + text;
  if (dimension.Find(dim::TextBelow)) text += "\n" + dimension.Get(dim::TextBelow);
  return text;
}

QORUnicodeString ShownDeviationOf(const Feature& dimension, double deviation) {
  if (MeasureOf(dimension) != Measure::Angle) return DrawnLength(deviation);
  const bool isInDegrees = AngleFormatOf(dimension).perRadian == QORRadianToDegree;
  if (AngleFieldsOf(dimension) > 1 || (isInDegrees && IsTypedInSeconds(deviation))) return DegreesAndMinutes(deviation);
  return InOneAngleUnit(dimension, deviation, 0);
}

QORUnicodeString ShownSingleLimit(const Feature& dimension, const SingleLimit& limit) {
  return ShownDeviationOf(dimension, limit.size) + (limit.isMaximum ? " MAX" : " MIN");
}

std::optional<SingleLimit> SingleLimitIn(const Feature& dimension) {
  if (dimension.Get(dim::ToleranceName) != QORIDrwDimTolerance::AlphanumericName) return std::nullopt;
  const std::vector<std::string> words = Split(dimension.Get(dim::ToleranceText).Utf8(), " ");
  if (words.size() != 2 || (words[1] != "MAX" && words[1] != "MIN")) return std::nullopt;
  const std::optional<double> size = SizeWritten(dimension, words[0]);
  return size ? std::optional(SingleLimit{*size, words[1] == "MAX"}) : std::nullopt;
}

}  // namespace host
