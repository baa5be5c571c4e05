/*
 * Keeps a text as a row of characters, in which one mark stands for each link to a parameter,
 * beside the links themselves in the same order. PlacesOf takes the two apart into places and
 * Store puts them together again, so an edit changes the places and writes both at once. A link
 * holds the value it showed last, which its update renews and which outlives the parameter.
 * Symbols have no links: they keep a numbered list of texts. TextKinds names, for each type of
 * drawing, the function that makes its visible text from all this.
 */
#include "drafting/TextStore.h"

#include <algorithm>

#include "drafting/DittoStore.h"
#include "drafting/NumberFormat.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

// Stands in the stored characters for each of the text's links, in their order.
constexpr wchar_t LinkMark = L'\uFFFC';
// Store writes this for a typed character that equals LinkMark, which would otherwise take the
// place of a link and shift all that follow.
constexpr wchar_t ReplacementCharacter = L'\uFFFD';

constexpr Attribute<QORUnicodeString> Characters{"Characters"};
constexpr ChildrenKey TextLinks{"TextLinks"};
constexpr LinkKey ShownParameter{"Parameter"};  // or a connector, for the parameter of a part in an instance
constexpr Attribute<QORUnicodeString> LastShownValue{"Shown"};
constexpr Attribute<bool> Isolated{"Isolated"};  // the user wants the value to stay
constexpr Attribute<Texts> SymbolTexts{"Texts"};

// In the unit of all that is drawn, whichever the user types in.
QORUnicodeString DrawnValueOf(const Feature& parameter) {
  return QuantityOf(parameter) == Quantity::Length ? ShownLength(RealOf(&parameter), DrawnLengthUnit())
                                                   : ShownValueOf(parameter);
}

// Whether the feature changes nothing: such as a hole that lies beside the part now, or within a larger one.
bool MakesNothing(const Feature* maker) {
  // A feature without any elements doesn't count as making nothing: all_of would answer true for
  // an empty list, so that is asked first.
  const auto isGone = [](Feature* element) { return AsItIsNow(element).empty(); };
  return maker && !maker->Items(maker::Elements).empty() && std::ranges::all_of(maker->Items(maker::Elements), isGone);
}

// Without its parameter a link goes on showing the last value.
void ShowParameter(Feature& link) {
  const Feature* parameter = ParameterOf(link);
  // An unchanged value ends here, so the text isn't marked for update and nobody is told of a
  // change that isn't one.
  if (!parameter || DrawnValueOf(*parameter) == link.Get(LastShownValue)) return;
  link.Set(LastShownValue, DrawnValueOf(*parameter));
  // A link that isn't in a text yet, as when LinkTextTo fills in its first value, has no father to
  // mark.
  if (!link.Father()) return;
  link.Father()->SetUpToDate(false);
  link.Father()->Announce(Change::Modified);
}

}  // namespace

const LateType TextLinkType{
    {.name = "QORTextLink", .keys = {&ShownParameter, &LastShownValue, &Isolated}, .update = &ShowParameter}};

namespace {

// One place of a text: a character or a link.
struct Place {
  std::wstring shown;
  Feature* link = nullptr;
};
using Places = std::vector<Place>;

// The link stores the value without the number format of the text, which is applied at each
// reading. Without a parameter nothing tells that the value is a number, so it is shown as stored.
QORUnicodeString ValueShownIn(const Feature& text, const Feature& link) {
  const QORUnicodeString value = link.Get(LastShownValue);
  const Feature* parameter = ParameterOf(link);
  const bool isNumber = parameter && QuantityOf(*parameter) != Quantity::Text;
  return isNumber ? NumberFormatOf(text).Applied(value.Utf8()) : value;
}

// Gives a place for each stored character, so the index of a place plus 1 is the number by which
// callers count. A link's place holds its whole value: "L=", a link showing 25 and "mm" are five
// places.
Places PlacesOf(const Feature& text) {
  Places places;
  auto link = text.Items(TextLinks).begin();
  const QORUnicodeString characters = text.Get(Characters);
  for (const wchar_t character : characters.Wide()) {
    // A mark for which no link is left stays as a plain character; the end must be ruled out
    // before the link is read.
    if (character == LinkMark && link != text.Items(TextLinks).end()) {
      places.push_back({ValueShownIn(text, **link).Wide(), *link});
      ++link;
    } else {
      places.push_back({{character}});
    }
  }
  return places;
}

// Expects one character in each place without a link, as PlacesOf and SetTextOfDrawing make them.
// Of a link's place just the link is used, so its shown value may be empty.
void Store(Feature& text, const Places& places) {
  std::wstring characters;
  Features links;
  for (const Place& place : places) {
    characters += place.link ? LinkMark : place.shown[0] == LinkMark ? ReplacementCharacter : place.shown[0];
    if (place.link) links.push_back(place.link);
  }
  // Links that are no longer in any place are removed as features; those that stay keep their
  // parameter and last value.
  for (Feature* former : text.Get(TextLinks))
    if (!std::ranges::count(links, former)) former->Remove();
  text.Set(TextLinks, links);
  text.Set(Characters, characters);
}

// A ditto comes before the text's own characters. Without links the characters are already what is
// shown, and needn't be taken apart.
QORUnicodeString ShownText(const Feature& text) {
  if (const Feature* ditto = text.Get(ShownDitto)) return FigureOfDetail(*ditto);
  if (text.Items(TextLinks).empty()) return text.Get(Characters);
  std::wstring shown;
  for (const Place& place : PlacesOf(text)) shown += place.shown;
  return shown;
}

// Texts that are empty or hold just spaces leave no blank line: "A", " " and "B" become two lines.
QORUnicodeString AsLines(const Texts& texts) {
  QORUnicodeString lines;
  for (const QORUnicodeString& text : texts)
    if (text.Wide().find_first_not_of(L' ') != std::wstring::npos) lines += lines.IsEmpty() ? text : "\n" + text;
  return lines;
}

QORUnicodeString TextsAsLines(const Feature& symbol) { return AsLines(symbol.Get(SymbolTexts)); }

// The size of the area stands above the label.
QORUnicodeString TextOfTarget(const Feature& symbol) {
  // Just the first text, the size, goes through the number format; a label such as "A1" must stay
  // as it was written.
  Texts texts = symbol.Get(SymbolTexts);
  if (!texts.empty()) texts.front() = NumberFormatOf(symbol).Applied(texts.front().Utf8());
  return AsLines(texts);
}

}  // namespace

