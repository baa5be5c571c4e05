/*
 * Tells in lines of text what an act has changed. Report keeps the last model, session facts,
 * prompt, open dialogs and counts of boxes and log lines; SayWhatHappened compares each with the
 * present and stores the new state for the next time. Missing catalogue texts are refused before
 * anything is told. ShowModel and Show print a state without comparing it.
 */
#include "player/core/Report.h"

#include <algorithm>

#include "command/Engine.h"
#include "component/Catalogues.h"
#include "component/Log.h"
#include "component/Refusal.h"
#include "component/Session.h"
#include "dialog/Controls.h"
#include "dialog/Windows.h"
#include "geometry/ElementStore.h"
#include "model/Document.h"
#include "model/Feature.h"
#include "player/core/Words.h"

namespace player {
namespace {

using namespace host;

// Of `now`, what isn't in `before` as it is; and the names that are gone.
std::string Differences(const Facts& before, const Facts& now) {
  // Facts are compared whole. If the size goes from 5 to 6, only "size 6" is told; against empty
  // facts, everything but the details is. A fact that has become a detail counts as gone, and one
  // that ceases to be a detail as new.
  std::vector<std::string> changes;
  for (const Facts::Fact& fact : now.All())
    if (!fact.isDetail && std::ranges::count(before.All(), fact) == 0) changes.push_back(fact.name + " " + fact.value);
  for (const Facts::Fact& fact : before.All())
    if (!fact.isDetail && (!now.Find(fact.name) || now.Find(fact.name)->isDetail)) changes.push_back("no " + fact.name);
  return Join(changes, ", ");
}

// Faces and edges are most of a document, and are never listed.
bool MayBeListed(Feature& feature) { return !feature.IsNull() && !feature.Is(ElementType); }

[[noreturn]] void RefuseUntitled(QORCommand& commandOrDialog, const std::string& key = "Title") {
  throw Refusal(Concat("there is no text ", Quoted(key), " in ", ResourceFolder(), "/",
                       commandOrDialog.GetResourceFilename(0),
                       ".txt; add it, or name the folder of catalogues with --resources"));
}

// Pictures have no text, and fields show what they hold.
bool ShowsItsTitle(QORDialog& control) {
  if (dynamic_cast<QORDlgLabel*>(&control)) return control.GetIconName().IsEmpty();
  return dynamic_cast<QORDlgPushButton*>(&control) || dynamic_cast<QORDlgToggle*>(&control);
}

void RequireTitlesIn(QORDialog& frame, QORDlgWindow& window) {
  for (QORDialog* child : frame.GetChildren()) {
    // Hidden controls are passed over with all that they contain. Windows are too, since
    // RequireTitles goes through the shown ones itself.
    if (child->IsWindow() || child->GetVisibility() != QORDlgShow) continue;
    // A title equal to the control's name is taken as the sign that no text was found.
    if (ShowsItsTitle(*child) && child->GetTitle() == child->GetName())
      RefuseUntitled(window, Concat(child->GetName(), ".Title"));
    RequireTitlesIn(*child, window);
  }
}

// Without their catalogues the user would read the names of classes and controls, and no prompt.
void RequireTitles() {
  QORCommand& command = TheEngine().Activated();
  // While the engine is only selecting, no command is at work whose title would matter.
  if (!TheEngine().IsSelecting() && !command.FindResource("Title")) RefuseUntitled(command);
  for (QORDlgWindow* window : QORDlgWindow::Shown()) {
    const QORUnicodeString title = window->GetTitle();
    // A title may equal the window's name if the catalogue really says so, hence the second look.
    if (title.IsEmpty() || (title == window->GetName() && !window->FindResource("Title"))) RefuseUntitled(*window);
    RequireTitlesIn(*window, *window);
  }
}

}  // namespace

Report& TheReport() { return InSession<Report>(); }

void Report::Heading(const std::string& text) const {
  // Flushed line by line, so what was told is there even if the next act ends the program.
  if (out_) *out_ << text << std::endl;
}

void Report::Say(const std::string& text) {
  // Counts calls, not lines of text, and does so even without an output. SayWhatHappened needs
  // only to know whether it is zero.
  ++linesSaid_;
  for (const std::string& line : Split(text, "\n")) Heading("    " + line);
}

void Report::SayWhatHappened(bool wasAct) {
  if (!out_) return;
  // From here `clock` is the time of the last report and clock_ the present one; if they differ,
  // something was written in between.
  const std::uint64_t clock = std::exchange(clock_, Feature::Clock());
  RequireTitles();
  SayMessages();
  if (wasAct || clock != clock_) SayModelChanges();  // a look that writes nothing leaves the model as it was
  SayDialogs();
  const std::string prompt = TheEngine().Prompt().Utf8();
  // An empty prompt is remembered but not told. "Select", then nothing, then "Select" again is
  // therefore told twice.
  if (std::exchange(prompt_, prompt) != prompt && !prompt.empty()) Say("prompt: " + prompt);
  const Facts session = std::exchange(session_, SessionFacts());
  // Said only if the act left no trace at all: nothing told since the last report, nothing
  // written, the same session facts and no dialog on show.
  if (wasAct && linesSaid_ == 0 && clock == clock_ && session.All() == session_.All() && QORDlgWindow::Shown().empty())
    Say("all looks as before");
  linesSaid_ = 0;
}

void Report::SayMessages() {
  // The index lives on between reports, so each box is told once. The log below works alike, and
  // trace lines are passed over but still counted.
  for (const auto& boxes = TheBoxes().shown; boxesSaid_ < boxes.size(); ++boxesSaid_)
    Say(Concat("box ", boxes[boxesSaid_].name, ", ", Quoted(boxes[boxesSaid_].title.Utf8()), ": ",
               boxes[boxesSaid_].message));
  for (const auto& lines = Log::Lines(); logLinesSaid_ < lines.size(); ++logLinesSaid_)
    if (lines[logLinesSaid_].level != Log::Level::Trace) Say("log: " + lines[logLinesSaid_].text);
}

void Report::SayDialogs() {
  std::vector<std::string> open;
  for (QORDlgWindow* window : QORDlgWindow::Shown()) open.push_back(Quoted(window->GetTitle().Utf8()));
  // Dialogs are told apart by title alone: a changed title reads as one closing and another
  // opening, and closing one of two with the same title goes untold.
  for (const std::string& title : dialogs_)
    if (!std::ranges::count(open, title)) Say("dialog " + title + " closes");
  for (const std::string& title : open)
    if (!std::ranges::count(dialogs_, title)) Say("dialog " + title + " opens");
  dialogs_ = open;
}

Report::Model Report::ReadModel() {
  // Keyed by the feature's number, so a renamed feature is still recognised. Details are left out
  // to keep this cheap, and the describers decide through isListed what gets in.
  Model model;
  for (QORDocument* document : QORDocument::AllJournaled())
    for (Feature* feature : document->AllFeatures())
      if (Facts facts = MayBeListed(*feature) ? FactsOf(*feature, false) : Facts(); facts.isListed)
        model[feature->Number()] = {AsWord(NameOf(feature)), std::move(facts)};
  return model;
}

void Report::SayModelChanges() {
  // The new state is stored before the comparison. Features that are gone come first, then those
  // that are new or changed.
  const Model before = std::exchange(model_, ReadModel());
  for (const auto& [number, gone] : before)
    if (!model_.contains(number)) Say("- " + gone.name);
  for (const auto& [number, now] : model_) {
    const auto former = before.find(number);
    if (former == before.end()) {
      Say("+ " + now.name + ": " + Differences({}, now.facts));
      continue;
    }
    // The renaming comes before the changes, which already use the new name.
    if (former->second.name != now.name) Say("~ " + former->second.name + " is now called " + now.name);
    if (const std::string changes = Differences(former->second.facts, now.facts); !changes.empty())
      Say("~ " + now.name + ": " + changes);
  }
}

void Report::ShowModel() {
  if (!out_) return;
  // Read afresh and not stored in model_, so the next report still tells what has changed since
  // the last one.
  const Model model = ReadModel();
  if (model.empty()) Say("no annotations");
  for (const auto& [number, listed] : model) {
    Say(listed.name);
    for (const Facts::Fact& fact : listed.facts.All())
      if (!fact.isDetail) Say("    " + fact.name + ": " + fact.value);
  }
}

void Report::Show(const std::string& name, const Facts& facts) {
  Say(name);
  // Prints the details too, unlike ShowModel.
  for (const Facts::Fact& fact : facts.All()) Say("    " + fact.name + ": " + fact.value);
}

}  // namespace player
