// How a dimension looks: its copy from one drawing to another, and the properties toolbar.

#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "command/Editor.h"
#include "drafting/DimensionLook.h"
#include "drafting/DimensionSuccessor.h"
#include "drafting/Text.h"
#include "services/Toolbar.h"
#include "visual/GraphicProperties.h"

namespace {

constexpr auto TypeOf = &QORZEQDimensionTypes::GetDraftingDimensionType;

// The same component of the source and of the target. What is missing on either side is not copied.
template <class T>
struct Pair {
  explicit operator bool() const { return source && target; }

  // Asks the same getter of both sides. A component missing on one side makes the pair false, so
  // calls can be chained, as for the frame of the main value, and tested once at the end.
  template <class Interface, class Part>
  Pair<Part> Below(HRESULT (Interface::*getter)(Part**)) const {
    return {Ask(source, getter), Ask(target, getter)};
  }
  template <class Other>
  Pair<Other> As() const {
    return {source, target};
  }
  // One setting, read and written by these two operations.
  template <class... Values, class Setter>
  void Copy(HRESULT (T::*getter)(Values*...), Setter setter) const {
    // The parameters serve as local variables: for a getter that takes (double*, double*),
    // copy(0.0, 0.0) makes two doubles, the getter fills them through their addresses and the
    // setter gets both. A getter that fails leaves the target untouched; the result of the setter
    // is dropped.
    const auto copy = [&](Values... values) {
      if (SUCCEEDED((source.Get()->*getter)(&values...))) (target.Get()->*setter)(values...);
    };
    if (*this) copy(Values()...);
  }

