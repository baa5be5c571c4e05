#pragma once

#include <map>
#include <string>
#include <vector>

#include "model/Document.h"
#include "model/Journal.h"

namespace player {

// Proves that the journal knows of every change. What it finds raises host::Refusal.
class UndoProof {
public:
  // After each act. Wherever the journal stands for the second time, the documents must be what they were at the first.
  void Observe();
  // Undoes all steps and redoes them, one by one.
  void Conclude();

private:
  using Dumps = std::map<QORDocument_var, std::vector<std::string>, std::less<const QORDocument*>>;

  static Dumps DumpAll();
  static void RequireSame(const Dumps& wanted, const Dumps& found, const std::string& complaint);

  Dumps asOpened_;
  std::map<host::Journal::Mark, Dumps> atEndOfStep_;
};

}  // namespace player
