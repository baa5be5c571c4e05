#include "model/Attempt.h"

#include "model/Journal.h"

QORAttempt::QORAttempt() : begin_(host::TheJournal().SetMark()) {}

QORAttempt::~QORAttempt() {
  if (!kept_) host::TheJournal().RollBack(begin_);
}

bool QORAttempt::HasChanged() const { return !host::TheJournal().IsUnchangedSince(begin_); }
