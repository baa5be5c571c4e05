/*
 * Lets scripts work dialogs and check what they show. Verbs reach a dialog through Hand, which
 * makes a QORDlgUser for the dialog named in the act, and the clicking, typing and choosing is
 * left to that object. FactsOfControl turns a control into facts, which ExpectControl compares and
 * ShowControls prints. Message boxes take another path: an answer is prepared before the box
 * appears, and the boxes shown are afterwards expected one by one, with a counter kept in the
 * session.
 */
#include <algorithm>

#include "component/Refusal.h"
#include "component/Session.h"
#include "dialog/DialogUser.h"
#include "dialog/ListControls.h"
#include "drafting/DrawingPictures.h"
#include "player/core/Report.h"
#include "player/verbs/Expectations.h"
#include "visual/Navigation3DViewer.h"
#include "visual/PreviewViewer.h"

namespace player {
namespace {

using namespace host;

// Boxes that an `expect box` has accounted for.
struct BoxesSeen {
  // Also the index of the next box to expect, because boxes are accounted for in the order in
  // which they were shown.
  std::size_t count = 0;
};

QORDlgUser Hand(const Act& act) { return QORDlgUser(act.Text("DIALOG")); }

void DescribeRows(QORDlgRows& list, Facts& facts) {
  std::vector<QORUnicodeString> selected, lines;
  for (int row : list.GetSelectedRows()) selected.push_back(list.GetLine(row));
  for (int row = 0; row < list.GetLineCount(); ++row) lines.push_back(list.GetLine(row));
  facts.Add("value", selected);
  facts.Add("lines", lines);
  if (auto* table = dynamic_cast<QORDlgMultiList*>(&list)) facts.AddUnlessEmpty("columns", table->GetColumnTitles());
  facts.AddDetail("count", list.GetLineCount());
  // Scripts count rows from 1, the list from 0: its row 0 becomes the fact "row 1".
  for (int row = 0; row < list.GetLineCount(); ++row) facts.AddDetail(Concat("row ", row + 1), list.GetRow(row));
}

void DescribePreview(QORNavigation2DViewer& preview, Facts& facts) {
  // A preview without a picture gets no value, but its size is described all the same.
  if (const QORDrwCpxText2DBagRep_var picture = preview.GetRep()) facts.Add("value", picture->GetText());
  int x = 0, y = 0, width = 0, height = 0;
  preview.GetRectDimensions(x, y, width, height);
  facts.AddDetail("pixels", std::vector{width, height});
}

// The casts are tried independently of each other, so a control that is of several kinds collects
// the facts of each. Title, state, child controls and icon are added for every control.
Facts FactsOfControl(QORDialog& control) {
  Facts facts;
  if (auto* field = dynamic_cast<QORDlgField*>(&control)) facts.Add("value", field->GetText());
  if (auto* editor = dynamic_cast<QORDlgEditor*>(&control)) {
    const auto [from, to] = editor->GetSelection();
    // The selection is given by its two ends, while the substring wants a length: from 2 to 5
    // yields 3 characters.
    facts.AddDetail("selected", editor->GetText().GetSubString(from, to - from));
  }
  if (auto* spinner = dynamic_cast<QORDlgSpinner*>(&control)) facts.AddDetail("step", spinner->GetStep());
  if (auto* toggle = dynamic_cast<QORDlgToggle*>(&control)) facts.Add("value", toggle->IsChecked() ? "on" : "off");
  if (auto* list = dynamic_cast<QORDlgRows*>(&control)) DescribeRows(*list, facts);
  if (auto* preview = dynamic_cast<QORNavigation2DViewer*>(&control)) DescribePreview(*preview, facts);
  // A title that merely repeats the name is kept as a detail. It can still be expected, but
  // ShowControls, which skips details, doesn't print it.
  if (control.GetTitle() == control.GetName())
    facts.AddDetail("title", control.GetTitle());
  else
    facts.Add("title", control.GetTitle());
  // Hidden is tested first, so a hidden control reads as "hidden" whether or not it is sensitive.
  facts.Add("state", !control.IsShown() ? "hidden" : control.IsSensitive() ? "sensitive" : "insensitive");
  if (auto* viewer = dynamic_cast<QORNavigation3DViewer*>(&control)) facts.Add("value", viewer->GetRoot().GetLeaf());
  std::vector<std::string> controls;
  for (QORDialog* child : control.GetChildren())
    if (child->IsShown()) controls.push_back(AsWord(child->GetName()));
  facts.AddDetail("controls", controls);
  facts.AddDetail("icon", control.GetIconName().Utf8());
  return facts;
}

// The buttons of the front window are tried before the controls. If one has the name, its state is
// the only fact compared and no control is searched for; otherwise the control is looked up and
// described in full. Without a FACT in the act, "value" is compared.
void ExpectControl(const Act& act) {
  const std::string name = act.Text("CONTROL");
  const QORDlgUser hand = Hand(act);
  Facts facts;
  for (const QORDlgWindow::Button& button : hand.Windows().front()->GetButtons())
    if (name == button.name) facts.Add("state", button.sensitivity == QORDlgEnable ? "sensitive" : "insensitive");
  Expect(act, name + " ", facts.All().empty() ? FactsOfControl(hand.Find(name)) : facts,
         act.Has("FACT") ? act.Text("FACT") : "value");
}

void ShowControls(QORDialog& parent, const std::string& indent) {
  for (QORDialog* control : parent.GetChildren()) {
    // Skipping a hidden control skips its children as well. Child windows are left out, since they
    // are dialogs of their own.
    if (control->IsWindow() || !control->IsShown()) continue;
    std::vector<std::string> said;
    const Facts facts = FactsOfControl(*control);
    for (const Facts::Fact& fact : facts.All())
      if (!fact.isDetail && fact.value != "sensitive") said.push_back(fact.name + " " + fact.value);
    TheReport().Say(Concat(indent, AsWord(control->GetName()), said.empty() ? "" : ": ", Join(said, ", ")));
    // Each level is set in by four more spaces, starting from the four that ShowDialog passes.
    ShowControls(*control, indent + "    ");
  }
}

void ShowDialog(const Act& act) {
  QORDlgWindow& window = *Hand(act).Windows().front();
  std::vector<std::string> buttons;
  for (const QORDlgWindow::Button& button : window.GetButtons()) buttons.push_back(button.name);
  TheReport().Say(Concat(window.GetName(), ", ", Quoted(window.GetTitle().Utf8()), ", with ", Join(buttons, ", ")));
  ShowControls(window, "    ");
}

void ChooseRows(const Act& act) {
  std::vector<int> rows;
  // Clamping before the cast keeps huge numbers within the range of int, and the 1 is taken off
  // because the list counts from 0. So 3 becomes 2, 5e9 becomes 999999999, and 0 or less becomes
  // -1.
  for (const Word& row : act.All("ROWS"))
    rows.push_back(static_cast<int>(std::clamp(*ParseNumber(row.text), 0.0, 1e9)) - 1);
  Hand(act).ChooseRows(act.Text("LIST"), rows);
}

// Only adds to the prepared answers, so it has to come before the act that shows the box. The last
// case is what remains when none of the other three words was given.
void PrepareAnswer(const Act& act) {
  using enum QORDlgNotify::Answer;
  TheBoxes().prepared.push_back({act.Text("BOX"), act.Has("ok")       ? OK
                                                  : act.Has("cancel") ? Cancelled
                                                  : act.Has("yes")    ? Yes
                                                                      : No});
}

void ExpectBox(const Act& act) {
  const std::vector<Boxes::Box>& shown = TheBoxes().shown;
  // A reference into the session, so that the count survives from one act to the next.
  std::size_t& seen = InSession<BoxesSeen>().count;
  // Taking a box moves the counter on even if the expectation then fails, so no box is looked at
  // twice. Once all are accounted for, the pointer is null.
  const Boxes::Box* box = seen < shown.size() ? &shown[seen++] : nullptr;
  const std::string said = box ? Concat(box->title, ": ", box->message) : "";
  // `expect no box` passes only when nothing is left. Otherwise the box must have the given name,
  // and the text may stand anywhere in "title: message", so it can match the title as well.
  if (act.Has("no") ? !box : box && box->name == act.Text("BOX") && said.find(act.Text("TEXT")) != said.npos) return;
  throw Refusal(box ? Concat("the box ", box->name, " was shown, saying ", Quoted(said)) : "no further box was shown");
}

const Verbs dialogVerbs{
    "Dialogs",
    {
        {"press BUTTON [in DIALOG]",
         "OK, Cancel, Apply, Close, Preview, Window (the close box), or a push, check or radio button.",
         [](const Act& act) { Hand(act).Click(act.Text("BUTTON")); }},
        {"type TEXT into FIELD [in DIALOG]", "Replaces what the field holds. Frame/Field narrows the search.",
         [](const Act& act) { Hand(act).Type(act.Text("FIELD"), act.Text("TEXT")); }},
        {"type TEXT into row #ROW column #COLUMN of LIST [in DIALOG]", "Rows and columns count from 1.",
         [](const Act& act) {
           // Row 1, column 2 of the script is cell 0, 1 of the control.
           Hand(act).TypeCell(act.Text("LIST"), act.Integer("ROW") - 1, act.Integer("COLUMN") - 1, act.Text("TEXT"));
         }},
        {"leave FIELD [in DIALOG]", "The field loses the focus.",
         [](const Act& act) { Hand(act).Leave(act.Text("FIELD")); }},
        {"choose LINE in LIST [in DIALOG]", "A line of a combo or list, by its text.",
         [](const Act& act) { Hand(act).Choose(act.Text("LIST"), act.Text("LINE")); }},
        {"choose row|rows #ROWS... of LIST [in DIALOG]", "Rows of a list, from 1.", ChooseRows},
        {"choose ENTRY from the menu of control CONTROL [at row #ROW] [in DIALOG]", "Right-clicks a control.",
         [](const Act& act) { Hand(act).ChooseItem(act.Text("CONTROL"), act.Integer("ROW") - 1, act.Text("ENTRY")); }},
        {"choose file PATH", "In the open file box, before OK.",
         [](const Act& act) { Hand(act).ChooseFile(act.Text("PATH")); }},
        {"answer BOX with ok|cancel|yes|no", "Prepares the answer to a box that a later act will show.", PrepareAnswer},
        {"expect box BOX [saying TEXT]", "The next box that was shown and not yet expected.", ExpectBox},
        {"expect no box", "No further box was shown.", ExpectBox},
        {"expect control CONTROL [FACT...] is|are|contains|lacks VALUE...",
         "Its value, or its title, state (sensitive, insensitive, hidden), step, lines, columns, count, row N, icon or "
         "controls.",
         ExpectControl},
        {"show dialog [DIALOG]", "Prints the controls of the dialog opened last.", ShowDialog},
    }};

std::vector<std::string> FiltersOf(const QORDlgFile& box) {
  std::vector<std::string> filters;
  for (const QORString& pattern : box.GetFilterPatterns()) filters.push_back(pattern.Utf8());
  return filters;
}

// The names of all shown windows go into one fact first. The second pass then adds the text of
// message boxes and the filters of file boxes, which exist only while such a window is open.
const SessionDescriber dialogFacts{[](Facts& facts) {
  std::vector<std::string> names;
  for (QORDlgWindow* window : QORDlgWindow::Shown()) names.push_back(AsWord(window->GetName()));
  facts.Add("dialogs", names);
  for (QORDlgWindow* window : QORDlgWindow::Shown()) {
    if (auto* box = dynamic_cast<QORDlgNotify*>(window)) facts.Add("message", box->GetText());
    if (auto* box = dynamic_cast<QORDlgFile*>(window)) facts.Add("file filters", FiltersOf(*box));
  }
}};

}  // namespace
}  // namespace player
