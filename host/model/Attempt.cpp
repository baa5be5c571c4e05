/*
 * Sets a mark in the journal at the start and, unless the attempt was kept, first takes off what
 * came later and then makes the waiting displays forget.
 */
#include "model/Attempt.h"

#include "model/Feature.h"
#include "model/Journal.h"

QORAttempt::QORAttempt() : begin_(host::TheJournal().SetMark()) {}

QORAttempt::~QORAttempt() {
  if (kept_) return;
  host::TheJournal().TakeOff(begin_);
  displaysWait_.ForgetAll();
}

bool QORAttempt::HasChanged() const { return !host::TheJournal().IsUnchangedSince(begin_); }

bool QORAttempt::HasMade(QORBaseUnknown* object) const {
  const host::Feature* feature = host::Feature::Of(object);
  return feature && host::TheJournal().HasComeSince(begin_, *feature);
}
