#pragma once

// Tolerance frames as they lie in the store. Their cells are plain texts, in which a modifier is a word of one letter,
// or that letter in a circle:
//
//   value   [Ø|SØ]TOLERANCE [M|L|S] [F] [T] [P LENGTH] [U LENGTH|UZ±OFFSET] [/LENGTH[xLENGTH]]    "Ø0.1 M P 20"
//   box     LABEL [MODIFIER], several joined by "-"                                               "A", "A M-B M"

#include "drafting/DraftingStore.h"
#include "drafting/ToleranceFrame.h"

namespace host {

// "QORFrameDrawing" is the base of the two.
extern const LateType FrameDrawingType;
extern const LateType CurrentFrameDrawingType;
extern const LateType EarlierFrameDrawingType;  // as documents of the earlier generation hold it

inline constexpr Attribute<QORUnicodeString> TextAboveFrame{"TextAbove"};
inline constexpr Attribute<QORUnicodeString> TextBelowFrame{"TextBelow"};

struct FrameLine {
  int symbol = QORSymbolNone;
  QORUnicodeString value;
  Texts boxes;
  bool isTabulated = false;  // the tolerance names an entry of a table, such as "IT7", and is no number

  bool operator==(const FrameLine&) const = default;
};
using FrameLines = std::vector<FrameLine>;

FrameLines LinesOfFrame(const Feature& frame);
// Empty boxes and lines at the end are left out.
void WriteFrame(Feature& frame, FrameLines lines);

struct ValueCell {
  std::string zoneSign;
  std::vector<std::string> values;      // the tolerance first
  std::vector<int> modifiers;           // QORFrameModifier
  std::vector<std::string> qualifiers;  // of the zone: "CZ", "UZ-0.05"
};
ValueCell ReadValue(const QORUnicodeString& cell);

// "M" for QORModifierMaximumMaterial; empty for none.
QORUnicodeString LetterOfModifier(int modifier);
// "position", "surface profile"; empty for a code that is no symbol.
const char* NameOfSymbol(int symbol);
// "position, 0.1 M, A, B M"
QORUnicodeString ReadingOf(const FrameLine& line);

}  // namespace host
