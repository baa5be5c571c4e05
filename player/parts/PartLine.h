#pragma once

#include <optional>

#include "math/Math.h"
#include "player/core/Words.h"

namespace player {

// One line of a sample part: a kind, a name, then options in any order. Each option is a keyword with its values, and
// is used up by reading it. What is missing or wrong raises host::Refusal.
class PartLine {
public:
  explicit PartLine(Words words);

  const std::string& Kind() const { return kind_; }
  const std::string& Name() const { return name_; }

  // Whether the option is there, without reading it.
  bool Offers(const std::string& keyword);
  // The first of these keywords that is there; one must be.
  std::string OneOf(const std::vector<std::string>& keywords);
  bool Flag(const std::string& keyword);
  std::string Text(const std::string& keyword);
  // The words behind the keyword, up to the end of the line or to another keyword; one at least.
  std::vector<std::string> Names(const std::string& keyword, const std::string& until = {});
  std::vector<double> Numbers(const std::string& keyword, std::size_t count);
  double Number(const std::string& keyword) { return Numbers(keyword, 1).front(); }
  QORMathVector Vector(const std::string& keyword);
  QORMathVector Vector(const std::string& keyword, const QORMathVector& fallback);
  // Refuses a vector without length.
  QORMathVector Direction(const std::string& keyword, const QORMathVector& fallback);
  void RequireAllRead() const;

private:
  Words::iterator Find(const std::string& keyword);
  Words Take(const std::string& keyword, std::size_t count, const std::string& values);

  std::string kind_, name_;
  Words rest_;
  std::vector<std::string> asked_;
};

}  // namespace player
