#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "player/core/Verbs.h"

namespace player {

class UndoProof;

// A text of acts, one a line. Whatever goes wrong raises host::Refusal, with file and line in front.
class Scenario {
public:
  // Reads all lines first, so that a slip in the last one is found before anything is done.
  Scenario(std::string fileName, const std::string& text);

  // In the running session.
  void Play();
  // The same. Then it ends what is still running, shows the model, and checks what holds after any scenario: nothing
  // unexpected was logged or asked, and each undo and redo gives the documents as they were at that step.
  void PlayAndProve();

private:
  struct Line {
    int number;
    std::string text;
    bool onlyLooks;
    Act act;
  };

  template <class Step>
  void AtLine(int number, Step step) const;
  void RefuseSurprises() const;
  void PlayLines(UndoProof* proof);
  void Conclude(UndoProof& proof);

  std::string fileName_;
  std::vector<Line> lines_;
  int lastActingLine_ = 0;
};

// Where a file that a scenario names is looked for: beside the scenario, then in this folder of scenarios/.
std::vector<std::filesystem::path> SearchedFolders(std::string_view shared);

}  // namespace player
