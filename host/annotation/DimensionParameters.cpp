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

// "10.2 MAX", "30°20′ MIN". False for any other text.
bool TakeSingleLimit(Feature& dimension, const std::string& text) {
  const std::vector<std::string> words = Split(text, " ");
  if (words.size() != 2 || (words[1] != "MAX" && words[1] != "MIN")) return false;
  const std::optional<double> limit = IsAngular(dimension) ? DegreesMinutesSeconds(words[0]) : ParseNumber(words[0]);
  if (!limit) return false;
  dimension.Set(ValueType, QORZEQSingleLimit);
  dimension.Set(SimpleLimitType, words[1] == "MAX");
  return WriteReal(*dimension.Get(SimpleLimitValue), *limit * (IsAngular(dimension) ? 1 : DrawnLengthUnit().metres));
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
    if (dimension.Get(ValueType) == QORZEQNumericalLimits) SetLimitsOf(dimension, {});
  } else if (!TakeSingleLimit(dimension, text.Utf8())) {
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
    const Feature* drawing = DimensionDrawingBehind(&Self());
    if (!drawing || !Self().Is(DimensionType)) return OkIf(drawing);
    return Modify([&] {
      TakeDrawnLimits(Self(), *drawing);
      if (const Feature* semantic = Feature::Of(source, DimensionType)) TakeUndrawnLimits(Self(), *semantic);
      if (Self().Get(ValueType) == QORZEQGeneralTolerance) RedrawDimension(Self());
    });
  }
};
QOR_EXTENSION(GenerativeParametersView, "QORZEQAnyDimension", QORIZEQGenerativeParameters)

}  // namespace host::zeq
