#include "player/core/Verbs.h"

#include <algorithm>
#include <ranges>
#include <span>

#include "component/Refusal.h"
#include "component/Text.h"

namespace player {
namespace {

using namespace host;
using Arguments = std::map<std::string, Words>;

// One word of a pattern.
struct Slot {
  explicit Slot(const std::string& text)
      : keywords(text[0] >= 'a' && text[0] <= 'z' ? Split(text, "|") : std::vector<std::string>()),
        name(Split(text, "#.").front()),
        isNumber(text[0] == '#'),
        takesMany(text.ends_with("...")) {}
  bool IsKeyword() const { return !keywords.empty(); }

  std::vector<std::string> keywords;
  std::string name;
  bool isNumber, takesMany;
};
using Form = std::vector<Slot>;  // a pattern with its optional parts decided

constexpr std::size_t MostWords = 200;
// Beyond this, sums and products of coordinates lose their meaning.
constexpr double LargestNumber = 1e15;

std::map<std::string, std::vector<Verb>>& VerbsByTopic() {
  static auto& verbs = *new std::map<std::string, std::vector<Verb>>;
  return verbs;
}

std::vector<Form> FormsOf(const std::string& pattern) {
  const std::size_t close = pattern.find(']');
  if (close == pattern.npos) {
    const std::vector<std::string> texts = Split(pattern, " ");
    return {Form(texts.begin(), texts.end())};
  }
  const std::size_t open = pattern.rfind('[', close);
  const std::string before = pattern.substr(0, open), after = pattern.substr(close + 1);
  std::vector<Form> forms = FormsOf(before + pattern.substr(open + 1, close - open - 1) + after);
  std::ranges::move(FormsOf(before + after), std::back_inserter(forms));
  return forms;
}

std::vector<std::string> FirstWordsOf(std::string_view pattern) {
  return Split(pattern.substr(0, pattern.find(' ')), "|");
}

// The verbs that begin with each word, in the order of their topics.
const std::map<std::string, std::vector<const Verb*>>& VerbsByFirstWord() {
  static const auto& verbs = *[] {
    auto* made = new std::map<std::string, std::vector<const Verb*>>;
    for (const auto& [topic, verbs] : VerbsByTopic())
      for (const Verb& verb : verbs)
        for (const std::string& first : FirstWordsOf(verb.pattern)) (*made)[first].push_back(&verb);
    return made;
  }();
  return verbs;
}

const std::vector<Form>& FormsOf(const Verb& verb) {
  static auto& known = *new std::map<const Verb*, std::vector<Form>>;
  std::vector<Form>& forms = known[&verb];
  if (forms.empty()) forms = FormsOf(verb.pattern);
  return forms;
}

bool IsNumber(const Word& word) {
  const std::optional<double> number = ParseNumber(word.text);
  return !word.quoted && number && std::abs(*number) <= LargestNumber;
}

bool Fits(const Slot& slot, const Word& word) {
  if (slot.IsKeyword()) return !word.quoted && std::ranges::count(slot.keywords, word.text) > 0;
  return !slot.isNumber || IsNumber(word);
}

bool Match(std::span<const Slot> form, std::span<const Word> words, Arguments& arguments) {
  if (form.empty()) return words.empty();
  const Slot& slot = form.front();
  const std::size_t most = slot.takesMany ? words.size() : std::min<std::size_t>(1, words.size());
  for (std::size_t count = 1; count <= most && Fits(slot, words[count - 1]); ++count) {
    if (!Match(form.subspan(1), words.subspan(count), arguments)) continue;
    arguments[slot.IsKeyword() ? words[0].text : slot.name].assign(words.begin(), words.begin() + count);
    return true;
  }
  return false;
}

std::string Readable(std::string pattern) {
  std::erase(pattern, '#');
  return pattern;
}

const std::vector<const Verb*>& VerbsBeginningWith(const std::string& word) {
  if (const auto found = VerbsByFirstWord().find(word); found != VerbsByFirstWord().end()) return found->second;
  const auto known = std::views::keys(VerbsByFirstWord());
  RefuseUnknown("verb", word, {known.begin(), known.end()});
}

std::vector<std::string> LinesOf(const char* help) {
  constexpr std::size_t Width = 110;
  std::vector<std::string> lines;
  for (const std::string& word : Split(help, " "))
    if (lines.empty() || lines.back().size() + word.size() >= Width)
      lines.push_back(word);
    else
      lines.back() += " " + word;
  return lines;
}

// When the line says a verb, but for a word where a number belongs.
void RefuseMissingNumber(const Verb& verb, const Words& words) {
  for (Form form : FormsOf(verb)) {
    const Form wanted = form;
    for (Slot& slot : form) slot.isNumber = false;
    Arguments arguments;
    if (!Match(form, words, arguments)) continue;
    for (const Slot& slot : wanted)
      for (const Word& word : slot.isNumber ? arguments[slot.name] : Words())
        if (!IsNumber(word)) throw Refusal(Concat(slot.name, " must be a number, not ", Quoted(word.text)));
  }
}

[[noreturn]] void RefuseLine(const Words& words) {
  const std::string& first = words[0].text;
  std::vector<std::string> patterns;
  for (const Verb* verb : VerbsBeginningWith(first)) {
    RefuseMissingNumber(*verb, words);
    patterns.push_back("`" + Readable(verb->pattern) + "`");
  }
  throw Refusal(Concat("this is no way to say ", Quoted(first), "; write ", Join(patterns, " or ")));
}

}  // namespace

Verbs::Verbs(const char* topic, std::vector<Verb> verbs) {
  std::ranges::move(verbs, std::back_inserter(VerbsByTopic()[topic]));
}

Act::Act(const Words& words) {
  if (words.size() > MostWords) throw Refusal(Concat("a line has at most ", MostWords, " words"));
  std::ptrdiff_t mostKeywords = 0;
  for (const Verb* verb : VerbsBeginningWith(words[0].text))
    for (const Form& form : FormsOf(*verb)) {
      const std::ptrdiff_t keywords = std::ranges::count_if(form, &Slot::IsKeyword);
      Arguments arguments;
      if (keywords <= mostKeywords || !Match(form, words, arguments)) continue;
      mostKeywords = keywords;
      verb_ = verb;
      arguments_ = std::move(arguments);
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

// What a first scenario needs comes first. A long help is broken between its words.
void PrintVerbs(std::ostream& out) {
  std::vector<std::string> topics{"Parts and products", "Commands and picks", "Dialogs", "Looking"};
  for (const auto& [topic, verbs] : VerbsByTopic())
    if (!std::ranges::count(topics, topic)) topics.push_back(topic);
  for (const std::string& topic : topics) {
    out << '\n' << topic << '\n';
    for (const Verb& verb : VerbsByTopic().at(topic)) {
      out << "  " << Readable(verb.pattern) << '\n';
      for (const std::string& line : LinesOf(verb.help)) out << "      " << line << '\n';
    }
  }
}

}  // namespace player
