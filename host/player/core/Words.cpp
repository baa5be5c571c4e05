/*
 * Splits a line into plain and quoted words, and writes words back as text that splits the same
 * way. Each Take function removes its word from the front of the line.
 */
#include "player/core/Words.h"

#include "component/Refusal.h"
#include "component/Text.h"

namespace player {
namespace {

constexpr std::string_view Blanks = " \t\r";

Word TakeQuoted(std::string_view& line) {
  Word word{{}, true};
  for (std::size_t at = 1; at < line.size(); ++at) {
    if (line[at] == '"') {
      line.remove_prefix(at + 1);
      return word;
    }
    const bool escaped = line[at] == '\\' && at + 1 < line.size();
    // Steps over the backslash, so an escaped quote does not end the word. Escapes other than n
    // and r give the character itself.
    const char c = line[at += escaped];
    word.text += escaped && c == 'n' ? '\n' : escaped && c == 'r' ? '\r' : c;
  }
  throw host::Refusal("a quote is not closed; write \\\" for a quote inside a text");
}

Word TakePlain(std::string_view& line) {
  Word word{std::string(line.substr(0, line.find_first_of(Blanks)))};
  line.remove_prefix(word.text.size());
  return word;
}

}  // namespace

Words SplitWords(std::string_view line) {
  Words words;
  // Only a # that begins a word starts a comment; "a#b" is one word.
  while (!(line = host::Trimmed(line)).empty() && line[0] != '#')
    words.push_back(line[0] == '"' ? TakeQuoted(line) : TakePlain(line));
  return words;
}

std::string Spelt(const Words& words) {
  std::vector<std::string> texts;
  for (const Word& word : words) texts.push_back(word.quoted ? host::Quoted(word.text) : word.text);
  return host::Join(texts, " ");
}

std::string AsWord(const std::string& text) {
  // Unquoted, an empty text would vanish and one with blanks would split.
  return text.empty() || text.find_first_of(" \t\r\n\"#") != text.npos ? host::Quoted(text) : text;
}

}  // namespace player
