#include "drafting/NumberOfFeatures.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/Masters.h"
#include "model/Archive.h"

namespace host {
namespace {

const UndeclaredKeys counted{&EqualFeatures};

// Unlike the x of "4x", "4x Ø6" and "4xM8".
bool BeginsWord(std::string_view text) {
  const std::string_view first = text.substr(0, text.find_first_of(" \n"));
  const auto isLetter = [](unsigned char character) { return std::isalpha(character) != 0; };
  const auto isDigit = [](unsigned char character) { return std::isdigit(character) != 0; };
  return std::ranges::any_of(first.substr(1), isLetter) && std::ranges::none_of(first, isDigit);
}

std::string_view FromFirstLetter(std::string_view text) {
  return text.substr(std::min(text.find_first_not_of(" \n"), text.size()));
}

bool BeginsWithDigit(std::string_view text) {
  return !text.empty() && std::isdigit(static_cast<unsigned char>(text.front()));
}

int NumberToldBy(const Feature& drawing);

int NumberToldByMaster(const Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  return link ? NumberToldBy(*MasterBehind(*link)) : 0;
}

int NumberToldBy(const Feature& drawing) {
  const int typed = NumberTypedInto(drawing), own = typed ? 0 : OwnNumberOf(drawing);
  return typed ? typed : own ? own : NumberToldByMaster(drawing);
}

bool SaysNumber(const Feature& drawing) { return drawing.Is(DimensionDrawingType) || drawing.Is(FrameDrawingType); }

// Above a frame, any text takes the place of the number.
bool HasTextInItsPlace(const Feature& drawing) {
  return drawing.Is(FrameDrawingType) ? !drawing.Get(TextAboveFrame).IsEmpty() : NumberTypedInto(drawing) > 0;
}

}  // namespace

int OwnNumberOf(const Feature& drawing) {
  const int number = SaysNumber(drawing) ? drawing.Get(EqualFeatures) : 0;
  return number > 1 && !HasTextInItsPlace(drawing) && NumberToldByMaster(drawing) != number ? number : 0;
}

int NumberTypedInto(const Feature& drawing) {
  if (drawing.Is(FrameDrawingType)) return NumberBefore(drawing.Get(TextAboveFrame)).number;
  if (!drawing.Is(DimensionDrawingType)) return NumberBefore(TextOfDrawing(drawing)).number;
  return std::max(NumberBefore(drawing.Get(dim::TextBefore)).number, NumberBefore(drawing.Get(dim::TextAbove)).number);
}

TypedNumber NumberBefore(const QORUnicodeString& written, int there) {
  const std::string text = written.Utf8();
  int number = 0;
  const char* end = text.data() + text.size();
  const std::string_view behind{std::from_chars(text.data(), end, number).ptr, end};
  const std::string_view rest = FromFirstLetter(behind);
  for (const std::string_view times : {"x", "X", "×"})
    if (rest.starts_with(times) && !BeginsWord(rest)) {
      const std::string_view after = rest.substr(times.size()), counted = FromFirstLetter(after);
      const bool isWrittenAsNumber = rest == behind && counted != after;
      if (BeginsWithDigit(counted) && !(isWrittenAsNumber && number == there)) return {};
      return {number, std::string(behind), std::string(counted)};
    }
  return {};
}

}  // namespace host
