#include "player/core/Verbs.h"

#include <algorithm>
#include <span>

#include "component/Refusal.h"
#include "component/Text.h"

namespace player {
namespace {

using namespace host;
using Arguments = std::map<std::string, Words>;
using Form = std::vector<std::string>;  // a pattern with its optional parts decided

constexpr std::size_t MostWords = 200;
// Beyond this, sums and products of coordinates lose their meaning.
constexpr double LargestNumber = 1e15;

std::map<std::string, std::vector<Verb>>& VerbsByTopic() {
  static auto& verbs = *new std::map<std::string, std::vector<Verb>>;
  return verbs;
}

std::vector<Form> FormsOf(const std::string& pattern) {
  const std::size_t close = pattern.find(']');
  if (close == pattern.npos) return {Split(pattern, " ")};
  const std::size_t open = pattern.rfind('[', close);
  const std::string before = pattern.substr(0, open), after = pattern.substr(close + 1);
  std::vector<Form> forms = FormsOf(before + pattern.substr(open + 1, close - open - 1) + after);
  std::ranges::move(FormsOf(before + after), std::back_inserter(forms));
  return forms;
}

bool IsKeyword(const std::string& slot) { return slot[0] >= 'a' && slot[0] <= 'z'; }

bool Fits(const std::string& slot, const Word& word) {
  if (IsKeyword(slot)) return !word.quoted && std::ranges::count(Split(slot, "|"), word.text) > 0;
  if (slot[0] != '#') return true;
  const std::optional<double> number = ParseNumber(word.text);
  return !word.quoted && number && std::abs(*number) <= LargestNumber;
}

bool Match(std::span<const std::string> form, std::span<const Word> words, Arguments& arguments) {
  if (form.empty()) return words.empty();
  const std::string& slot = form.front();
  const std::size_t most = slot.ends_with("...") ? words.size() : std::min<std::size_t>(1, words.size());
  for (std::size_t count = 1; count <= most && Fits(slot, words[count - 1]); ++count) {
    if (!Match(form.subspan(1), words.subspan(count), arguments)) continue;
    arguments[IsKeyword(slot) ? words[0].text : Split(slot, "#.").front()].assign(words.begin(), words.begin() + count);
    return true;
  }
  return false;
}

std::string Readable(std::string pattern) {
  std::erase(pattern, '#');
  return pattern;
}

[[noreturn]] void RefuseLine(const Words& words) {
  std::vector<std::string> firstWords, patterns;
  for (const auto& [topic, verbs] : VerbsByTopic())
    for (const Verb& verb : verbs)
      for (const std::string& first : Split(Split(verb.pattern, " ").front(), "|")) {
        firstWords.push_back(first);
        if (first == words[0].text) patterns.push_back("`" + Readable(verb.pattern) + "`");
      }
  if (patterns.empty()) RefuseUnknown("verb", words[0].text, firstWords);
  throw Refusal(Concat("this is no way to say ", Quoted(words[0].text), "; write ", Join(patterns, " or ")));
}

}  // namespace

Verbs::Verbs(const char* topic, std::vector<Verb> verbs) {
  std::ranges::move(verbs, std::back_inserter(VerbsByTopic()[topic]));
}

Act::Act(const Words& words) {
  if (words.size() > MostWords) throw Refusal(Concat("a line has at most ", MostWords, " words"));
  std::ptrdiff_t mostKeywords = 0;
  for (const auto& [topic, verbs] : VerbsByTopic())
    for (const Verb& verb : verbs) {
      if (!Fits(Split(verb.pattern, " ").front(), words[0])) continue;
      for (const Form& form : FormsOf(verb.pattern)) {
        const std::ptrdiff_t keywords = std::ranges::count_if(form, IsKeyword);
        Arguments arguments;
        if (keywords <= mostKeywords || !Match(form, words, arguments)) continue;
        mostKeywords = keywords;
        verb_ = &verb;
        arguments_ = std::move(arguments);
      }
    }
  if (!verb_) RefuseLine(words);
}

void Act::Play() const { verb_->play(*this); }

const Words& Act::All(const std::string& name) const {
  static const Words none;
  return Has(name) ? arguments_.at(name) : none;
}

std::string Act::Text(const std::string& name) const {
  std::vector<std::string> texts;
  for (const Word& word : All(name)) texts.push_back(word.text);
  return Join(texts, " ");
}

double Act::Number(const std::string& name) const { return ParseNumber(Text(name)).value_or(0); }

int Act::Integer(const std::string& name) const {
  constexpr double Largest = 1e9;
  const double number = Number(name);
  if (number != std::trunc(number) || std::abs(number) > Largest)
    throw Refusal(Concat(name, " must be a whole number up to ", Largest, ", not ", Text(name)));
  return static_cast<int>(number);
}

QORMathVector Act::Vector(const std::string& prefix) const {
  return {Number(prefix + "X"), Number(prefix + "Y"), Number(prefix + "Z")};
}

void PrintVerbs(std::ostream& out) {
  for (const auto& [topic, verbs] : VerbsByTopic()) {
    out << '\n' << topic << '\n';
    for (const Verb& verb : verbs) out << "  " << Readable(verb.pattern) << "\n      " << verb.help << '\n';
  }
}

}  // namespace player
