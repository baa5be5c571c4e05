#pragma once

#include <utility>

#include "model/Journal.h"

// What is written to the documents from its construction on, for a command that undoes and redoes its own picks. The
// same objects come back. What other workbenches write meanwhile stays. Several are taken back youngest first, and put
// back oldest first.
class QORRevocableChange {
public:
  bool IsNone() const { return host::TheJournal().IsUnchangedSince(begin_); }
  void TakeBack() {
    begin_ = host::TheJournal().PutVisitsFirst(begin_, false);
    taken_ = host::TheJournal().TakeBackAloud(begin_);
  }
  void PutBack() {
    begin_ = host::TheJournal().SetMark();
    host::TheJournal().PutBackAloud(std::exchange(taken_, {}));
  }

private:
  host::Journal::Mark begin_ = host::TheJournal().SetMark();
  host::Journal::Stretch taken_;
};
