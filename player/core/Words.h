#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace player {

struct Word {
  std::string text;
  bool quoted = false;
};
using Words = std::vector<Word>;

// Words stand between blanks or in double quotes, where \" \\ and \n are escapes; a word that begins with # begins a
// comment. Raises host::Refusal for a quote that isn't closed.
Words SplitWords(std::string_view line);
// Raises host::Refusal for a line of a file that is no text: it would garble the messages that quote it.
void RequirePlainText(std::string_view line);
// The same for a line of a scenario. Behind a first word that ends in a colon, the rest is one word, as it is written.
Words SplitAct(std::string_view line);
// The words as one line, which reads back the same.
std::string Spelt(const Words& words);
// As one word: in quotes where it needs them.
std::string AsWord(const std::string& text);

}  // namespace player
