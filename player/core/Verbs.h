#pragma once

#include <map>
#include <ostream>

#include "math/Math.h"
#include "player/core/Words.h"

namespace player {

struct Verb;

// One line of a scenario, matched with its verb. Arguments are asked for by their names in the pattern.
class Act {
public:
  // Raises host::Refusal when no verb fits.
  explicit Act(const Words& words);
  void Play() const;

  // Whether the line has that keyword or argument.
  bool Has(const std::string& name) const { return arguments_.contains(name); }
  // Several words are joined by blanks; an absent argument is empty.
  std::string Text(const std::string& name) const;
  const Words& All(const std::string& name) const;
  double Number(const std::string& name) const;
  int Integer(const std::string& name) const;
  // From X, Y and Z, with a prefix where a pattern has several: "DX DY DZ".
  QORMathVector Vector(const std::string& prefix = {}) const;
  QORMathPoint Point(const std::string& prefix = {}) const { return QORMathO + Vector(prefix); }

private:
  const Verb* verb_ = nullptr;
  std::map<std::string, Words> arguments_;
};

// In a pattern, `word` and `one|other` are keywords, `NAME` is any word, `#NAME` a number, `NAME...` one word or more,
// and `[ ... ]` may be left out. Of several verbs that fit a line, the one with the most keywords plays it.
struct Verb {
  const char* pattern;
  const char* help;
  void (*play)(const Act&);
};

// A constant of this type enters its verbs.
struct Verbs {
  Verbs(const char* topic, std::vector<Verb> verbs);
};

void PrintVerbs(std::ostream& out);

}  // namespace player
