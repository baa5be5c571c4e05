#pragma once

// The declarations of attributes. A declaration is a constant, and its address is the key:
//
//   inline constexpr Attribute<double> Depth{"Depth"};
//   inline constexpr LinkKey Drawing{"Drawing"};

#include <cstring>
#include <type_traits>
#include <variant>
#include <vector>

#include "component/Strings.h"

namespace host {

class Feature;
using Features = std::vector<Feature*>;
using Reals = std::vector<double>;
using Texts = std::vector<QORUnicodeString>;
// Nothing stands for the default, which is never stored.
using Value = std::variant<std::monostate, int, double, QORUnicodeString, Reals, Texts, Feature*, Features>;

bool AreSame(const Value& a, const Value& b);

// How many reals a value consists of: those that it always has, and those of each further item.
struct RealCount {
  std::size_t fixed = 0, perItem = 0;
  constexpr bool Allows(std::size_t reals) const {
    return perItem ? reals >= fixed && (reals - fixed) % perItem == 0 : reals == fixed;
  }
};

struct Key {
  enum class Sort { Integer, Real, Text, Reals, Texts, Link, Part, Links, Children };

  constexpr Key(const char* name, Sort sort, double preset = 0, RealCount count = {})
      : name(name), sort(sort), preset(preset), count(count) {}
  Key(const Key&) = delete;
  constexpr bool IsList() const { return sort == Sort::Links || sort == Sort::Children; }
  constexpr bool Owns() const { return sort == Sort::Part || sort == Sort::Children; }

  const char* name;
  Sort sort;
  double preset;  // the default of a number
  RealCount count;
  bool guidesEditors = false;
};

// How a type lies in the store. Points, planes and the like, and vectors of them, lie there as their reals.
template <class T>
struct Stored {
  static_assert(std::is_trivially_copyable_v<T> && sizeof(T) % sizeof(double) == 0, "must consist of doubles");
  static constexpr Key::Sort sort = Key::Sort::Reals;
  static constexpr RealCount count{.fixed = sizeof(T) / sizeof(double)};
  static Value Pack(const T& value) { return Stored<std::vector<T>>::Pack({value}); }
  static T Unpack(const Value& value) {
    T result;
    std::memcpy(static_cast<void*>(&result), std::get<Reals>(value).data(), sizeof(T));
    return result;
  }
};

template <class T>
requires(!std::is_same_v<T, QORUnicodeString>) struct Stored<std::vector<T>> {
  static constexpr Key::Sort sort = Key::Sort::Reals;
  static constexpr RealCount count{.perItem = std::is_arithmetic_v<T> ? 1 : sizeof(T) / sizeof(double)};
  static Value Pack(const std::vector<T>& values) {
    if constexpr (std::is_arithmetic_v<T>) {
      return Reals(values.begin(), values.end());
    } else {
      Reals reals(values.size() * sizeof(T) / sizeof(double));
      if (!reals.empty()) std::memcpy(reals.data(), values.data(), values.size() * sizeof(T));
      return reals;
    }
  }
  static std::vector<T> Unpack(const Value& value) {
    const Reals& reals = std::get<Reals>(value);
    if constexpr (std::is_arithmetic_v<T>) {
      return std::vector<T>(reals.begin(), reals.end());
    } else {
      std::vector<T> values(reals.size() * sizeof(double) / sizeof(T));
      std::memcpy(static_cast<void*>(values.data()), reals.data(), reals.size() * sizeof(double));
      return values;
    }
  }
};

template <class T, class As, Key::Sort Sort>
struct StoredAs {
  static constexpr Key::Sort sort = Sort;
  static constexpr RealCount count{};
  static Value Pack(const T& value) { return static_cast<As>(value); }
  static T Unpack(const Value& value) { return static_cast<T>(std::get<As>(value)); }
};
template <class T>
requires std::is_integral_v<T> || std::is_enum_v<T>
struct Stored<T> : StoredAs<T, int, Key::Sort::Integer> {
};
template <>
struct Stored<double> : StoredAs<double, double, Key::Sort::Real> {};
template <>
struct Stored<QORUnicodeString> : StoredAs<QORUnicodeString, QORUnicodeString, Key::Sort::Text> {};
template <>
struct Stored<Texts> : StoredAs<Texts, Texts, Key::Sort::Texts> {};

// A value. Numbers may name their default; that of anything else is T{}.
template <class T>
struct Attribute : Key {
  constexpr explicit Attribute(const char* name) : Key(name, Stored<T>::sort, 0, Stored<T>::count) {}
  constexpr Attribute(const char* name, std::conditional_t<std::is_scalar_v<T>, T, std::nullptr_t> preset)
      : Key(name, Stored<T>::sort, static_cast<double>(preset), Stored<T>::count) {}

  T Default() const {
    if constexpr (std::is_scalar_v<T>)
      return static_cast<T>(preset);
    else
      return T{};
  }
};

// Tells editors how to behave. Dialogs write it when they open, and that alone is no change to the document.
template <class T>
struct EditorGuide : Attribute<T> {
  constexpr EditorGuide(const char* name, T preset = {}) : Attribute<T>(name, preset) { this->guidesEditors = true; }
};

// Leads to a feature with a life of its own.
struct LinkKey : Key {
  constexpr explicit LinkKey(const char* name, Sort sort = Sort::Link) : Key(name, sort) {}
};
// Leads to a feature that belongs to this one alone: it is copied and deleted with it.
struct PartKey : LinkKey {
  constexpr explicit PartKey(const char* name) : LinkKey(name, Sort::Part) {}
};
struct ListKey : Key {
  constexpr explicit ListKey(const char* name, Sort sort = Sort::Links) : Key(name, sort) {}
};
// The items of such a list have this feature as their father.
struct ChildrenKey : ListKey {
  constexpr explicit ChildrenKey(const char* name) : ListKey(name, Sort::Children) {}
};

}  // namespace host
