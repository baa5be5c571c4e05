/*
 * Compares the number typed before a times sign with the number of members in the pattern the
 * annotation stands on. NumberBefore parses a text, NumberWrittenBy picks the texts by the kind of
 * drawing, and MiscountOf looks at the geometry only when a number above 0 was found. The answer
 * is empty both when the numbers agree and when nothing can be compared.
 */
#include "knowledge/TypedNumber.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "annotation/AnnotationStore.h"
#include "component/Text.h"
#include "constructed/OneFeature.h"
#include "drafting/DimensionDrawingStore.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Unlike the x of "4x", "4x Ø6" and "4xM8".
bool BeginsWord(std::string_view text) {
  // The text must not be empty, or substr(1) below throws; NumberBefore has found a times sign by
  // then.
  const std::string_view first = text.substr(0, text.find_first_of(" \n"));
  const auto isLetter = [](unsigned char character) { return std::isalpha(character) != 0; };
  const auto isDigit = [](unsigned char character) { return std::isdigit(character) != 0; };
  return std::ranges::any_of(first.substr(1), isLetter) && std::ranges::none_of(first, isDigit);
}

// 0 when the text doesn't begin with one. "2 x 45°" is a size.
int NumberBefore(const QORUnicodeString& written) {
  const std::string text = written.Utf8();
  int number = 0;
  const char* end = text.data() + text.size();
  // from_chars leaves number at 0 when there are no digits or too many for an int.
  std::string_view rest = Trimmed({std::from_chars(text.data(), end, number).ptr, end});
  for (const std::string_view times : {"x", "X", "×"})
    if (rest.starts_with(times) && !BeginsWord(rest)) {
      rest = Trimmed(rest.substr(times.size()));
      // "4x Ø6" gives 4, as no digit follows the sign; "2 x 45°" gives 0, as one does.
      return rest.empty() || !std::isdigit(static_cast<unsigned char>(rest.front())) ? number : 0;
    }
  return 0;
}

int NumberWrittenBy(const Feature& drawing) {
  if (!drawing.Is(DimensionDrawingType)) return NumberBefore(TextOfDrawing(drawing));
  return std::max(NumberBefore(drawing.Get(dim::TextBefore)), NumberBefore(drawing.Get(dim::TextAbove)));
}

}  // namespace

std::optional<Miscount> MiscountOf(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  const int written = drawing ? NumberWrittenBy(*drawing) : 0;
  Feature* support = written > 0 ? IntactTTRS(zeq::MainSupportOf(annotation)) : nullptr;
  // A distance lies between two features.
  if (!support || (drawing->Is(DimensionDrawingType) && CountSurfacesOf(*support) <= EndsOf(*drawing).size()))
    return std::nullopt;
  // "4x" on a pattern of 6 gives {4, 6}; a count of 0 gives no miscount.
  const int there = CountMembersOfPattern(*support);
  return there > 0 && there != written ? std::optional(Miscount{written, there}) : std::nullopt;
}

}  // namespace host