const LateType TextDrawingType{{.name = "QORTextDrawing",
                                .base = &DrawingWithLeadersType,
                                .keys = {&Characters, &TextLinks, &SelectedFrom, &SelectedTo, &ShownDitto}}};
const LateType SymbolDrawingType{{.name = "QORSymbolDrawing", .base = &DrawingWithLeadersType, .keys = {&SymbolTexts}}};
const LateType DatumFeatureDrawingType{{.name = "QORDatumFeatureDrawing", .base = &SymbolDrawingType}};
const LateType DatumTargetDrawingType{{.name = "QORDatumTargetDrawing", .base = &SymbolDrawingType}};
const LateType RoughnessDrawingType{{.name = "QORRoughnessDrawing", .base = &SymbolDrawingType}};
const LateType EarlierRoughnessDrawingType{{.name = "QOREarlierRoughnessDrawing", .base = &SymbolDrawingType}};
const LateType WeldDrawingType{{.name = "QORWeldDrawing", .base = &SymbolDrawingType}};

const DrawingKind TextKinds[] = {
    DrawingKind({.type = &TextDrawingType, .style = "Text", .text = &ShownText}),
    DrawingKind({.type = &DatumFeatureDrawingType,
                 .style = "DatumFeature",
                 .text = &TextsAsLines,
                 .centred = true,
                 .pointsSquare = true}),
    DrawingKind({.type = &DatumTargetDrawingType,
                 .style = "DatumTarget",
                 .text = &TextOfTarget,
                 .centred = true,
                 .marksPlace = true}),
    DrawingKind({.type = &RoughnessDrawingType, .style = "RoughnessSymbol", .text = &TextsAsLines, .centred = true}),
    DrawingKind(
        {.type = &EarlierRoughnessDrawingType, .style = "RoughnessSymbol", .text = &TextsAsLines, .centred = true}),
    DrawingKind({.type = &WeldDrawingType, .style = "WeldingSymbol", .text = &TextsAsLines}),
};

// Keeps the places that agree with the new text from the front, then from the back, and replaces
// those between. With "L=", a link showing 25 and " mm", the new text "L=25 cm" exchanges one "m"
// for "c" and leaves the link. A link stays whole or is replaced by typed characters.
void SetTextOfDrawing(Feature& text, const QORUnicodeString& shown) {
  Places places = PlacesOf(text);
  std::wstring_view changed = shown.Wide();
  auto first = places.begin(), last = places.end();
  for (; first != last && changed.starts_with(first->shown); ++first) changed.remove_prefix(first->shown.size());
  // Compares just with what the front has left over, so no character is matched twice: from "aa"
  // to "aaa" the front takes both places and one "a" is inserted behind them.
  for (; first != last && changed.ends_with(last[-1].shown); --last) changed.remove_suffix(last[-1].shown.size());

  Places typed;
  for (const wchar_t character : changed) typed.push_back({{character}});
  places.insert(places.erase(first, last), typed.begin(), typed.end());
  Store(text, places);
}

