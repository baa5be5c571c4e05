#include "player/core/UndoProof.h"

#include <algorithm>

#include "command/Engine.h"
#include "component/Refusal.h"
#include "component/Text.h"

namespace player {

using namespace host;

namespace {

// Parts and products. A macro keeps the lines that it got from one that has closed.
std::vector<QORDocument*> Proven() {
  std::vector<QORDocument*> documents = QORDocument::AllJournaled();
  std::erase_if(documents, [](const QORDocument* each) { return each->Roots().empty(); });
  return documents;
}

}  // namespace

UndoProof::Dumps UndoProof::DumpAll() {
  Dumps dumps;
  for (QORDocument* document : Proven()) dumps[document] = document->Dump();
  return dumps;
}

// Documents that were opened or closed in between don't count.
void UndoProof::RequireSame(const Dumps& wanted, const Dumps& found, const std::string& complaint) {
  for (const auto& [document, then] : wanted) {
    const std::vector<std::string>& now = found.contains(document) ? found.at(document) : then;
    if (const auto [a, b] = std::ranges::mismatch(then, now); a != then.end() || b != now.end())
      throw Refusal(
          Concat(complaint, ": ", b == now.end() ? "nothing" : *b, " instead of ", a == then.end() ? "nothing" : *a));
  }
}

void UndoProof::Observe() {
  for (QORDocument* document : Proven())
    if (!asOpened_.contains(document)) asOpened_[document] = document->Dump();
  atEndOfStep_.erase(atEndOfStep_.upper_bound(TheJournal().EndOfSteps()), atEndOfStep_.end());
  const std::optional<Journal::Mark> mark = TheJournal().Settled();
  if (!mark || !TheEngine().IsSelecting()) return;
  Dumps now = DumpAll();
  RequireSame(atEndOfStep_[*mark], now, "a document has changed behind the journal's back");
  atEndOfStep_[*mark] = std::move(now);
}

void UndoProof::Conclude() {
  TheJournal().DropIncidentalChanges();
  std::vector<Dumps> beforeEachUndo{DumpAll()};
  while (const std::optional<std::string> title = TheEngine().Undo()) {
    beforeEachUndo.push_back(DumpAll());
    if (const std::optional<Journal::Mark> mark = TheJournal().Settled())
      RequireSame(atEndOfStep_[*mark], beforeEachUndo.back(),
                  Concat("undoing ", Quoted(*title), " leaves another document"));
  }
  RequireSame(asOpened_, beforeEachUndo.back(), "undoing everything leaves another document");
  for (beforeEachUndo.pop_back(); !beforeEachUndo.empty(); beforeEachUndo.pop_back()) {
    const std::string title = TheEngine().Redo().value_or("nothing");
    RequireSame(beforeEachUndo.back(), DumpAll(), Concat("redoing ", Quoted(title), " gives another document"));
  }
}

}  // namespace player
