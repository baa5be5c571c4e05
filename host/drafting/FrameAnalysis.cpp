// Takes the cells of a tolerance frame apart, and knows which modifier may stand where.

#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/FrameStore.h"

namespace host {
namespace {

using Modifiers = std::vector<int>;

bool IsCapital(char character) { return character >= 'A' && character <= 'Z'; }

// "0.1Ⓜ" becomes "0.1 M ".
std::string WithoutCircles(const QORUnicodeString& cell) {
  std::wstring plain;
  for (const wchar_t each : cell.Wide())
    plain += each >= L'Ⓐ' && each <= L'Ⓩ' ? std::wstring{L' ', wchar_t(L'A' + each - L'Ⓐ'), L' '} : std::wstring{each};
  return QORUnicodeString(plain.c_str()).Utf8();
}

// None for a word that is no single capital.
int ModifierOf(const std::string& word) {
  if (word.size() != 1 || !IsCapital(word[0])) return QORModifierNone;
  for (int modifier = QORModifierMaximumMaterial; modifier < QORModifierUnknown; ++modifier)
    if (LetterOfModifier(modifier) == word) return modifier;
  return QORModifierUnknown;
}

bool IsMaterialCondition(int modifier) {
  return modifier >= QORModifierMaximumMaterial && modifier <= QORModifierNoActualSize;
}

bool SuitsDatum(int modifier) {
  return IsMaterialCondition(modifier) || modifier == QORModifierFreeState || modifier == QORModifierProjectedZone;
}

bool SuitsSymbol(int modifier, int symbol) {
  const bool orients = symbol >= QORSymbolAngularity && symbol <= QORSymbolParallelism;
  const bool locates = symbol >= QORSymbolPosition && symbol <= QORSymbolSymmetry;
  if (IsMaterialCondition(modifier))
    return orients || locates || symbol == QORSymbolStraightness || symbol == QORSymbolFlatness;
  if (modifier == QORModifierTangentPlane) return orients;
  if (modifier == QORModifierProjectedZone) return orients || locates;
  if (modifier == QORModifierUnequal) return symbol == QORSymbolLineProfile || symbol == QORSymbolSurfaceProfile;
  return modifier == QORModifierFreeState;
}

bool AreCompatible(const Modifiers& modifiers) {
  return std::ranges::count_if(modifiers, IsMaterialCondition) <= 1 &&
         std::ranges::all_of(modifiers, [&](int each) { return std::ranges::count(modifiers, each) == 1; });
}

// A label has one code, so of several modifiers it is the one that doesn't belong there.
int CodeOfLabel(std::span<const std::string> wordsAfterLabel) {
  Modifiers modifiers;
  for (const std::string& word : wordsAfterLabel)
    modifiers.push_back(ModifierOf(word) ? ModifierOf(word) : QORModifierUnknown);
  if (modifiers.empty()) return QORModifierNone;
  if (!AreCompatible(modifiers)) return QORModifierUnknown;
  const auto misplaced = std::ranges::find_if_not(modifiers, SuitsDatum);
  return misplaced == modifiers.end() ? modifiers.front() : *misplaced;
}

HRESULT Append(QORRawCollint* list, const Modifiers& codes) {
  if (!list) return E_FAIL;
  for (int code : codes) list->Append(code);
  return S_OK;
}

HRESULT GiveTexts(QORIStringList** out, const std::vector<std::string>& texts) {
  return Give(out, QORNew<QORIStringListImpl>(QORListValQORUnicodeString(texts.begin(), texts.end())));
}

}  // namespace

ValueCell ReadValue(const QORUnicodeString& cell) {
  ValueCell read;
  std::string text(Trimmed(WithoutCircles(cell)));
  for (const std::string_view sign : {"Ø", "SØ", "⌀", "S⌀"})
    if (text.starts_with(sign)) read.zoneSign = sign;
  text.erase(0, read.zoneSign.size());

  const auto take = [&](const std::string& word) {
    if (const int modifier = ModifierOf(word))
      read.modifiers.push_back(modifier);
    else
      (IsCapital(word[0]) ? read.qualifiers : read.values).push_back(word);
  };
  const std::size_t unitBasis = std::min(text.find('/'), text.size());
  for (const std::string& word : Split(text.substr(0, unitBasis), " "))
    read.values.empty() ? read.values.push_back(word) : take(word);
  std::ranges::for_each(Split(text.substr(unitBasis), "/x "), take);
  return read;
}

class FrameAnalysisView : public FeatureView, public QORIDftGDTCheck {
public:
  HRESULT AnalyseLine(int line, QORUnicodeString* valueText, QORRawCollint* codes) override {
    const std::optional<FrameLine> read = LineAt(line);
    if (!read || FAILED(Append(codes, ReadValue(read->value).modifiers))) return E_FAIL;
    return GiveValue(valueText, read->isTabulated ? QORUnicodeString() : read->value);
  }

  HRESULT SplitValue(const QORUnicodeString& valueText, int* flag, QORIStringList** values) override {
    ValueCell read = ReadValue(valueText);
    if (FAILED(GiveValue(flag, !read.values.empty()))) return E_FAIL;
    read.values.insert(read.values.begin(), read.zoneSign);
    return GiveTexts(values, read.values);
  }

  HRESULT AnalyseReference(int line, int box, QORIStringList** labels, QORRawCollint* codes,
                           QORRawCollint* lastCodes) override {
    const std::optional<FrameLine> read = LineAt(line);
    if (FAILED(GiveValue(labels, nullptr)) || !read || box < 1 || box > std::ssize(read->boxes)) return E_FAIL;
    std::vector<std::string> names;
    Modifiers modifiers;
    for (const std::string& part : Split(WithoutCircles(read->boxes[box - 1]), "-")) {
      const std::vector<std::string> words = Split(part, " ");
      if (words.empty()) continue;
      names.push_back(words.front());
      modifiers.push_back(CodeOfLabel(std::span(words).subspan(1)));
    }
    if (names.empty()) return S_OK;
    if (FAILED(Append(lastCodes, {std::exchange(modifiers.back(), 0)})) || FAILED(Append(codes, modifiers)))
      return E_FAIL;
    return GiveTexts(labels, names);
  }

  HRESULT CheckModifier(int code, int* accepted) override { return GiveValue(accepted, SuitsDatum(code)); }

  HRESULT CheckToleranceModifiers(int line, int* verdict, QORRawCollint* modifiers) override {
    const std::optional<FrameLine> read = LineAt(line);
    if (!read) return E_FAIL;
    const Modifiers found = ReadValue(read->value).modifiers;
    const bool suit = std::ranges::all_of(found, [&](int each) { return SuitsSymbol(each, read->symbol); });
    return SUCCEEDED(Append(modifiers, found)) ? GiveValue(verdict, suit && AreCompatible(found)) : E_FAIL;
  }

private:
  std::optional<FrameLine> LineAt(int line) {
    FrameLines lines = LinesOfFrame(Self());
    if (line < 1 || line > std::ssize(lines)) return std::nullopt;
    return std::move(lines[line - 1]);
  }
};
QOR_EXTENSION(FrameAnalysisView, "QORFrameDrawing", QORIDftGDTCheck)

}  // namespace host
