#pragma once

#include <map>
#include <optional>

#include "command/Command.h"
#include "model/Journal.h"

// Stays with a command's undo step; its methods run after the model was rolled back or redone.
class QORCommandGlobalUndo : public virtual QORBaseUnknown {
public:
  void SetAfterUndoMeth(void (*method)(void*), void* data) { afterUndo = std::bind_front(method, data); }
  void SetAfterRedoMeth(void (*method)(void*), void* data) { afterRedo = std::bind_front(method, data); }

  std::function<void()> afterUndo;
  std::function<void()> afterRedo;
};

// The library's door to the journal: numbered stretches of it.
class QORDiaNoEngine {
public:
  static QORDiaNoEngine& Instance();

  // Closes the one that is open.
  int NewTransaction(int mode = 0);
  int IsEmptyTransaction(int id);
  void CommitTransaction(int first, int last);
  // Takes the last committed transaction back.
  void HandleNo(int, int);
  bool HasOpenTransaction() const;

  // The transaction becomes a step of its own, and what was written before it an earlier one.
  void MakeStep(int id, host::Journal::StepLabel label);
  void ForgetTransactions();

private:
  struct Transaction {
    host::Journal::Mark begin;
    std::optional<host::Journal::Mark> end;
  };
  Transaction* Close(int id);

  std::map<int, Transaction> transactions_;
  int lastOpened_ = 0;
  int lastCommitted_ = 0;
};

// Makes an undo step by hand. Make it on the stack: the step outlives it.
class QORUndoCommand {
public:
  explicit QORUndoCommand(QORCommand* command);
  // Takes over the reference of the global undo, which may be null.
  QORUndoCommand(QORCommandGlobalUndo* globalUndo, const QORUnicodeString& title);

  void AddTransaction(int id) { QORDiaNoEngine::Instance().MakeStep(id, label_); }

private:
  host::Journal::StepLabel label_;
};

namespace host {

Journal::StepLabel StepLabelOf(std::string title, const QORHandle<QORCommandGlobalUndo>& globalUndo);

}  // namespace host
