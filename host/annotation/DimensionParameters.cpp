// The feature parameters that drive a dimension.

#include "annotation/DimensionLimits.h"
#include "annotation/Dimensions.h"
#include "annotation/MemberView.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "parameters/ParameterStore.h"
#include "parameters/Units.h"

namespace host::zeq {
namespace {

// How much the measured value changes with the parameter: a radius half as much as the diameter that drives it, and
// the length of that same cylinder not at all.
double ResponseTo(const Feature& parameter, Measure measure) {
  if (QuantityOf(parameter) == Quantity::Angle) return measure == Measure::Angle ? 1 : 0;
  const std::string name = parameter.Name().Utf8();
  const double inRadii = name.ends_with("Diameter") ? 2 : name == "Radius" ? 1 : 0;
  const double shownRadii = measure == Measure::Diameter ? 2 : measure == Measure::Radius ? 1 : 0;
  return (inRadii > 0 ? shownRadii / inRadii : 1) / MetresPerMillimetre;
}

// What is round has a size of its own, in whatever way that is shown. Others may lead elsewhere than when they were
// made.
bool Shows(const Feature& drawing, const Features& parameters) {
  constexpr double RelativeTolerance = 0.001;
  if (IsSizeOfRound(drawing)) return true;
  double size = 0;
  for (const Feature* each : parameters)
    size += QuantityOf(*each) == Quantity::Angle ? RealOf(each) : MillimetresOf(each);
  const double value = MeasuredValueOf(drawing);
  return std::abs(value - size) <= std::abs(value) * RelativeTolerance;
}

bool IsDrawnAsText(const Feature& drawing) {
  return drawing.Get(dim::ToleranceName) == QORIDrwDimTolerance::AlphanumericName;
}

bool HasNumericalLimits(const Feature& dimension, const Feature& drawing) {
  return !IsDrawnAsText(drawing) && dimension.Get(ValueType) == QORZEQNumericalLimits;
}

// As the dimension shows that tolerance of its first parameter.
Limits LimitsFrom(const Reals& tolerance, const Feature& dimension, const Feature& drawing) {
  if (tolerance.size() != 2) return {};
  const double response = ResponseTo(*dimension.Items(DrivingParameters).front(), MeasureOf(drawing));
  return {tolerance[1] * response, tolerance[0] * response};
}

bool HasLimits(const Feature& dimension, const Feature& drawing, const Limits& limits) {
  const Limits present = dimension.Is(SemanticDimensionType)
                             ? LimitsOf(dimension)
                             : Limits{drawing.Get(dim::UpperTolerance), drawing.Get(dim::LowerTolerance)};
  return std::abs(present.upper - limits.upper) < QORFunctionEpsg() &&
         std::abs(present.lower - limits.lower) < QORFunctionEpsg();
}

// Also by information: that says that the size has no limits of its own.
bool IsLimited(QORBaseUnknown* dimension) {
  const Feature* semantic = Feature::Of(dimension, DimensionType);
  if (!semantic) return !DimensionDrawingBehind(dimension)->Get(dim::ToleranceName).IsEmpty();
  const Limits limits = LimitsOf(*semantic);
  return semantic->Get(ValueType) != QORZEQNumericalLimits || limits.upper != 0 || limits.lower != 0;
}

QORUnicodeString DrawnTextOf(const Feature& drawing) {
  const QORUnicodeString second = drawing.Get(dim::SecondToleranceText);
  return IsDrawnAsText(drawing) ? drawing.Get(dim::ToleranceText) + (second.IsEmpty() ? second : "/" + second) : "";
}

// A limit of size is as far from the size of this dimension as it was from that of the source.
void MoveSingleLimit(Feature& drawing, const Feature& source) {
  const std::optional<SingleLimit> limit = SingleLimitIn(drawing);
  if (!limit) return;
  const double size = MeasuredValueOf(drawing);
  drawing.Set(dim::ToleranceText,
              ShownSingleLimit(drawing, {limit->size + size - MeasuredValueOf(source), limit->isMaximum}));
  drawing.Set(dim::LimitedSize, size);
}

// A drawing without limits leaves a class, and whatever else is no number, what it is.
void TakeDrawnLimits(Feature& dimension, const Feature& drawing) {
  const QORUnicodeString text = DrawnTextOf(drawing);
  if (drawing.Find(dim::Requirement)) dimension.Set(EnvelopeCondition, drawing.Get(dim::Requirement) == "Ⓔ");
  if (drawing.Find(dim::Designation)) {
    dimension.Set(LinearSubType, QORZEQThreadSubType);
    dimension.Set(ValueType, QORZEQThreadClass);
    if (!text.IsEmpty()) SetText(dimension, TabulatedValue, text);
  } else if (drawing.Get(dim::ToleranceName) == QORIDrwDimTolerance::NumericalName) {
    SetLimitsOf(dimension, {drawing.Get(dim::UpperTolerance), drawing.Get(dim::LowerTolerance)});
  } else if (text.IsEmpty()) {
    const int type = dimension.Get(ValueType);
    if (type == QORZEQNumericalLimits || type == QORZEQInformationOnly) SetLimitsOf(dimension, {});
  } else if (const std::optional<SingleLimit> limit = SingleLimitIn(drawing)) {
    SetSingleLimitOf(dimension, *limit);
  } else {
    dimension.Set(ValueType, QORZEQTabulatedClass);
    SetText(dimension, TabulatedValue, text);
  }
}

// Two kinds of limit are drawn like numbers and none, so the source has to tell them. A thread keeps its class.
bool TakeUndrawnLimits(Feature& dimension, const Feature& drawing, const Feature& source) {
  const int type = source.Get(ValueType);
  const bool isThread = drawing.Find(dim::Designation) || dimension.Get(ValueType) == QORZEQThreadClass;
  if (isThread || (type != QORZEQGeneralTolerance && type != QORZEQInformationOnly)) return false;
  dimension.Set(ValueType, type);
  if (type == QORZEQGeneralTolerance) dimension.AddBlock(GeneralToleranceBlock);
  dimension.Set(GeneralTolerance, source.Get(GeneralTolerance));
  return true;
}

}  // namespace

Features DrivingParametersOf(Feature& dimension) {
  const auto recorded = dimension.Items(DrivingParameters);
  const Features driving(recorded.begin(), recorded.end());
  const Feature* drawing = DimensionDrawingBehind(&dimension);
  const auto waits = [](const Feature* each) { return each->Get(ParameterWaits); };
  const bool canTell = drawing && FigureOf(*drawing) && std::ranges::none_of(driving, waits);
  return canTell && !Shows(*drawing, driving) ? Features() : driving;
}

void FollowTolerance(Feature& dimension) {
  const Feature* drawing = DimensionDrawingBehind(&dimension);
  if (!drawing || dimension.Items(DrivingParameters).empty()) return;
  // While it shows another size, that tolerance isn't its own.
  const Features driving = DrivingParametersOf(dimension);
  const Reals present = driving.empty() ? Reals() : driving.front()->Get(ParameterTolerance);
  const Reals former = dimension.Get(DrivingTolerance);
  if (present == former) return;
  dimension.Set(DrivingTolerance, present);
  if (HasNumericalLimits(dimension, *drawing) &&
      HasLimits(dimension, *drawing, LimitsFrom(former, dimension, *drawing)))
    GiveLimits(dimension, LimitsFrom(present, dimension, *drawing));
}

class GenerativeParametersView : public MemberView, public QORIZEQGenerativeParameters {
public:
  HRESULT Record(const QORListValQORISpecObject_var& parameters, QORISpecObject* feature) override {
    Features driving;
    for (QORISpecObject* parameter : parameters) driving.push_back(Feature::Of(parameter, ParameterType));
    if (driving.empty() || std::ranges::count(driving, nullptr) || !Feature::Of(feature)) return E_FAIL;
    return Modify([&] {
      Self().Set(DrivingParameters, driving);
      Self().Set(DrivingFeature, Feature::Of(feature));
      Self().Set(DrivingTolerance, driving.front()->Get(ParameterTolerance));
    });
  }

