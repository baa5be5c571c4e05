#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace host {

// Reads one line of a macro from left to right. What `Take...` doesn't find it leaves; the rest raises Refusal.
class Tokens {
public:
  explicit Tokens(std::string_view line);

  bool AtEnd() const { return rest_.empty() || rest_.front() == '#'; }
  bool Take(char sign);
  std::optional<std::string> TakeName();
  std::optional<std::string> TakeText();
  std::optional<double> TakeNumber();

  void Require(char sign);
  // "a value is missing before ..."
  [[noreturn]] void Miss(const std::string& what) const;

private:
  void Skip(std::size_t count);

  std::string_view rest_;
};

}  // namespace host
