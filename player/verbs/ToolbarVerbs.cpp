/*
 * Sets the properties toolbar from a scenario and reports what it shows. Each verb checks its
 * argument where a wrong one is possible, then writes one field of the toolbar's choice through
 * Choose, leaving the other fields alone. The last verb drops the choices of the editor, and a
 * session describer reads the toolbar back.
 */
#include <charconv>

#include "command/Editor.h"
#include "command/Headers.h"
#include "component/Refusal.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/Subjects.h"
#include "services/Toolbar.h"

namespace player {
namespace {

using namespace host;

// T is deduced from the field alone, so the value may be a braced pair or anything else that
// converts to the field's type.
template <class T>
void Choose(std::optional<T> QORToolbarChoice::*property, std::type_identity_t<T> value) {
  QORZEQPropTBToolbox::Choose(Editor(), [&](QORToolbarChoice& choice) { choice.*property = value; });
}

void ChooseSize(const Act& act) {
  if (act.Number("SIZE") <= 0) throw Refusal("the size of a text is above 0");
  Choose(&QORToolbarChoice::size, act.Number("SIZE"));
}

void ChooseTolerance(const Act& act) {
  // Called only for its refusal, so that a missing part is reported before the state of the field
  // is looked at.
  Editor();
  if (!QORCommandHeader::GetHeaderFromList("DrwTolerance")->IsAvailable())
    throw Refusal("the field is greyed out, since the open dialog sets the limits");
  const double upper = act.Number("UPPER"), lower = act.Number("LOWER");
  // Equal deviations pass; "0.1 -0.2" is taken and "-0.2 0.1" refused.
  if (upper < lower) throw Refusal("the upper deviation comes first");
  Choose(&QORToolbarChoice::tolerance, {upper, lower});
}

void ChooseColor(const Act& act) {
  const std::string digits = act.Text("RRGGBB");
  const char* end = digits.data() + digits.size();
  unsigned color = 0;
  // Both tests are needed: the length refuses "FF00", and the end of the parse refuses "0xFF00",
  // where reading stops at the x. "FF0000" gives 16711680.
  if (digits.size() != 6 || std::from_chars(digits.data(), end, color, 16).ptr != end)
    throw Refusal(Quoted(digits) + " is no colour; red is FF0000");
  Choose(&QORToolbarChoice::color, color);
}

const Verbs toolbarVerbs{
    "The properties toolbar, for the dimension that is selected or edited; else for the one being placed and what is "
    "created from then on",
    {
        {"toolbar size is #SIZE", "The height of characters.", ChooseSize},
        {"toolbar font is FONT", "The font.",
         [](const Act& act) { Choose(&QORToolbarChoice::font, act.Text("FONT")); }},
        {"toolbar frame is #CODE", "The frame round a text: 0 none, 7 a flag, 27 a box.",
         [](const Act& act) { Choose(&QORToolbarChoice::frameType, act.Integer("CODE")); }},
        {"toolbar color is RRGGBB", "The colour.", ChooseColor},
        {"toolbar prefix is TEXT", "What stands before the value of a dimension.",
         [](const Act& act) { Choose(&QORToolbarChoice::prefix, act.Text("TEXT")); }},
        {"toolbar tolerance is #UPPER #LOWER", "The deviations of a dimension, in the unit that it shows.",
         ChooseTolerance},
        {"toolbar follows the style", "Forgets these choices.",
         [](const Act&) { QORZEQPropTBToolbox::ForgetChoices(Editor()); }},
    }};

// Passes on the current editor even when it is null, where Editor() would throw a refusal.
const SessionDescriber toolbarFacts{[](Facts& facts) {
  const QORListValQORUnicodeString kinds = QORZEQPropTBToolbox::GetKindsShown(QORFrmEditor::GetCurrentEditor());
  facts.Add("toolbar", std::vector(kinds.begin(), kinds.end()));
  facts.Add("toolbar object", QORZEQPropTBToolbox::GetObjectShown(QORFrmEditor::GetCurrentEditor()));
}};

}  // namespace
}  // namespace player
