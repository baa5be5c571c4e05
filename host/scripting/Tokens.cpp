/*
 * Reads a macro line by cutting each name, text, number or sign off the front of rest_. The
 * constructor and Skip keep rest_ trimmed, so each Take can test its first character directly. As
 * rest_ is a view, the line must outlive the object.
 */
#include "scripting/Tokens.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "component/Refusal.h"
#include "component/Text.h"

namespace host {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsInName(char c) { return IsDigit(c) || c == '_' || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

}  // namespace

Tokens::Tokens(std::string_view line) : rest_(Trimmed(line)) {}

void Tokens::Skip(std::size_t count) { rest_ = Trimmed(rest_.substr(count)); }

bool Tokens::Take(char sign) {
  if (!rest_.starts_with(sign)) return false;
  Skip(1);
  return true;
}

std::optional<std::string> Tokens::TakeName() {
  std::string name(rest_.begin(), std::ranges::find_if_not(rest_, IsInName));
  // Of `2x` nothing is taken here, so TakeNumber can still read the 2.
  if (name.empty() || IsDigit(name.front())) return std::nullopt;
  Skip(name.size());
  return name;
}

std::optional<std::string> Tokens::TakeText() {
  if (!rest_.starts_with('"')) return std::nullopt;
  std::string text = TakeQuoted(rest_);
  Skip(0);
  return text;
}

std::optional<double> Tokens::TakeNumber() {
  if (rest_.empty() || !(IsDigit(rest_.front()) || rest_.front() == '-')) return std::nullopt;
  double number = 0;
  const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
  // The first character has promised a number, so a lone `-` or `1e999` raises Refusal instead of
  // giving nullopt.
  if (error != std::errc() || !std::isfinite(number)) Miss("a number that can be computed with");
  Skip(end - rest_.data());
  return number;
}

void Tokens::Require(char sign) {
  if (!Take(sign)) Miss(std::string{'`', sign, '`'});
}

void Tokens::Miss(const std::string& what) const {
  throw Refusal(AtEnd() ? Concat("expected ", what, " at the end of the line")
                        : Concat("expected ", what, " in the place of `", rest_, "`"));
}

}  // namespace host
