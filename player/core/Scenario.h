#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "player/core/Verbs.h"

class QORDocument;

namespace player {

// A text of acts, one a line. Whatever goes wrong raises host::Refusal, with file and line in front.
class Scenario {
public:
  // Reads all lines first, so that a slip in the last one is found before anything is done.
  Scenario(std::string fileName, const std::string& text);

  // In the running session.
  void Play();
  // Ends what is still running, shows the model, and checks what holds after any scenario: nothing unexpected was
  // logged or asked, undoing everything gives the documents as they were opened, and redoing it all as they are now.
  void Conclude();

private:
  struct Line {
    int number;
    std::string text;
    bool onlyLooks;
    Act act;
  };
  using Dumps = std::map<QORDocument*, std::vector<std::string>>;

  template <class Step>
  void AtLine(int number, Step step) const;
  void RefuseSurprises() const;
  void NoteOpenedDocuments();
  void ProveUndo() const;

  std::string fileName_;
  std::vector<Line> lines_;
  int lastActingLine_ = 0;
  Dumps asOpened_;
};

// Where a file that a scenario names is looked for: beside the scenario, then in this folder of scenarios/.
std::vector<std::filesystem::path> SearchedFolders(std::string_view shared);

}  // namespace player
