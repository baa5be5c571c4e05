#include "services/TypedNumber.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <utility>
#include <vector>

#include "annotation/AnnotationStore.h"
#include "annotation/ToleranceStore.h"
#include "constructed/OneFeature.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/Masters.h"
#include "drafting/TextStore.h"
#include "services/Propagation.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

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

struct TypedNumber {
  int number = 0;
  std::string behind;   // "x Ø6" of "4x Ø6"
  std::string counted;  // "Ø6"
};

bool BeginsWithDigit(std::string_view text) {
  return !text.empty() && std::isdigit(static_cast<unsigned char>(text.front()));
}

// 0 when the text doesn't begin with one. "4x 9 deep" counts the features only where there are four; "2 x 45°" is a
// size anywhere.
TypedNumber NumberBefore(const QORUnicodeString& written, int there = 0) {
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

// The texts of the drawing that can begin with a number; none for one that is a text itself.
std::vector<const Attribute<QORUnicodeString>*> TextsBeside(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return {&dim::TextBefore, &dim::TextAbove};
  if (drawing.Is(FrameDrawingType)) return {&TextAboveFrame};
  return {};
}

int NumberWrittenBy(const Feature& drawing) {
  if (!drawing.Is(DimensionDrawingType)) return NumberBefore(TextOfDrawing(drawing)).number;
  return std::max(NumberBefore(drawing.Get(dim::TextBefore)).number, NumberBefore(drawing.Get(dim::TextAbove)).number);
}

// By the drawing, or else by what that hangs on.
int NumberToldBy(const Feature* drawing) {
  const int own = drawing ? NumberWrittenBy(*drawing) : 0;
  const Feature* link = drawing && own == 0 ? LinkToMaster(*drawing) : nullptr;
  return link ? NumberToldBy(MasterBehind(*link)) : own;
}

QORUnicodeString Restated(const QORUnicodeString& written, int former, int present) {
  const TypedNumber typed = NumberBefore(written, former);
  if (typed.number != former) return written;
  return present > 0 ? std::to_string(present) + typed.behind : typed.counted;
}

// A distance lies between two features.
bool MeasuresBetween(const Feature& drawing, const Feature& support) {
  return drawing.Is(DimensionDrawingType) && CountSurfacesOf(support) <= EndsOf(drawing).size();
}

// Whether the size of a single hole or pin is said of more than its part has. In a product, other parts may have it
// too.
bool LacksOthersAsLarge(const Feature& drawing, Feature& support, int written) {
  const Features rges = RGEsOf(support);
  if (!drawing.Is(DimensionDrawingType) || rges.size() != 1) return false;
  const Measure measure = MeasureOf(drawing);
  const Referent referent = Referent::Of(*rges.front());
  return (measure == Measure::Diameter || measure == Measure::Radius) && !referent.instance &&
         referent.Shapes().front().Is(Shape::Kind::Cylinder) &&
         std::cmp_less(CountAlike(*referent.elements.front()), written);
}

// How many equal features a frame stands on that has no text above it.
int NumberLeftOut(const Feature& annotation) {
  const Feature* frame = Feature::Of(annotation.Get(zeq::Drawing), FrameDrawingType);
  Feature* support = frame && frame->Get(TextAboveFrame).IsEmpty() ? zeq::MainSupportOf(annotation) : nullptr;
  return support ? CountFeaturesUnder(annotation, *support) : 0;
}

void SayAboveFrame(const Feature& annotation, int number) {
  annotation.Get(zeq::Drawing)->Set(TextAboveFrame, Concat(number, "x"));
}

}  // namespace

std::optional<Miscount> MiscountOf(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  const int written = drawing ? NumberWrittenBy(*drawing) : 0;
  Feature* support = written > 0 ? IntactTTRS(zeq::MainSupportOf(annotation)) : nullptr;
  if (!support) return std::nullopt;
  if (LacksOthersAsLarge(*drawing, *support, written)) return Miscount{written, 1};
  const int there = CountFeaturesUnder(annotation, *support);
  return there > 0 && there != written ? std::optional(Miscount{written, there}) : std::nullopt;
}

int CountFeaturesUnder(const Feature& annotation, Feature& support) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  if (!drawing || MeasuresBetween(*drawing, support)) return 0;
  const MembersOfPattern members = CountMembersOfPattern(support);
  return members.left + members.lost;
}

void RestateNumber(const Feature& annotation, int former) {
  if (former == 0) return TellNumber(annotation);
  Feature *drawing = annotation.Get(zeq::Drawing), *support = zeq::MainSupportOf(annotation);
  if (!drawing || !support) return;
  const int present = CountFeaturesUnder(annotation, *support);
  for (const auto* text : TextsBeside(*drawing)) drawing->Set(*text, Restated(drawing->Get(*text), former, present));
  if (!drawing->Is(TextDrawingType)) return;
  const QORUnicodeString written = TextOfDrawing(*drawing), text = Restated(written, former, present);
  // One that says nothing but the number would be gone without it.
  SetTextOfDrawing(*drawing, text.IsEmpty() ? Restated(written, former, 1) : text);
}

void TakeNumberOf(const Feature& size, const Feature& annotation) {
  const int number = NumberToldBy(size.Get(zeq::Drawing));
  if (number > 0 && number == NumberLeftOut(annotation)) SayAboveFrame(annotation, number);
}

bool IsToldNumber(const Feature& annotation) { return NumberToldBy(annotation.Get(zeq::Drawing)) > 0; }

void TellNumber(const Feature& tolerance) {
  const int number = tolerance.Is(zeq::ToleranceType) ? NumberLeftOut(tolerance) : 0;
  if (number > 0 && !IsToldNumber(tolerance)) SayAboveFrame(tolerance, number);
}

void LeaveNumberTo(const Feature& size, const Feature& annotation) {
  Feature* drawing = annotation.Get(zeq::Drawing);
  const int number = NumberWrittenBy(*size.Get(zeq::Drawing));
  if (number > 0 && drawing->Is(FrameDrawingType) && drawing->Get(TextAboveFrame) == Concat(number, "x"))
    drawing->Set(TextAboveFrame, {});
}

QORUnicodeString WithNumberOf(const QORUnicodeString& own, const QORUnicodeString& other) {
  const TypedNumber kept = NumberBefore(own), left = NumberBefore(other);
  const std::string number = kept.number ? std::to_string(kept.number) + kept.behind : "";
  return number.substr(0, number.size() - kept.counted.size()) + (left.number ? left.counted : other.Utf8());
}

}  // namespace host
