/*
 * Tests the lines of a typed frame and names the rules they break. ObjectionsToTypedFrame reads
 * the lines once and puts the same four questions to them in a fixed order, which is the order of
 * the answer. One line that fails is enough to name a rule, and more of them don't name it again.
 */
#include "knowledge/TypedFrame.h"

#include <algorithm>

#include "annotation/Standards.h"
#include "component/Text.h"
#include "drafting/FrameStore.h"
#include "parameters/Units.h"

namespace host {
namespace {

bool IsIncomplete(const FrameLine& line) { return line.symbol == QORSymbolNone; }

// Only a material condition lets a zone grow from nothing.
bool HasNoZone(const FrameLine& line) {
  const ValueCell cell = ReadValue(line.value);
  if (cell.values.empty()) return true;
  return NumberTyped(cell.values.front()) == 0.0 && !std::ranges::count(cell.modifiers, QORModifierMaximumMaterial) &&
         !std::ranges::count(cell.modifiers, QORModifierLeastMaterial);
}

// A form has no datum, and a direction, a centre or a run-out can't do without one. A position or a profile may.
bool HasWrongDatums(const FrameLine& line) {
  const auto isBlank = [](const QORUnicodeString& box) { return Trimmed(box.Utf8()).empty(); };
  // Left to the rule on contents, as the datums can't be judged without a symbol.
  if (IsIncomplete(line)) return false;
  // Relies on the forms standing first among the symbols, up to cylindricity. Blank boxes do no
  // harm here.
  if (line.symbol <= QORSymbolCylindricity) return !std::ranges::all_of(line.boxes, isBlank);
  const bool mayFloat =
      line.symbol == QORSymbolLineProfile || line.symbol == QORSymbolSurfaceProfile || line.symbol == QORSymbolPosition;
  // A position may have no boxes at all, but once it has some, a blank one among them is wrong.
  return line.boxes.empty() ? !mayFloat : std::ranges::any_of(line.boxes, isBlank);
}

bool HasForeignSign(const FrameLine& line, const Feature& annotation) {
  const bool isAsme = zeq::FollowsAsme(annotation);
  const auto isForeign = [&](const QORUnicodeString& cell) {
    const ValueCell read = ReadValue(cell);
    const auto has = [&](int modifier) { return std::ranges::count(read.modifiers, modifier) > 0; };
    const auto isOffset = [](const std::string& word) { return word.starts_with("UZ"); };
    return (has(QORModifierNoActualSize) && !zeq::WritesNoActualSize(annotation)) ||
           (isAsme ? std::ranges::any_of(read.qualifiers, isOffset) : has(QORModifierUnequal));
  };
  const auto holdsForeign = [&](const QORUnicodeString& box) {
    // Datums joined in one box are read one by one: "A-B" as "A" and "B", each with its own signs.
    return std::ranges::any_of(Split(box.Utf8(), "-"), isForeign);
  };
  return isForeign(line.value) || std::ranges::any_of(line.boxes, holdsForeign);
}

}  // namespace

std::vector<const char*> ObjectionsToTypedFrame(const Feature& annotation) {
  const Feature* drawing = Feature::Of(annotation.Get(zeq::Drawing), FrameDrawingType);
  if (!drawing) return {};
  const FrameLines lines = LinesOfFrame(*drawing);
  // Needed because any_of finds nothing in an empty list, so a frame without lines would pass
  // every test.
  if (lines.empty()) return {"ZEQRuleFrameContents"};
  std::vector<const char*> rules;
  if (std::ranges::any_of(lines, IsIncomplete)) rules.push_back("ZEQRuleFrameContents");
  if (std::ranges::any_of(lines, HasNoZone)) rules.push_back("ZEQRuleEmptyZone");
  if (std::ranges::any_of(lines, HasWrongDatums)) rules.push_back("ZEQRuleFrameDatums");
  if (std::ranges::any_of(lines, [&](const FrameLine& line) { return HasForeignSign(line, annotation); }))
    rules.push_back("ZEQRuleFrameSigns");
  return rules;
}

}  // namespace host
