#include "drafting/FrameStore.h"

#include <algorithm>

#include "component/Text.h"
#include "drafting/NumberFormat.h"
#include "drafting/NumberOfFeatures.h"

namespace host {
namespace {

// For each line its symbol, whether it is tabulated and its number of boxes; and its value, followed by its boxes.
constexpr Attribute<std::vector<int>> LineCodes{"LineCodes"};
constexpr Attribute<Texts> LineTexts{"LineTexts"};
constexpr std::size_t CodesPerLine = 3;

struct Symbol {
  const char* name;
  const char* sign;
};

constexpr Symbol Symbols[] = {
    {"", ""},
    {"straightness", "⏤"},
    {"flatness", "⏥"},
    {"circularity", "○"},
    {"cylindricity", "⌭"},
    {"line profile", "⌒"},
    {"surface profile", "⌓"},
    {"angularity", "∠"},
    {"perpendicularity", "⟂"},
    {"parallelism", "∥"},
    {"position", "⌖"},
    {"concentricity", "◎"},
    {"symmetry", "⌯"},
    {"circular run-out", "↗"},
    {"total run-out", "⌰"},
};

const Symbol& SymbolOf(int code) { return Symbols[code > 0 && code < std::ssize(Symbols) ? code : 0]; }

// What was typed into one cell looks like no other cell or line.
QORUnicodeString InOneCell(const QORUnicodeString& typed) {
  std::wstring text = typed.Wide();
  std::ranges::replace(text, L'|', L'¦');
  std::ranges::replace(text, L'\n', L' ');
  return text.c_str();
}

QORUnicodeString Joined(const char* symbol, const FrameLine& line, const char* separator) {
  QORUnicodeString text = QORUnicodeString(symbol) + separator + InOneCell(line.value);
  for (const QORUnicodeString& box : line.boxes) text += separator + InOneCell(box);
  return text;
}

QORUnicodeString TextOfFrame(const Feature& frame) {
  const int number = OwnNumberOf(frame);
  std::vector<std::string> rows{number ? Concat(number, "x") : frame.Get(TextAboveFrame).Utf8()};
  // A frame without meaning shows what was typed.
  const bool isSemantic = ShownBy(frame) && ShownBy(frame)->IsAKindOf("QORZEQTolerance");
  for (FrameLine& line : LinesOfFrame(frame)) {
    if (isSemantic && !line.isTabulated) line.value = NumberFormatOf(frame).Applied(line.value.Utf8());
    rows.push_back(Joined(SymbolOf(line.symbol).sign, line, "|").Utf8());
  }
  rows.push_back(frame.Get(TextBelowFrame).Utf8());
  std::erase(rows, "");
  return Join(rows, "\n");
}

bool IsEmpty(const FrameLine& line) {
  return line.symbol == QORSymbolNone && line.value.IsEmpty() && line.boxes.empty();
}

}  // namespace

const LateType FrameDrawingType{{.name = "QORFrameDrawing",
                                 .base = &DrawingWithLeadersType,
                                 .keys = {&LineCodes, &LineTexts, &TextAboveFrame, &TextBelowFrame}}};
const LateType CurrentFrameDrawingType{{.name = "QORCurrentFrameDrawing", .base = &FrameDrawingType}};
const LateType EarlierFrameDrawingType{{.name = "QOREarlierFrameDrawing", .base = &FrameDrawingType}};
const DrawingKind FrameKind{
    {.type = &FrameDrawingType, .style = "Tolerance", .text = &TextOfFrame, .pointsSquare = true}};

FrameLines LinesOfFrame(const Feature& frame) {
  const std::vector<int> codes = frame.Get(LineCodes);
  const Texts texts = frame.Get(LineTexts);
  auto text = texts.begin();
  FrameLines lines;
  for (std::size_t at = 0; at + CodesPerLine <= codes.size() && text != texts.end(); at += CodesPerLine) {
    const auto boxes = text + 1, end = boxes + std::clamp<std::ptrdiff_t>(codes[at + 2], 0, texts.end() - boxes);
    lines.push_back({.symbol = codes[at], .value = *text, .boxes = {boxes, end}, .isTabulated = codes[at + 1] != 0});
    text = end;
  }
  return lines;
}

void WriteFrame(Feature& frame, FrameLines lines) {
  for (FrameLine& line : lines)
    while (!line.boxes.empty() && line.boxes.back().IsEmpty()) line.boxes.pop_back();
  while (!lines.empty() && IsEmpty(lines.back())) lines.pop_back();

  std::vector<int> codes;
  Texts texts;
  for (const FrameLine& line : lines) {
    codes.insert(codes.end(), {line.symbol, line.isTabulated, static_cast<int>(line.boxes.size())});
    texts.push_back(line.value);
    texts.insert(texts.end(), line.boxes.begin(), line.boxes.end());
  }
  frame.Set(LineCodes, codes);
  frame.Set(LineTexts, texts);
}

QORUnicodeString LetterOfModifier(int modifier) {
  constexpr const char* Letters[] = {"", "M", "L", "S", "F", "T", "P", "U"};
  return Letters[modifier > 0 && modifier < std::ssize(Letters) ? modifier : 0];
}

const char* NameOfSymbol(int symbol) { return SymbolOf(symbol).name; }

QORUnicodeString ReadingOf(const FrameLine& line) {
  return Joined(*NameOfSymbol(line.symbol) ? NameOfSymbol(line.symbol) : "no symbol", line, ", ");
}

}  // namespace host
