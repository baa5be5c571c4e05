#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace host {

// What a user asked for can't be done. The text says what was wrong and what would have fitted; the player puts file
// and line in front of it. The library never sees one.
class Refusal : public std::runtime_error {
public:
  using std::runtime_error::runtime_error;
};

// `there is no face "Block/tpo"; try Block/top, ...`, the most similar names first.
[[noreturn]] void RefuseUnknown(const std::string& what, const std::string& name, std::vector<std::string> known);
// The same for what is there, but hidden or greyed out: `the button OK is insensitive; try Cancel`.
[[noreturn]] void RefuseUnusable(const std::string& complaint, const std::string& name,
                                 std::vector<std::string> usable);

}  // namespace host