  QORHandle<T> source, target;
};

template <std::derived_from<QORIDrwDimSettings> Settings>
void CopyNumbered(const Pair<Settings>& settings) {
  if (!settings) return;
  int integer = 0;
  // Numbers start at 1 and the source sets the end: if it answers for 1, 2 and 3 and fails for 4,
  // three settings are written. A failing setter does not stop the loop.
  for (int n = 1; SUCCEEDED(settings.source->GetInteger(n, &integer)); ++n) settings.target->SetInteger(n, integer);
  double real = 0;
  for (int n = 1; SUCCEEDED(settings.source->GetDouble(n, &real)); ++n) settings.target->SetDouble(n, real);
}

template <std::derived_from<QORIDrwDimSettings> Settings>
void CopySubComponent(const Pair<Settings>& settings) {
  CopyNumbered(settings.Below(&QORIDrwDimSettings::GetSubComponent));
}

void CopyTextAndGraphics(const Pair<QORIDftAnnotation>& drawings) {
  if (const auto texts = drawings.As<QORIDrwTextProperties>()) texts.target->CopyFrom(texts.source);
  const auto graphics = drawings.As<QORIVisProperties>();
  QORVisPropertiesValues values;
  if (graphics && SUCCEEDED(graphics.source->GetProperties(values, QORIVisProperties::All)))
    graphics.target->SetProperties(values, QORIVisProperties::All);
}

// A target that does not accept choice n is left alone. If the source cannot give its choice, the
// last argument is written instead: CopyChoice(dimensions, 1, 2) then sets choice 1 of the target
// to 2.
void CopyChoice(const Pair<QORIDrwDimDimension>& dimensions, int n, int choiceOfSourceWithout) {
  int accepted = 0, choice = choiceOfSourceWithout;
  if (FAILED(dimensions.target->AcceptsChoice(n, &accepted)) || !accepted) return;
  dimensions.source->GetChoice(n, &choice);
  dimensions.target->SetChoice(n, choice);
}

void CopyPlace(const Pair<QORIDrwDimDimension>& dimensions, bool withSubComponent) {
  const auto values = dimensions.Below(&QORIDrwDimDimension::GetValue);
  CopyNumbered(values);
  values.Copy(&QORIDrwDimValue::GetOffset, &QORIDrwDimValue::SetOffset);
  dimensions.As<QORIDrwAnnotation>().Copy(&QORIDrwAnnotation::GetPosition, &QORIDrwAnnotation::SetPosition);
  if (withSubComponent) CopySubComponent(values);
}

bool HasMeasuringDirection(QORIDrwDimDimension* dimension) {
  const QORDrwDimType type = TypeOf(dimension);
  return QORZEQDimensionTypes::GetAuthorizedTypes(QORDrwDimDistance).Locate(type) ||
         QORZEQDimensionTypes::GetAuthorizedTypes(QORDrwDimLength).Locate(type) || type == QORDrwDimRadiusTangent ||
         type == QORDrwDimDiameterTangent;
}

void CopyMeasuring(const Pair<QORIDrwDimDimension>& dimensions, bool fullCopy) {
  const auto measuring = dimensions.Below(&QORIDrwDimDimension::GetMeasuringComponent);
  CopyNumbered(measuring);
  QORDrwDimMeasuringMode mode;
  QORMathVector2D direction;
  if (!measuring || FAILED(measuring.source->GetMeasuringMode(&mode, &direction))) return;
  // The mode goes over in a partial copy too. The direction needs a full copy and a type with a
  // direction on both sides; otherwise the setter gets a null pointer in its place.
  const bool withDirection =
      fullCopy && HasMeasuringDirection(dimensions.source) && HasMeasuringDirection(dimensions.target);
  measuring.target->SetMeasuringMode(mode, withDirection ? &direction : nullptr);
}

bool HasSlant(QORIDrwDimExtensionLineLinear* lines) {
  int set = 0;
  return SUCCEEDED(lines->GetOptionalState(&set)) && set;
}

void CopyExtensionLines(const Pair<QORIDrwDimExtensionLines>& lines) {
  using Linear = QORIDrwDimExtensionLineLinear;
  CopyNumbered(lines);
  const auto linear = lines.As<Linear>();
  if (!linear) return;
  // A source with a count of 0 passes on neither the count nor the sub-component, so the target
  // keeps its own.
  if (int count = 0; SUCCEEDED(linear.source->GetCount(&count)) && count != 0) {
    linear.target->SetCount(count);
    CopySubComponent(lines);
  }
  // A slant is not switched on in the target: its value goes over when both sides already have
  // one.
  if (HasSlant(linear.source) && HasSlant(linear.target))
    linear.Copy(&Linear::GetOptionalValue, &Linear::SetOptionalValue);
}

// The name comes first: it makes the target alphanumeric.
void CopyTolerance(const Pair<QORIDrwDimTolerance>& tolerances) {
  using AlphaNum = QORIDrwDimToleranceAlphaNum;
  tolerances.Copy(&QORIDrwDimTolerance::GetName, &QORIDrwDimTolerance::SetName);
  // The AlphaNum interface is asked for after the name has been set, so that a target which has
  // just become alphanumeric can answer. Asked for earlier, the pair could be false and the texts
  // would be lost.
  tolerances.As<AlphaNum>().Copy(&AlphaNum::GetTexts, &AlphaNum::SetTexts);
  tolerances.Copy(&QORIDrwDimTolerance::GetValues, &QORIDrwDimTolerance::SetValues);
}

// The symbols belong to the type: a radius must not get the sign of a diameter.
void CopyShownValue(const Pair<QORIDrwDimValueComponent>& values, bool withSymbols) {
  const auto formats = values.Below(&QORIDrwDimValueComponent::GetFormat);
  formats.Copy(&QORIDrwDimFormat::GetName, &QORIDrwDimFormat::SetName);
  formats.Copy(&QORIDrwDimFormat::GetPrecision, &QORIDrwDimFormat::SetPrecision);
  formats.Copy(&QORIDrwDimFormat::GetDisplayIndex, &QORIDrwDimFormat::SetDisplayIndex);
  const auto texts = values.Below(&QORIDrwDimValueComponent::GetTexts);
  texts.Copy(&QORIDrwDimTexts::GetAssociatedTexts, &QORIDrwDimTexts::SetAssociatedTexts);
  // Holds back the text pair alone; the associated texts go over between different types too.
  if (withSymbols) texts.Copy(&QORIDrwDimTexts::GetTextPair, &QORIDrwDimTexts::SetTextPair);
  CopyTolerance(values.Below(&QORIDrwDimValueComponent::GetTolerance));
}

void CopyMainAndDualValue(const Pair<QORIDrwDimValue>& values, bool withSymbols) {
  const auto main = values.Below(&QORIDrwDimValue::GetMainValue);
  const auto frames = main.Below(&QORIDrwDimValueComponent::GetTexts).Below(&QORIDrwDimTexts::GetFrame);
  CopyNumbered(frames);
  CopySubComponent(frames);
  CopyShownValue(main, withSymbols);

  auto dual = values.Below(&QORIDrwDimValue::GetDualValue);
  // The target gets a dual value when the source has one. Nothing is removed the other way round:
  // a source without a dual value leaves that of the target as it was.
  if (dual.source && !dual.target) dual.target = Ask(values.target, &QORIDrwDimValue::CreateDualValue);
  CopyShownValue(dual, withSymbols);
}

}  // namespace

