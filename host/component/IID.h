/*
 * Holds 128 bits in two halves, filled from written hex digits or hashed from a name.
 */
#pragma once

#include <cstdint>
#include <string_view>

// Identifier of an interface or of a kind of annotation.
struct IID {
  std::uint64_t high = 0;
  std::uint64_t low = 0;

  // From "F4A2D394-3DDC-11D3-A929-006094B99C4B".
  static constexpr IID Parse(std::string_view text) {
    IID id;
    for (char c : text) {
      if (c == '-') continue;
      // The top digit of low moves into high, so of 32 digits the first 16 end up in high.
      id.high = id.high << 4 | id.low >> 60;
      id.low = id.low << 4 | static_cast<unsigned>(c <= '9' ? c - '0' : (c | 0x20) - 'a' + 10);
    }
    return id;
  }

  static constexpr IID OfInterface(std::string_view name, std::string_view fixed = {}) {
    if (!fixed.empty()) return Parse(fixed);
    // Without a fixed identifier the name alone decides, so renaming an interface changes its
    // identifier.
    IID id{0xCBF29CE484222325, name.size()};
    for (char c : name) {
      id.high = (id.high ^ static_cast<unsigned char>(c)) * 0x100000001B3;
      id.low = id.low * 131 + static_cast<unsigned char>(c);
    }
    return id;
  }

  constexpr bool operator==(const IID&) const = default;
};
