/*
 * Checks what a scenario expects against what is there and refuses when they differ. The handlers
 * in the verb table work out which facts are meant, those of the session or those of a named
 * object, and hand them to Expect, which does the comparing and can be called with facts from
 * other verbs too. An expectation that is met returns silently; one that fails ends in a refusal
 * that tells what was found. The `show` verbs print the same facts, so what they print can be
 * expected.
 */
#include "player/verbs/Expectations.h"

#include <algorithm>

#include "component/Log.h"
#include "component/Refusal.h"
#include "model/Feature.h"
#include "player/core/Report.h"

namespace player {
namespace {

using namespace host;

// An absolute difference, not a relative one: 10 matches 10.0005 but not 10.002.
constexpr double Tolerance = 0.001;

// Two words that both read as numbers are compared as numbers, so 10 matches 10.0. A quoted word
// that was found is text, and then the spelling has to be the same.
bool AreAlike(const Word& found, const Word& wanted) {
  const std::optional<double> a = ParseNumber(found.text), b = ParseNumber(wanted.text);
  return a && b && !found.quoted ? std::abs(*a - *b) <= Tolerance : found.text == wanted.text;
}

// A run of words, or a part of a quoted text.
bool Contains(const Words& found, const Words& wanted) {
  // Reads wanted[0], so it may run only after the test for exactly one wanted word below.
  const auto holdsPart = [&](const Word& word) {
    return word.quoted && word.text.find(wanted[0].text) != word.text.npos;
  };
  // For an empty `wanted`, search returns an empty range and the size test fails, so nothing
  // counts as contained.
  return !std::ranges::search(found, wanted, AreAlike).empty() ||
         (wanted.size() == 1 && std::ranges::any_of(found, holdsPart));
}

Facts FactsOfNamed(const std::string& name) {
  Feature* feature = Feature::Of(Find(name)->GetLeaf());
  if (!feature) throw Refusal("nothing is known of " + name);
  return FactsOf(*feature);
}

// The whole text is tried as a session fact first, because such names may have several words.
// Otherwise the first word is the object and the rest is the fact: in `Text.1 position` the fact
// starts at index 7. A single word stays with the session even when unknown there, which also
// keeps substr from starting beyond the end.
void ExpectFact(const Act& act) {
  const Facts session = SessionFacts();
  const Words& what = act.All("WHAT");
  if (what.size() == 1 || session.Find(act.Text("WHAT"))) return Expect(act, "", session, act.Text("WHAT"));
  Expect(act, AsWord(what[0].text) + " ", FactsOfNamed(what[0].text), act.Text("WHAT").substr(what[0].text.size() + 1));
}

void ExpectAbsent(const Act& act) {
  if (TryFind(act.Text("NAME"))) throw Refusal(Concat("expected no ", act.Text("NAME"), ", but it is there"));
}

void ExpectLog(const Act& act) {
  if (Log::Expect(act.Text("TEXT"))) return;
  std::vector<std::string> lines;
  // Offers the lines that could still have been meant: those already expected and mere traces are
  // left out.
  for (const Log::Line& line : Log::Lines())
    if (!line.expected && line.level != Log::Level::Trace) lines.push_back(line.text);
  RefuseUnknown("new line in the log with", act.Text("TEXT"), lines);
}

const Verbs looking{
    "Looking",
    {
        {"expect WHAT... is|are|contains|lacks VALUE...",
         "A fact of an object (`expect Text.1 position is 10 20`) or of the session (`expect command is Select`).",
         ExpectFact},
        {"expect no NAME", "No object has that name.", ExpectAbsent},
        {"expect log TEXT",
         "A new line of the log holds the text. A logged fault that isn't expected fails the scenario.", ExpectLog},
        {"show", "Prints the model.", [](const Act&) { TheReport().ShowModel(); }},
        {"show NAME", "Prints all facts of an object.",
         [](const Act& act) { TheReport().Show(act.Text("NAME"), FactsOfNamed(act.Text("NAME"))); }},
        {"show session", "Prints the facts that belong to no object.",
         [](const Act&) { TheReport().Show("session", SessionFacts()); }},
    }};

}  // namespace

void Expect(const Act& act, const std::string& subject, const Facts& facts, const std::string& factName) {
  const Facts::Fact* fact = facts.Find(factName);
  if (!fact) {
    // The names are gathered only for the refusal. RefuseUnknown doesn't return, so `fact` isn't
    // null below. A subject brings its own trailing space, hence no space before "called".
    std::vector<std::string> names;
    for (const Facts::Fact& each : facts.All()) names.push_back(each.name);
    RefuseUnknown(subject.empty() ? "fact" : "fact of " + subject + "called", factName, names);
  }
  const Words found = SplitWords(fact->value);
  const Words& wanted = act.All("VALUE");
  const bool isExact = act.Has("is") || act.Has("are");
  // Several words may be written as one text.
  const bool isSame = std::ranges::equal(found, wanted, AreAlike) || fact->value == act.Text("VALUE");
  // For `lacks`, Has("contains") is false, so the act passes when the words are not contained; one
  // comparison serves both.
  if (isExact ? isSame : Contains(found, wanted) == act.Has("contains")) return;
  throw Refusal(Concat("expected ", subject, factName,
                       isExact               ? " to be "
                       : act.Has("contains") ? " to contain "
                                             : " to lack ",
                       Spelt(wanted), ", but it is ", fact->value));
}

}  // namespace player
