#include "QORZEQRuleGDTAdapter.h"

namespace {

// By symbol code.
const std::vector<IID> KindsOfSymbol[] = {
    {},
    {QORZEQKind::Straightness},
    {QORZEQKind::Flatness},
    {QORZEQKind::Circularity},
    {QORZEQKind::Cylindricity},
    {QORZEQKind::LineProfile, QORZEQKind::LineProfileWithDRF},
    {QORZEQKind::SurfaceProfile, QORZEQKind::SurfaceProfileWithDRF},
    {QORZEQKind::Angularity},
    {QORZEQKind::Perpendicularity},
    {QORZEQKind::Parallelism},
    {QORZEQKind::PatternPosition, QORZEQKind::Position},
    {QORZEQKind::Concentricity},
    {QORZEQKind::Symmetry},
    {QORZEQKind::CircularRunOut},
    {QORZEQKind::TotalRunOut},
};

constexpr int HighestModifierCode = 10;

std::optional<int> SymbolOf(const QORIDrwGDT_var& frame, int line) {
  int symbol = QORSymbolNone;
  if (!frame || FAILED(frame->GetToleranceType(line, &symbol))) return std::nullopt;
  return symbol;
}

bool AdmitsComposite(int symbol, bool hasReferences) {
  if (symbol == QORSymbolLineProfile || symbol == QORSymbolSurfaceProfile || symbol == QORSymbolPosition) return true;
  return !hasReferences && symbol >= QORSymbolStraightness && symbol <= QORSymbolCylindricity;
}

int CountOf(const QORIStringList_var& list) {
  int count = 0;
  return list && SUCCEEDED(list->GetCount(&count)) ? count : 0;
}

void AppendTexts(const QORIStringList_var& list, std::vector<QORUnicodeString>& texts) {
  for (int index = 0; index < CountOf(list); ++index)
    if (QORReceivedText text; SUCCEEDED(list->GetItem(index, text.Out()))) texts.push_back(text.Text());
}

struct Box {
  Box(QORIDftGDTCheck& analysis, int line, int box) {
    analysis.AnalyseReference(line, box, labels.Out(), &codes, &lastCodes);
  }

  // From 1. A code that is missing counts as 0.
  int CodeOfLabel(int position) const {
    const auto entry = [](const QORRawCollint& list, int at) { return at <= list.Size() ? list[at] : 0; };
    return position < CountOf(labels) ? entry(codes, position) : 10 * entry(codes, position) + entry(lastCodes, 1);
  }

  QORIStringList_var labels;
  QORRawCollint codes;
  QORRawCollint lastCodes;
};

bool IsAcceptedOnDatum(QORIDftGDTCheck& analysis, int code) {
  if (code > HighestModifierCode) return false;
  int accepted = 0;
  analysis.CheckModifier(code > 0 && code <= QORModifierProjectedZone ? code : QORModifierNone, &accepted);
  return accepted == 1;
}

}  // namespace

std::optional<int> QORZEQRuleGDTAdapter::GetLineCount(QORBaseUnknown* tolerance) {
  const QORIDrwGDT_var frame = DrawingOf(tolerance);
  int count = 0;
  if (!frame || FAILED(frame->GetLineCount(&count))) return std::nullopt;
  return count;
}

int QORZEQRuleGDTAdapter::GetReferenceCount(QORIDrwGDT* frame, int line) {
  int count = 0;
  return frame && SUCCEEDED(frame->GetReferenceCount(line, &count)) ? count : 0;
}

std::optional<std::span<const IID>> QORZEQRuleGDTAdapter::GetLineKinds(QORBaseUnknown* tolerance, int line) {
  const std::optional<int> symbol = SymbolOf(DrawingOf(tolerance), line);
  if (!symbol) return std::nullopt;
  return KindsOfSymbol[*symbol > 0 && *symbol < std::ssize(KindsOfSymbol) ? *symbol : QORSymbolNone];
}

std::optional<QORZEQRuleGDTAdapter::CompositeState> QORZEQRuleGDTAdapter::GetCompositeState(QORBaseUnknown* tolerance) {
  const QORIDrwGDT_var frame = DrawingOf(tolerance);
  const std::optional<int> first = SymbolOf(frame, 1), second = SymbolOf(frame, 2);
  if (!first || !second) return std::nullopt;
  if (first != second) return DifferentSymbols;
  return AdmitsComposite(*first, GetReferenceCount(frame, 1) > 0) ? Composite : SameSymbolOnly;
}

std::vector<QORUnicodeString> QORZEQRuleGDTAdapter::GetLineDatumLabels(QORBaseUnknown* tolerance, int line) {
  const QORIDftGDTCheck_var analysis = DrawingOf(tolerance);
  std::vector<QORUnicodeString> labels;
  for (int box = 1, count = GetReferenceCount(QORIDrwGDT_var(analysis), line); box <= count; ++box)
    AppendTexts(Box(*analysis, line, box).labels, labels);
  return labels;
}

std::vector<QORUnicodeString> QORZEQRuleGDTAdapter::GetLineValues(QORBaseUnknown* tolerance, int line) {
  const QORIDftGDTCheck_var analysis = DrawingOf(tolerance);
  QORUnicodeString valueText;
  QORRawCollint modifiers;
  if (!analysis || FAILED(analysis->AnalyseLine(line, &valueText, &modifiers))) return {};

  int hasValues = 0;
  QORIStringList_var list;
  analysis->SplitValue(valueText, &hasValues, list.Out());
  std::vector<QORUnicodeString> values;
  if (hasValues) AppendTexts(list, values);
  return values;
}

QORZEQRuleGDTAdapter::ModifierState QORZEQRuleGDTAdapter::GetToleranceModifierState(QORBaseUnknown* tolerance,
                                                                                    int line) {
  const QORIDftGDTCheck_var analysis = DrawingOf(tolerance);
  if (!analysis) return Refused;
  int verdict = Refused;
  QORRawCollint modifiers;
  analysis->CheckToleranceModifiers(line, &verdict, &modifiers);
  if (modifiers.Size() == 0 || (modifiers.Size() == 1 && modifiers[1] == QORModifierNone)) return NoModifier;
  return line == 1 && verdict != Accepted ? Refused : ModifierState(verdict);
}

QORZEQRuleGDTAdapter::ModifierState QORZEQRuleGDTAdapter::GetReferenceModifierState(QORBaseUnknown* tolerance,
                                                                                    int line) {
  const QORIDftGDTCheck_var analysis = DrawingOf(tolerance);
  if (!analysis) return Refused;
  ModifierState state = NoModifier;
  for (int number = 1, count = GetReferenceCount(QORIDrwGDT_var(analysis), line); number <= count; ++number) {
    const Box box(*analysis, line, number);
    for (int position = 1; position <= CountOf(box.labels); ++position) {
      const int code = box.CodeOfLabel(position);
      if (code == QORModifierNone) continue;
      if (!IsAcceptedOnDatum(*analysis, code)) return Refused;
      state = Accepted;
    }
  }
  return state;
}
