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

bool IsDrawnAsText(const Feature& drawing) {
  return drawing.Get(dim::ToleranceName) == QORIDrwDimTolerance::AlphanumericName;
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

// A drawing needn't tell what its standard takes for granted, nor can it tell two kinds of limit from numbers and none.
void TakeUndrawnLimits(Feature& dimension, const Feature& source) {
  dimension.Set(EnvelopeCondition, source.Get(EnvelopeCondition));
  dimension.Set(ControlRadius, source.Get(ControlRadius));
  const int type = source.Get(ValueType);
  if (type != QORZEQGeneralTolerance && type != QORZEQInformationOnly) return;
  if (dimension.Get(ValueType) == QORZEQThreadClass) return;
  dimension.Set(ValueType, type);
  if (type != QORZEQGeneralTolerance) return;
  dimension.AddBlock(GeneralToleranceBlock);
  dimension.Set(GeneralTolerance, source.Get(GeneralTolerance));
}

}  // namespace

class GenerativeParametersView : public MemberView, public QORIZEQGenerativeParameters {
public:
  HRESULT Record(const QORListValQORISpecObject_var& parameters, QORISpecObject* feature) override {
    Features driving;
    for (QORISpecObject* parameter : parameters) driving.push_back(Feature::Of(parameter, ParameterType));
    if (driving.empty() || std::ranges::count(driving, nullptr) || !Feature::Of(feature)) return E_FAIL;
    return Modify([&] {
      Self().Set(DrivingParameters, driving);
      Self().Set(DrivingFeature, Feature::Of(feature));
    });
  }

  HRESULT GetParameters(QORListValQORISpecObject_var* parameters, QORISpecObject** feature) override {
    const auto driving = Self().Items(DrivingParameters);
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
    const Reals deviations = parameter.Get(ParameterTolerance);
    const double response = ResponseTo(parameter, MeasureOf(*drawing));
    const bool hasOtherKind = IsDrawnAsText(*drawing) || Self().Get(ValueType) != QORZEQNumericalLimits;
    if (deviations.size() != 2 || response == 0 || hasOtherKind) return S_OK;
    return Modify([&] { GiveLimits(Self(), {deviations[1] * response, deviations[0] * response}); });
  }

  HRESULT Synchronize(QORBaseUnknown* source) override {
    Feature* drawing = DimensionDrawingBehind(&Self());
    if (!drawing) return E_FAIL;
    return Modify([&] {
      if (const Feature* drawn = DimensionDrawingBehind(source)) MoveSingleLimit(*drawing, *drawn);
      if (!Self().Is(DimensionType)) return;
      TakeDrawnLimits(Self(), *drawing);
      if (const Feature* semantic = Feature::Of(source, DimensionType)) TakeUndrawnLimits(Self(), *semantic);
      RedrawDimension(Self());
    });
  }
};
QOR_EXTENSION(GenerativeParametersView, "QORZEQAnyDimension", QORIZEQGenerativeParameters)

}  // namespace host::zeq