bool LinkTextTo(Feature& text, Feature& shown, int from, int to) {
  // Makes any `to` below `from` an empty range: from 4 and to 0 becomes 4 and 3, which erases
  // nothing and inserts before the fourth place.
  to = std::max(to, from - 1);
  const Feature* parameter = shown.Is(ConnectorType) ? shown.Get(connector::Element) : &shown;
  // As `to` is at least `from` - 1 here, `from` can be at most one past the length, which appends.
  // All is checked before the link is created, so a refused call leaves none behind.
  if (!parameter || !parameter->Is(ParameterType) || from < 1 || to > LengthOfText(text)) return false;
  Feature& link = Feature::Create(*text.Document(), TextLinkType);
  link.Set(ShownParameter, &shown);
  ShowParameter(link);

  Places places = PlacesOf(text);
  // The range is half open: from 2 and to 3 erases the second and third places and puts the link
  // where the second was.
  places.insert(places.erase(places.begin() + from - 1, places.begin() + to), {{}, &link});
  Store(text, places);
  return true;
}

// Counts the stored characters, so a link is 1 however long its value is.
int LengthOfText(const Feature& text) { return text.Get(Characters).GetLengthInChar(); }

// The parameter that the link shows; also null when the instance has gone that shows the parameter. Without a
// connector, any instance of its part does.
Feature* ParameterOf(const Feature& link) {
  Feature* shown = link.Get(ShownParameter);
  if (!shown) return nullptr;
  // The parameter itself may still be there when the instance is gone, so the connector's instance
  // is asked first.
  if (shown->Is(ConnectorType)) return shown->Get(connector::Instance) ? shown->Get(connector::Element) : nullptr;
  const QORDocument* own = link.Document();
  // Just a product without a part of its own must show the parameter's document; elsewhere the
  // parameter is given as it is.
  const bool isProduct = RootProductOf(own) && !PartOf(own);
  return !isProduct || Shows(*own, shown->Document()) ? shown : nullptr;
}

Features ParametersShownIn(const Feature& text) {
  Features parameters;
  for (const Feature* link : text.Items(TextLinks))
    if (Feature* parameter = ParameterOf(*link); parameter && !std::ranges::count(parameters, parameter))
      parameters.push_back(parameter);
  return parameters;
}

// Compares the parameter behind a connector, not the connector, so what ParametersShownIn gives
// can be passed here and to UnlinkParameter.
std::vector<int> PlacesOfParameter(const Feature& text, const Feature& parameter) {
  std::vector<int> found;
  for (int number = 1; const Place& place : PlacesOf(text)) {
    if (place.link && ParameterOf(*place.link) == &parameter) found.push_back(number);
    ++number;
  }
  return found;
}

void UnlinkParameter(Feature& text, const Feature& parameter) {
  for (Feature* link : text.Items(TextLinks)) {
    if (ParameterOf(*link) != &parameter) continue;
    link->Set(ShownParameter, nullptr);
    // Without this mark ShowsLostParameter would report the link as one whose parameter was lost.
    link->Set(Isolated, true);
  }
}

void IsolateUnlessShown(Feature& link) {
  // Works both ways: a link whose parameter can be seen loses the mark, and is again reported once
  // the parameter goes.
  if (link.Is(TextLinkType)) link.Set(Isolated, !ParameterOf(link));
}

// A link counts as lost in two cases: its parameter is gone and the user didn't isolate it, or the
// parameter is there but the feature that it belongs to makes nothing now.
bool ShowsLostParameter(const Feature& text) {
  return std::ranges::any_of(text.Items(TextLinks), [](const Feature* link) {
    const Feature* parameter = ParameterOf(*link);
    return parameter ? MakesNothing(parameter->Ancestor(MakerType)) : !link->Get(Isolated);
  });
}

QORUnicodeString SymbolText(const Feature& symbol, int number) {
  const Texts texts = symbol.Get(SymbolTexts);
  return number >= 1 && number <= std::ssize(texts) ? texts[number - 1] : QORUnicodeString();
}

void SetSymbolText(Feature& symbol, int number, const QORUnicodeString& text) {
  // An empty text beyond the end equals what SymbolText answers there, so it ends here and doesn't
  // lengthen the list.
  if (number < 1 || text == SymbolText(symbol, number)) return;
  Texts texts = symbol.Get(SymbolTexts);
  // Fills the numbers between with empty texts: writing text 4 to a list of one makes 2 and 3
  // empty. Empty texts at the end are dropped again below, so clearing the last of "A", "", "B"
  // leaves just "A".
  texts.resize(std::max<std::size_t>(texts.size(), number));
  texts[number - 1] = text;
  while (!texts.empty() && texts.back().IsEmpty()) texts.pop_back();
  symbol.Set(SymbolTexts, texts);
}

int NumberOfLabel(const Feature& symbol) { return symbol.Is(DatumTargetDrawingType) ? 2 : 1; }

}  // namespace host
