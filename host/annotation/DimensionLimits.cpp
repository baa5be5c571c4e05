#include "annotation/DimensionLimits.h"

#include <algorithm>

#include "component/Text.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "parameters/ParameterStore.h"

namespace host::zeq {
namespace {

constexpr int MaximumLimit = 1;

// The permitted deviation for each class, up to a nominal size; 0 where the class has none.
struct GeneralRange {
  double upTo;
  std::array<double, 4> deviations;
};
constexpr double SmallestGeneralSize = 0.5;
constexpr GeneralRange GeneralLengths[] = {
    {3, {0.05, 0.1, 0.2, 0}},    {6, {0.05, 0.1, 0.3, 0.5}}, {30, {0.1, 0.2, 0.5, 1}}, {120, {0.15, 0.3, 0.8, 1.5}},
    {400, {0.2, 0.5, 1.2, 2.5}}, {1000, {0.3, 0.8, 2, 4}},   {2000, {0.5, 1.2, 3, 6}}, {4000, {0, 2, 4, 8}},
};

double ParameterUnitOf(const Feature& dimension) { return IsAngular(dimension) ? 1 : MetresPerMillimetre; }

Feature* DrawingOf(const Feature& dimension) { return Feature::Of(dimension.Get(Drawing), DimensionDrawingType); }

QORUnicodeString SingleLimitOf(const Feature& dimension) {
  const double limit = RealOf(dimension.Get(SimpleLimitValue)) / ParameterUnitOf(dimension);
  return ShownNumberOf(*DrawingOf(dimension), limit) +
         (dimension.Get(SimpleLimitType) == MaximumLimit ? " MAX" : " MIN");
}

// A thread is driven by its designation, or by its diameter and pitch.
QORUnicodeString DesignationOf(const Feature& dimension) {
  const auto driving = dimension.Items(DrivingParameters);
  if (dimension.Get(ValueType) != QORZEQThreadClass || driving.empty()) return {};
  if (driving.size() == 1) return TextOf(driving[0]);
  return Concat("M", RealOf(driving[0]) / MetresPerMillimetre, "x", RealOf(driving[1]) / MetresPerMillimetre);
}

void DrawLimits(Feature& drawing, const Limits& limits, const QORUnicodeString& text = {}) {
  const bool isNumerical = limits.upper != 0 || limits.lower != 0;
  drawing.Set(dim::ToleranceName, isNumerical      ? QORIDrwDimTolerance::NumericalName
                                  : text.IsEmpty() ? ""
                                                   : QORIDrwDimTolerance::AlphanumericName);
  drawing.Set(dim::UpperTolerance, limits.upper);
  drawing.Set(dim::LowerTolerance, limits.lower);
  drawing.Set(dim::ToleranceText, text);
}

}  // namespace

bool IsDimensionType(int code) { return code >= QORZEQLinearDimension && code <= QORZEQOrientedAngularDimension; }

bool IsAngular(const Feature& dimension) {
  const int code = dimension.Get(DimensionCode);
  return code == QORZEQAngularDimension || code == QORZEQOrientedAngularDimension;
}

void SetTypeOfDimension(Feature& dimension, int code) {
  dimension.Set(DimensionCode, code);
  const Quantity quantity = IsAngular(dimension) ? Quantity::Angle : Quantity::Length;
  for (const PartKey* key : {&UpperLimit, &LowerLimit, &SimpleLimitValue}) {
    Feature* limit = dimension.Get(*key);
    if (limit && QuantityOf(*limit) == quantity) continue;
    if (limit) limit->Remove();
    dimension.Set(*key, &CreateParameter(*dimension.Document(), quantity, key->name));
  }
  if (!dimension.Get(TabulatedValue)) SetText(dimension, TabulatedValue, {});
}

std::optional<double> ValueOfDimension(const Feature& dimension) {
  return DrawingOf(dimension) ? std::optional(MeasuredValueOf(*DrawingOf(dimension))) : std::nullopt;
}

Limits LimitsOf(const Feature& dimension) {
  const auto read = [&](const PartKey& key) { return RealOf(dimension.Get(key)) / ParameterUnitOf(dimension); };
  return {read(UpperLimit), dimension.Get(SymmetricLowerLimit) ? -read(UpperLimit) : read(LowerLimit)};
}

void SetLimitsOf(Feature& dimension, const Limits& limits) {
  dimension.Set(ValueType, QORZEQNumericalLimits);
  dimension.Set(GeneralTolerance, {});
  dimension.Set(SymmetricLowerLimit, limits.upper != 0 && limits.lower == -limits.upper);
  WriteReal(*dimension.Get(UpperLimit), limits.upper * ParameterUnitOf(dimension));
  WriteReal(*dimension.Get(LowerLimit), limits.lower * ParameterUnitOf(dimension));
}

const Texts& GeneralToleranceClasses() {
  static const Texts classes{"ISO 2768-f", "ISO 2768-m", "ISO 2768-c", "ISO 2768-v"};
  return classes;
}

// That of an angle depends on its shorter leg, which the dimension doesn't know; the widest one is taken.
std::optional<double> GeneralDeviationOf(const Feature& dimension) {
  constexpr double DegreesOfShortLegs[] = {1, 1, 1.5, 3};
  const Texts& classes = GeneralToleranceClasses();
  const std::size_t chosen = std::ranges::find(classes, dimension.Get(GeneralTolerance)) - classes.begin();
  const std::optional<double> size = ValueOfDimension(dimension);
  if (chosen == classes.size() || !size) return std::nullopt;
  if (IsAngular(dimension)) return DegreesOfShortLegs[chosen] * QORDegreeToRadian;
  for (const GeneralRange& range : GeneralLengths)
    if (*size >= SmallestGeneralSize && *size <= range.upTo + QORFunctionEpsg())
      return range.deviations[chosen] > 0 ? std::optional(range.deviations[chosen]) : std::nullopt;
  return std::nullopt;
}

void GiveLimits(Feature& dimension, const Limits& limits) {
  if (dimension.Is(SemanticDimensionType)) {
    SetLimitsOf(dimension, limits);
    RedrawDimension(dimension);
  } else if (Feature* drawing = DrawingOf(dimension)) {
    DrawLimits(*drawing, limits);
  }
}

void RedrawDimension(Feature& dimension) {
  Feature* drawing = DrawingOf(dimension);
  if (!drawing) return;
  if (dimension.Is(BasicDimensionType)) {
    drawing->Set(TextFrameKind, dim::BoxedValue);
    return DrawLimits(*drawing, {});
  }
  drawing->Set(dim::Designation, DesignationOf(dimension));
  const double general = GeneralDeviationOf(dimension).value_or(0);
  switch (dimension.Get(ValueType)) {
    case QORZEQNumericalLimits: return DrawLimits(*drawing, LimitsOf(dimension));
    case QORZEQTabulatedClass:
    case QORZEQThreadClass: return DrawLimits(*drawing, {}, TextOf(dimension.Get(TabulatedValue)));
    case QORZEQSingleLimit: return DrawLimits(*drawing, {}, SingleLimitOf(dimension));
    case QORZEQGeneralTolerance: return DrawLimits(*drawing, {general, -general});
    default: return DrawLimits(*drawing, {});
  }
}

void FollowSize(Feature& dimension) {
  const int limited = dimension.Get(ValueType);
  if (limited == QORZEQGeneralTolerance || limited == QORZEQThreadClass) RedrawDimension(dimension);
}

}  // namespace host::zeq
