#pragma once

#include <map>
#include <ostream>

#include "player/core/Facts.h"

namespace player {

// What the player prints: each act, and below it what came of it.
class Report {
public:
  void SetOutput(std::ostream& out) { out_ = &out; }

  void Heading(const std::string& text) const;
  void Say(const std::string& text);
  // Boxes, notes in the log, dialogs, changes of the model and the prompt, as far as they are new. An act after which
  // all looks as before says so.
  void SayWhatHappened(bool wasAct = false);
  void ShowModel();
  void Show(const std::string& name, const Facts& facts);

private:
  struct Listed {
    std::string name;
    Facts facts;
  };
  using Model = std::map<unsigned, Listed>;  // by creation number

  static Model ReadModel();
  void SayMessages();
  void SayDialogs();
  void SayModelChanges();

  std::ostream* out_ = nullptr;
  Model model_;
  std::vector<std::string> dialogs_;
  std::string prompt_;
  Facts session_;
  std::uint64_t clock_ = 0;
  std::size_t linesSaid_ = 0;
  std::size_t boxesSaid_ = 0;
  std::size_t logLinesSaid_ = 0;
};

Report& TheReport();

}  // namespace player
