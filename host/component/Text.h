#pragma once

// Plain narrow text for the log, the player and the readers of files. Numbers have a point, whatever the locale.

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace host {

// Rounded to four decimals, without trailing zeros.
std::string FormatNumber(double number);
// The whole text as a finite number.
std::optional<double> ParseNumber(std::string_view text);
// In double quotes, with \" \\ \n \r escaped.
std::string Quoted(std::string_view text);
// Takes such a text off the front of the line. Raises Refusal when the quote isn't closed.
std::string TakeQuoted(std::string_view& line);
std::string_view Trimmed(std::string_view text);
// Some editors put one before the first line of a file.
std::string_view WithoutByteOrderMark(std::string_view text);
// The pieces that aren't empty.
std::vector<std::string> Split(std::string_view text, std::string_view separators);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::optional<std::string> ReadFile(const std::string& path);

template <class... Pieces>
std::string Concat(const Pieces&... pieces) {
  std::string text;
  const auto append = [&text]<class Piece>(const Piece& piece) {
    if constexpr (std::is_arithmetic_v<Piece>)
      text += FormatNumber(static_cast<double>(piece));
    else if constexpr (requires { piece.Utf8(); })
      text += piece.Utf8();
    else
      text += piece;
  };
  (append(pieces), ...);
  return text;
}

}  // namespace host