// Text and graphics are copied first and do not need a dimension on either side. E_FAIL therefore
// means that the rest was not copied, not that the target is unchanged. Past that test the result
// is S_OK even if single settings did not go over.
HRESULT QORZEQDimensionUIServices::CopyDraftingDimensionProperties(QORIDftAnnotation* source, bool sourceIsSemantic,
                                                                   QORIDftAnnotation* target, bool targetIsSemantic,
                                                                   bool fullCopy) {
  const Pair<QORIDftAnnotation> drawings{source, target};
  CopyTextAndGraphics(drawings);
  const auto dimensions = drawings.As<QORIDrwDimDimension>();
  if (!dimensions) return E_FAIL;

  CopyChoice(dimensions, 1, 2);
  CopyChoice(dimensions, 2, 1);
  CopyPlace(dimensions, !sourceIsSemantic && !targetIsSemantic);
  CopyMeasuring(dimensions, fullCopy);
  CopyExtensionLines(dimensions.Below(&QORIDrwDimDimension::GetExtensionLines));
  // Equal types let the symbols through. From a radius to a diameter the comparison gives false,
  // and the target keeps its own.
  CopyMainAndDualValue(dimensions.Below(&QORIDrwDimDimension::GetValue),
                       TypeOf(dimensions.source) == TypeOf(dimensions.target));
  const auto chamfers = drawings.As<QORIDftDimChamfer>();
  // No test is needed here: Copy checks the pair itself and does nothing unless both drawings are
  // chamfers.
  chamfers.Copy(&QORIDftDimChamfer::GetValueForm, &QORIDftDimChamfer::SetValueForm);
  chamfers.Copy(&QORIDftDimChamfer::GetRepType, &QORIDftDimChamfer::SetRepType);
  if (fullCopy) {
    CopyNumbered(dimensions.Below(&QORIDrwDimDimension::GetSettings));
    dimensions.Copy(&QORIDrwDimDimension::GetAngleSector, &QORIDrwDimDimension::SetAngleSector);
    if (const QORIDrwDimSuccessor_var successor = target) successor->TakeOverFrom(dimensions.source);
  }
  return S_OK;
}

HRESULT QORZEQDimensionUIServices::ApplyToolbarStatus(IUnknown* annotation) {
  const QORIDrwDimTexts_var texts = TextsOf(QORIDrwDimDimension_var(annotation));
  QORUnicodeString before, after;
  // The text pair is read before the toolbar is applied and written back afterwards, so that the
  // toolbar cannot replace the symbols of the new dimension. When there is no pair to restore, the
  // toolbar is not applied at all.
  if (!Is<QORIDrwProperties>(annotation) || !texts || FAILED(texts->GetTextPair(&before, &after))) return E_FAIL;
  QORZEQPropTBToolbox::ApplyTBOnObject(QORFrmEditor::GetCurrentEditor(), annotation, QORZEQPropTBToolbox::ByFactory);
  return texts->SetTextPair(before, after);
}
