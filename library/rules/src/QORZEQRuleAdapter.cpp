#include "QORZEQRuleAdapter.h"

#include <charconv>

#include "QORZEQAnnotationHelpers.h"
#include "annotation/Datum.h"
#include "annotation/Set.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "drafting/Text.h"

namespace {

constexpr const wchar_t* Digits = L"0123456789";
constexpr wchar_t DegreeSign = L'°';

template <class Symbol>
std::optional<QORUnicodeString> LabelOf(const QORHandle<Symbol>& symbol) {
  QORUnicodeString label;
  if (!symbol || FAILED(symbol->GetLabel(&label))) return std::nullopt;
  return label;
}

// Beyond the range of a double it is infinite or 0.
double ValueOf(const std::string& digitsAndPoint) {
  double value = 0;
  const std::from_chars_result read =
      std::from_chars(digitsAndPoint.data(), std::to_address(digitsAndPoint.end()), value);
  const bool isLarge = digitsAndPoint.find_first_not_of('0') < digitsAndPoint.find('.');
  return read.ec == std::errc::result_out_of_range && isLarge ? HUGE_VAL : value;
}

}  // namespace

QORZEQRuleAdapter::QORZEQRuleAdapter() {
  if (const QORRuleScope* scope = QORRuleScope::Current()) {
    candidates_ = scope->annotations;
    return;
  }
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor) return;
  for (const QORBaseUnknown_var& set : ItemsOf(Ask(editor->GetDocument(), &QORIXOVDocument::GetSetList)))
    if (const QORIZEQList_var annotations = Ask(set, &QORIZEQSetMembers::GetAnnotationList))
      candidates_.insert(candidates_.end(), annotations->Items().begin(), annotations->Items().end());
}

int QORZEQRuleAdapter::ExtractReport(ReportEnum kind, QORListValQORISpecObject_var& list) {
  for (QORBaseUnknown* annotation : Results(kind)) list.Append(annotation);
  return static_cast<int>(Results(kind).size());
}

const std::vector<QORBaseUnknown*>& QORZEQRuleAdapter::Results(ReportEnum kind) {
  if (!std::exchange(evaluated_, true)) EvaluateAll();
  return kind == Succeeded ? passed_ : failed_;
}

void QORZEQRuleAdapter::EvaluateAll() {
  for (const QORBaseUnknown_var& candidate : candidates_)
    if (candidate) Record(candidate, EvaluateOne(candidate));
}

void QORZEQRuleAdapter::Record(QORBaseUnknown* candidate, Outcome outcome) {
  if (outcome == Passes) passed_.push_back(candidate);
  if (outcome == Fails) failed_.push_back(candidate);
}

bool QORZEQRuleAdapter::IsStandard(const char* name) const {
  return !candidates_.empty() && GetStandard(candidates_.front()) == QORUnicodeString(name);
}

bool QORZEQRuleAdapter::HasDatumInSetOf(QORBaseUnknown* annotation, const QORUnicodeString& label) {
  const QORIZEQDatumSearch_var set = Ask(annotation, &QORIZEQ::GetSet);
  const auto showsLabel = [&](QORBaseUnknown* datum) { return GetDatumLabel(datum) == label; };
  return set && std::ranges::any_of(set->GetDatumsLabelled(label), showsLabel);
}

QORUnicodeString QORZEQRuleAdapter::GetRuleText(const QORString& rule, const char* suffix) {
  return QORMsgCatalog::BuildMessage(Catalogue, rule + suffix);
}

QORIDftAnnotation_var QORZEQRuleAdapter::DrawingOf(QORBaseUnknown* annotation) {
  return Ask(annotation, &QORIZEQDrawable::GetRepresentation);
}

std::optional<QORUnicodeString> QORZEQRuleAdapter::GetStandard(QORBaseUnknown* annotation) {
  const QORIXOVSet_var set = Ask(annotation, &QORIZEQ::GetSet);
  QORReceivedText name;
  if (!set || FAILED(set->GetStandardName(name.Out()))) return std::nullopt;
  return name.Text();
}

std::optional<QORUnicodeString> QORZEQRuleAdapter::GetDatumLabel(QORBaseUnknown* annotation) {
  return LabelOf(QORIDrwDatumFeature_var(DrawingOf(annotation)));
}

std::optional<QORZEQRuleAdapter::TargetLabel> QORZEQRuleAdapter::SplitTargetLabel(QORBaseUnknown* annotation) {
  const std::optional<QORUnicodeString> label = LabelOf(QORIDrwDatumTarget_var(DrawingOf(annotation)));
  if (!label) return std::nullopt;
  const std::wstring& text = label->Wide();
  const std::size_t letterCount = text.find_last_not_of(Digits) + 1;
  return TargetLabel{text.substr(0, letterCount), text.substr(letterCount)};
}

std::optional<int> QORZEQRuleAdapter::TargetLabel::GetNumber() const {
  int number = 0;
  if (digits[0] == L'0' || !digits.ConvertToNum(&number)) return std::nullopt;
  return number;
}

std::optional<QORZEQRuleAdapter::Number> QORZEQRuleAdapter::ParseNumber(const QORUnicodeString& text) {
  std::wstring body = text.Wide();
  const bool isNegative = body.starts_with(L'-');
  const bool isInDegrees = body.ends_with(DegreeSign);
  if (isInDegrees) body.pop_back();
  if (isNegative) body.erase(0, 1);

  std::ranges::replace(body, L',', L'.');
  const auto isDigitOrPoint = [](wchar_t each) { return each == L'.' || (each >= L'0' && each <= L'9'); };
  if (body.empty() || !std::ranges::all_of(body, isDigitOrPoint) || std::ranges::count(body, L'.') > 1)
    return std::nullopt;
  const double size = ValueOf(std::string(body.begin(), body.end()));
  return Number{isNegative ? -size : size, isNegative, isInDegrees};
}

QORMmrTTRSClass QORZEQRuleAdapter::GetGeometryType(QORBaseUnknown* annotation) {
  return ClassOf(QORZEQSupportOf(annotation));
}
