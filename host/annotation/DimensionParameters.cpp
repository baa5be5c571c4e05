// The feature parameters that drive a dimension.

#include "annotation/DimensionLimits.h"
#include "annotation/Dimensions.h"
#include "annotation/MemberView.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "parameters/ParameterStore.h"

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

  // The value needs nothing: it is measured on what the parameters drive.
  HRESULT Apply() override {
    const Feature* drawing = DimensionDrawingBehind(&Self());
    if (!drawing || Self().Items(DrivingParameters).empty()) return E_FAIL;
    const Feature& parameter = *Self().Items(DrivingParameters).front();
    const Reals deviations = parameter.Get(ParameterTolerance);
    const double response = ResponseTo(parameter, MeasureOf(*drawing));
    if (deviations.size() != 2 || response == 0) return S_OK;
    return Modify([&] { GiveLimits(Self(), {deviations[1] * response, deviations[0] * response}); });
  }

  // Limits that aren't drawn as numbers, such as a class, stay what they are.
  HRESULT Synchronize() override {
    const Feature* drawing = DimensionDrawingBehind(&Self());
    if (!drawing) return E_FAIL;
    const bool isNumerical = drawing->Get(dim::ToleranceName) == QORIDrwDimTolerance::NumericalName;
    if (!Self().Is(DimensionType) || (!isNumerical && Self().Get(ValueType) != QORZEQNumericalLimits)) return S_OK;
    const Limits drawn{drawing->Get(dim::UpperTolerance), drawing->Get(dim::LowerTolerance)};
    return Modify([&] { SetLimitsOf(Self(), isNumerical ? drawn : Limits()); });
  }
};
QOR_EXTENSION(GenerativeParametersView, "QORZEQAnyDimension", QORIZEQGenerativeParameters)

}  // namespace host::zeq