  HRESULT GetParameters(QORListValQORISpecObject_var* parameters, QORISpecObject** feature) override {
    const Features driving = DrivingParametersOf(Self());
    if (!parameters || driving.empty() || FAILED(Give(feature, Self().Get(DrivingFeature)))) return E_FAIL;
    return GiveValue(parameters, QORListValQORISpecObject_var(driving.begin(), driving.end()));
  }

  HRESULT Forget() override {
    return Modify([&] {
      Self().Set(DrivingParameters, {});
      Self().Set(DrivingFeature, nullptr);
    });
  }

  // The value needs nothing: it is measured on what the parameters drive.
  HRESULT Apply() override {
    const Feature* drawing = DimensionDrawingBehind(&Self());
    if (!drawing || Self().Items(DrivingParameters).empty()) return E_FAIL;
    const Feature& parameter = *Self().Items(DrivingParameters).front();
    const Reals tolerance = parameter.Get(ParameterTolerance);
    if (tolerance.empty() || ResponseTo(parameter, MeasureOf(*drawing)) == 0 || !HasNumericalLimits(Self(), *drawing))
      return S_OK;
    return Modify([&] { GiveLimits(Self(), LimitsFrom(tolerance, Self(), *drawing)); });
  }

  HRESULT Synchronize(QORBaseUnknown* source) override {
    Feature* drawing = DimensionDrawingBehind(&Self());
    if (!drawing) return E_FAIL;
    return Modify([&] {
      const Feature* drawn = DimensionDrawingBehind(source);
      if (drawn) MoveSingleLimit(*drawing, *drawn);
      if (!Self().Is(DimensionType)) return;
      if (!drawn || IsLimited(source) || !IsLimited(&Self())) TakeLimits(*drawing, Feature::Of(source, DimensionType));
      RedrawDimension(Self());
    });
  }

private:
  void TakeLimits(const Feature& drawing, const Feature* semantic) {
    if (!semantic || !TakeUndrawnLimits(Self(), drawing, *semantic)) TakeDrawnLimits(Self(), drawing);
    // A drawing needn't tell what its standard takes for granted.
    if (semantic)
      for (const auto* key : {&EnvelopeCondition, &ControlRadius}) Self().Set(*key, semantic->Get(*key));
  }
};
QOR_EXTENSION(GenerativeParametersView, "QORZEQAnyDimension", QORIZEQGenerativeParameters)

}  // namespace host::zeq
