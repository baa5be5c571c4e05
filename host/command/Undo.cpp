/*
 * Maps numbered transactions to stretches of the session's journal, each with a begin mark and,
 * once closed, an end mark. NewTransaction closes the one opened last, so at most one is open.
 * CommitTransaction notes which one HandleNo will roll back, while MakeStep turns a stretch into
 * an undo step and gives up its number.
 */
#include "command/Undo.h"

#include "component/Session.h"
#include "model/Feature.h"

using namespace host;

QORDiaNoEngine& QORDiaNoEngine::Instance() { return InSession<QORDiaNoEngine>(); }

// A transaction begins and ends with documents that are up to date, for an undo may lead there.
QORDiaNoEngine::Transaction* QORDiaNoEngine::Close(int id) {
  const auto found = transactions_.find(id);
  if (found == transactions_.end()) return nullptr;
  // Only the first closing sets the end. The update comes before the mark, so that what it writes
  // still belongs to the transaction.
  if (!found->second.end) {
    Feature::UpdateChanged();
    found->second.end = TheJournal().SetMark();
  }
  return &found->second;
}

int QORDiaNoEngine::NewTransaction(int) {
  // Needed even when no transaction is open: pending updates must be written before the new begin
  // mark.
  Feature::UpdateChanged();
  Close(lastOpened_);
  transactions_[++lastOpened_] = {TheJournal().SetMark()};
  return lastOpened_;
}

int QORDiaNoEngine::IsEmptyTransaction(int id) {
  const auto found = transactions_.find(id);
  if (found == transactions_.end()) return 1;
  Journal& journal = TheJournal();
  // What was written after the end is lifted off for the comparison and put back afterwards. For
  // an open transaction the end is now, so nothing later is in the way.
  Journal::Stretch later = journal.TakeOff(found->second.end.value_or(journal.SetMark()));
  const bool empty = journal.IsUnchangedSince(found->second.begin);
  journal.PutBack(std::move(later));
  return empty;
}

void QORDiaNoEngine::CommitTransaction(int, int last) {
  if (Close(last)) lastCommitted_ = last;
}

void QORDiaNoEngine::HandleNo(int, int) {
  // Extracting it makes a second call without a new commit do nothing. The end is set, since only
  // a closed transaction is noted as committed.
  const auto committed = transactions_.extract(lastCommitted_);
  if (!committed) return;
  // With stretches A, B, C in the journal and B committed, C is lifted off, B rolled back and C
  // put back, which leaves A, C.
  Journal::Stretch later = TheJournal().TakeOff(*committed.mapped().end);
  TheJournal().RollBack(committed.mapped().begin);
  TheJournal().PutBack(std::move(later));
}

bool QORDiaNoEngine::HasOpenTransaction() const {
  const auto last = transactions_.find(lastOpened_);
  return last != transactions_.end() && !last->second.end;
}

void QORDiaNoEngine::MakeStep(int id, Journal::StepLabel label) {
  const Transaction* transaction = Close(id);
  // An empty transaction gives no step and keeps its number.
  if (!transaction || IsEmptyTransaction(id)) return;
  // What came before the begin mark is closed off with the title alone, so the callbacks run only
  // for the transaction's own step. The title is copied here before the label is moved.
  TheJournal().CloseStepAt(transaction->begin, {label.title});
  TheJournal().CloseStepAt(*transaction->end, std::move(label));
  transactions_.erase(id);
}

// The counter runs on, so a forgotten number isn't given out again.
void QORDiaNoEngine::ForgetTransactions() { transactions_.clear(); }

QORUndoCommand::QORUndoCommand(QORCommand* command)
    : QORUndoCommand(command->GetGlobalUndo(), command->FindResource("Title").value_or(command->GetName())) {}

QORUndoCommand::QORUndoCommand(QORCommandGlobalUndo* globalUndo, const QORUnicodeString& title)
    : label_(StepLabelOf(title.Utf8(), QORHandle<QORCommandGlobalUndo>::Take(globalUndo))) {}

Journal::StepLabel host::StepLabelOf(std::string title, const QORHandle<QORCommandGlobalUndo>& globalUndo) {
  if (!globalUndo) return {std::move(title)};
  const auto calling = [&](std::function<void()> QORCommandGlobalUndo::*method) {
    // The closure holds a handle, which keeps the global undo alive as long as the label. It reads
    // the function when it runs, so one set after the label was made still counts.
    return [globalUndo, method] {
      // Either function may be unset, and calling an empty std::function throws.
      if (*globalUndo.*method) (*globalUndo.*method)();
    };
  };
  return {std::move(title), calling(&QORCommandGlobalUndo::afterUndo), calling(&QORCommandGlobalUndo::afterRedo)};
}
