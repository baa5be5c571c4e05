/*
 * Translates between typed text and a parameter's value, which is held in metres or radians
 * whatever unit is shown. GetText formats the present value at each call. Objection parses the
 * typed text through ValueOf, and Enter repeats that check before it writes. ValueOf first tries a
 * number, with or without a unit, and then the name of another parameter under the root.
 */
#include "dialog/ParameterEditor.h"

#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "parameters/ParameterStore.h"
#include "parameters/Units.h"

using namespace host;

namespace {

// What stands before the symbol must be a number by itself: "20mm" with "mm" and 0.001 gives 0.02.
// An empty symbol fits every text, which is how callers read a bare number.
std::optional<double> NumberBefore(std::string_view text, std::string_view symbol, double scale) {
  if (!text.ends_with(symbol)) return std::nullopt;
  const std::optional<double> number = NumberTyped(text.substr(0, text.size() - symbol.size()));
  return number ? std::optional(*number * scale) : std::nullopt;
}

std::string ShownAngle(double radians, const QORAngleUnit& unit) {
  // This display has several parts, so one number with one symbol can't express it.
  if (unit.name == "DEGMINSEC") return DegreesAndMinutes(radians, FinestSecond);
  return Concat(ShownNumber(radians / unit.radians), unit.symbol);
}

// In metres or radians.
std::optional<double> ValueTyped(const Feature& parameter, const QORUnicodeString& typed, const QORLengthUnit& shown,
                                 const QORAngleUnit* shownAngle) {
  const std::string text(Trimmed(typed.Utf8()));
  switch (QuantityOf(parameter)) {
    case Quantity::Length:
      // Symbols are tried before the bare number, so a typed unit wins over the shown one.
      for (const QORLengthUnit& unit : QORLengthUnits)
        if (const auto metres = NumberBefore(text, unit.symbol, unit.metres)) return metres;
      return NumberBefore(text, "", shown.metres);
    case Quantity::Angle:
      for (const QORAngleUnit& unit : QORAngleUnits)
        if (const auto radians = NumberBefore(text, unit.symbol, unit.radians)) return radians;
      // Composed angles come after the single symbols; a bare number is read last, in the chosen
      // unit or else in degrees.
      if (const auto radians = DegreesMinutesSeconds(text)) return radians;
      return NumberBefore(text, "", shownAngle ? shownAngle->radians : QORDegreeToRadian);
    default: return NumberTyped(text);
  }
}

}  // namespace

QORVbeParamFrame::QORVbeParamFrame(QORDialog* parent, const char* name, QORIVbeParm* parameter, int options)
    : QORDlgField(parent, name, options),
      parameter_(parameter),
      keptUnit_(options & QORVbeDisplayWithUserDefinedUnit ? &CurrentLengthUnit() : nullptr) {}

const QORLengthUnit& QORVbeParamFrame::Unit() const { return keptUnit_ ? *keptUnit_ : CurrentLengthUnit(); }

std::optional<double> QORVbeParamFrame::ValueOf(const QORUnicodeString& typed) const {
  // Needs a living parameter; Objection checks that before it calls this.
  const Feature& own = *Feature::Of(parameter_);
  // A number wins over a parameter of the same name, and without a root no names are looked up.
  if (const std::optional<double> number = ValueTyped(own, typed, Unit(), angleUnit_); number || !root_) return number;
  QORListValQORBaseUnknown_var others;
  root_->GetParameters(nullptr, others);
  for (const QORIVbeParm_var other : others)
    if (QORUnicodeString name;
        SUCCEEDED(other->GetName(root_, name)) && name == typed && QuantityOf(*Feature::Of(other)) == QuantityOf(own))
      return RealOf(Feature::Of(other));
  return std::nullopt;
}

void QORVbeParamFrame::SetEditorHelps(const QORUnicodeString& parameterText, const QORUnicodeString& shortHelp,
                                      const QORUnicodeString& longHelp) {
  SetShortHelp(parameterText + "\n" + shortHelp);
  SetHelp(longHelp);
}

void QORVbeParamFrame::SetDisplayUnit(QORIParmUnit* unit) {
  QORUnicodeString name;
  if (unit) unit->GetName(name);
  // A name that matches no unit leaves the former one in force.
  for (const QORAngleUnit& each : QORAngleUnits)
    if (each.name == name.Utf8()) angleUnit_ = &each;
}

QORUnicodeString QORVbeParamFrame::GetText() const {
  const Feature* parameter = Feature::Of(parameter_);
  if (!parameter) return "";
  if (QuantityOf(*parameter) == Quantity::Angle && angleUnit_) return ShownAngle(RealOf(parameter), *angleUnit_);
  // Angles without a chosen unit are formatted here as well, together with texts and plain
  // numbers.
  if (QuantityOf(*parameter) != Quantity::Length) return ShownValueOf(*parameter);
  return WithUsersSeparator(ShownLength(RealOf(parameter), Unit()));
}

std::string QORVbeParamFrame::Objection(const QORUnicodeString& typed) const {
  const Feature* parameter = Feature::Of(parameter_);
  if (!parameter) return "its parameter is gone";
  // Must come before ValueOf, which would demand a number. An empty answer means no objection.
  if (QuantityOf(*parameter) == Quantity::Text) return "";
  const std::optional<double> value = ValueOf(typed);
  if (!value) return "it takes a number";
  // Compared after parsing, so 3.0 passes and 3.5 does not.
  if (QuantityOf(*parameter) == Quantity::Integer && *value != std::trunc(*value)) return "it takes a whole number";
  return IsInRange(*parameter, *value) ? "" : "the value is out of range";
}

void QORVbeParamFrame::Enter(const QORUnicodeString& typed) {
  // Passing this check guarantees that the parameter exists and, unless it is a text, that ValueOf
  // has a value; both are dereferenced below without another test.
  if (!Objection(typed).empty()) return;
  Feature& parameter = *Feature::Of(parameter_);
  QuantityOf(parameter) == Quantity::Text ? WriteText(parameter, typed) : WriteReal(parameter, *ValueOf(typed));
}

QORIParmPublisher_var QOREditorContext::GetRoot() {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor ? editor->GetUIActiveObject().Find<QORIParmPublisher>() : nullptr;
}

class ParameterEditorFactory : public QORIParameterEditorFactory {
public:
  HRESULT CreateEditor(QORDialog* parent, const char* name, QORVbeParamFrame** editor) override {
    // On failure *editor is left untouched.
    if (!parent || !name || !editor) return E_FAIL;
    *editor = new QORVbeParamFrame(parent, name, nullptr, QORVbeWithSpinner);
    (*editor)->SetRoot(QOREditorContext::GetRoot());
    return S_OK;
  }
};
QOR_EXTENSION(ParameterEditorFactory, "QORApplicationFrame", QORIParameterEditorFactory)

QOR_CLASS(QORVbeParamFrame, QORDlgField)
