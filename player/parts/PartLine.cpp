/*
 * Splits the words of one line into a kind, a name and a list of options that shrinks as it is
 * read. Values are read through Take, which cuts a keyword and its values out of rest_, while Find
 * notes in asked_ each keyword looked for. A caller asks for the options it knows first and calls
 * RequireAllRead last, since that judges the leftovers by what was asked.
 */
#include "player/parts/PartLine.h"

#include <algorithm>

#include "component/Refusal.h"
#include "component/Text.h"
#include "geometry/SolidStore.h"

namespace player {

using namespace host;

// The line must hold at least one word: at(0) throws on an empty list, and not as a Refusal.
PartLine::PartLine(Words words) : kind_(words.at(0).text) {
  if (words.size() < 2 || words[1].text.empty() || words[1].text.find_first_of("/+") != std::string::npos)
    throw Refusal(Concat(Quoted(kind_), " needs a name as its second word, without / or +"));
  name_ = words[1].text;
  rest_.assign(words.begin() + 2, words.end());
}

Words::iterator PartLine::Find(const std::string& keyword) {
  asked_.push_back(keyword);
  return std::ranges::find_if(rest_, [&](const Word& word) { return !word.quoted && word.text == keyword; });
}

Words PartLine::Take(const std::string& keyword, std::size_t count, const std::string& values) {
  const auto found = Find(keyword);
  // A missing keyword gives a distance of 0, so this one test catches it as well as too few
  // values. With a count of 3, `move 1 2` spans 3 words and is refused; `move 1 2 3` spans 4 and
  // passes.
  if (static_cast<std::size_t>(rest_.end() - found) <= count)
    throw Refusal(Concat(kind_, " ", name_, " needs `", keyword, "` with ", values));
  Words taken(found + 1, found + 1 + count);
  rest_.erase(found, found + 1 + count);
  return taken;
}

bool PartLine::Offers(const std::string& keyword) { return Find(keyword) != rest_.end(); }

std::string PartLine::OneOf(const std::vector<std::string>& keywords) {
  for (const std::string& keyword : keywords)
    if (Offers(keyword)) return keyword;
  throw Refusal(Concat(kind_, " ", name_, " needs `", Join(keywords, "` or `"), "`"));
}

bool PartLine::Flag(const std::string& keyword) { return Offers(keyword) && Take(keyword, 0, "").empty(); }

std::string PartLine::Text(const std::string& keyword) { return Take(keyword, 1, "a name").front().text; }

std::vector<std::string> PartLine::Names(const std::string& keyword, const std::string& until) {
  const auto first = Find(keyword);
  const auto end = std::find_if(first, rest_.end(), [&](const Word& word) { return word.text == until; });
  std::vector<std::string> names;
  // A keyword, two names and then `until` put the ends 3 apart, so 2 names are taken. A keyword
  // that is missing or last in the line would give -1 or 0; raised to 1, it makes Take refuse.
  for (const Word& word : Take(keyword, std::max<std::ptrdiff_t>(end - first - 1, 1), "names"))
    names.push_back(word.text);
  return names;
}

std::vector<double> PartLine::Numbers(const std::string& keyword, std::size_t count) {
  const std::string values = count == 1 ? "a number" : Concat(count, " numbers");
  std::vector<double> numbers;
  for (const Word& word : Take(keyword, count, values)) {
    const std::optional<double> number = ParseNumber(word.text);
    if (!number) throw Refusal(Concat("`", keyword, "` takes ", values, ", and ", Quoted(word.text), " is none"));
    if (std::abs(*number) > LargestSize) throw Refusal(Concat("`", keyword, "` takes no number beyond ", LargestSize));
    numbers.push_back(*number);
  }
  return numbers;
}

QORMathVector PartLine::Vector(const std::string& keyword) {
  const std::vector<double> numbers = Numbers(keyword, 3);
  return {numbers[0], numbers[1], numbers[2]};
}

QORMathVector PartLine::Vector(const std::string& keyword, const QORMathVector& fallback) {
  return Offers(keyword) ? Vector(keyword) : fallback;
}

QORMathVector PartLine::Direction(const std::string& keyword, const QORMathVector& fallback) {
  const QORMathVector direction = Vector(keyword, fallback);
  if (direction.Norm() <= QOREpsg) throw Refusal(Concat("`", keyword, "` takes a direction, and 0 0 0 is none"));
  return direction;
}

void PartLine::RequireAllRead() const {
  if (rest_.empty()) return;
  // Take removes one occurrence, the first, so a leftover word that was asked for is a repeat.
  // Otherwise it is unknown, and the refusal gets the keywords asked for.
  if (std::ranges::count(asked_, rest_.front().text))
    throw Refusal(Concat(kind_, " ", name_, " has `", rest_.front().text, "` once too often"));
  RefuseUnknown(Concat("option of this ", kind_), rest_.front().text, asked_);
}

}  // namespace player
