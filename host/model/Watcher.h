#pragma once

namespace host {

class Feature;

// While it lives it hears of every change to the store, undo and roll-back included: for indexes that are derived from
// it. It is told in the middle of the change, so it only notes what to read later.
class Watcher {
public:
  Watcher();
  Watcher(const Watcher&) = delete;
  virtual ~Watcher();

  static void TellChanged(Feature& feature);
  static void TellSettled();
  static void TellClosing();

private:
  // The feature was made, written or deleted, or has entered or left the children of another.
  virtual void Changed(Feature& feature) = 0;
  // An update is over: the store can be read.
  virtual void Settled() = 0;
  // The features of a document, null objects by now, are about to go for good.
  virtual void Closing() = 0;
};

}  // namespace host
