#include "player/core/Words.h"

#include <algorithm>

#include "component/Refusal.h"
#include "component/Text.h"

namespace player {
namespace {

constexpr std::string_view Blanks = " \t\r";

Word TakePlain(std::string_view& line) {
  Word word{std::string(line.substr(0, line.find_first_of(Blanks)))};
  line.remove_prefix(word.text.size());
  return word;
}

}  // namespace

Words SplitWords(std::string_view line) {
  Words words;
  while (!(line = host::Trimmed(line)).empty() && line[0] != '#')
    words.push_back(line[0] == '"' ? Word{host::TakeQuoted(line), true} : TakePlain(line));
  return words;
}

void RequirePlainText(std::string_view line) {
  if (std::ranges::any_of(line, [](unsigned char c) { return std::iscntrl(c) && Blanks.find(c) == Blanks.npos; }))
    throw host::Refusal("this line holds a control character; write plain text, in UTF-8");
}

Words SplitAct(std::string_view line) {
  RequirePlainText(line);
  std::string_view rest = host::Trimmed(line);
  const Word first = TakePlain(rest);
  if (!first.text.ends_with(':') || first.text.starts_with('#')) return SplitWords(line);
  rest = host::Trimmed(rest);
  return rest.empty() ? Words{first} : Words{first, {std::string(rest)}};
}

std::string Spelt(const Words& words) {
  std::vector<std::string> texts;
  for (const Word& word : words) texts.push_back(word.quoted ? host::Quoted(word.text) : word.text);
  return host::Join(texts, " ");
}

std::string AsWord(const std::string& text) {
  return text.empty() || text.find_first_of(" \t\r\n\"#") != text.npos ? host::Quoted(text) : text;
}

}  // namespace player
