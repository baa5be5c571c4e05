#pragma once

#include <vector>

#include "model/RevocableChange.h"

// The acts of a running command, to be undone and redone: what each wrote, and the state in which it left the command.
template <class State>
class QORRevocableActs {
public:
  State& Now() { return done_.back().state; }

  // The new act begins with the state that the one before has left.
  void Begin(QORRevocableChange change = {}) { done_.push_back({std::move(change), Now()}); }
  void Undo() { MoveLast(done_, undone_).change.TakeBack(); }
  void Redo() { MoveLast(undone_, done_).change.PutBack(); }

private:
  struct Act {
    QORRevocableChange change;
    State state{};
  };

  static Act& MoveLast(std::vector<Act>& from, std::vector<Act>& to) {
    to.push_back(std::move(from.back()));
    from.pop_back();
    return to.back();
  }

  std::vector<Act> done_ = std::vector<Act>(1);
  std::vector<Act> undone_;
};
