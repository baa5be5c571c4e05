#pragma once

// What `expect` reads and `show` prints: named values, written as a scenario would write them.

#include <string>
#include <vector>

#include "component/Text.h"
#include "model/Path.h"

namespace host {
class Feature;
}

namespace player {

class Facts {
public:
  struct Fact {
    std::string name;
    std::string value;
    bool isDetail;
    bool operator==(const Fact&) const = default;
  };

  // Numbers, points and vectors are written as numbers, a bool as yes or no, a QORUnicodeString in quotes, an object
  // as its name, a std::vector item by item, and a narrow text as it is. Null and empty read "none".
  template <class T>
  void Add(std::string name, const T& value) {
    facts_.push_back({std::move(name), Written(value), false});
  }
  // Can be expected and is printed by `show NAME`, but stays out of the running report.
  template <class T>
  void AddDetail(std::string name, const T& value) {
    facts_.push_back({std::move(name), Written(value), true});
  }
  // A list that is a detail while it is empty.
  template <class T>
  void AddUnlessEmpty(std::string name, const std::vector<T>& items) {
    facts_.push_back({std::move(name), Written(items), items.empty()});
  }

  const std::vector<Fact>& All() const { return facts_; }
  const Fact* Find(const std::string& name) const;
  // The object is one of those that the player lists as the model.
  bool isListed = false;
  // Otherwise a describer may leave out details that are costly.
  bool wantsDetails = true;

private:
  static std::string Written(const std::string& text) { return text.empty() ? "none" : text; }
  static std::string Written(const char* text) { return Written(std::string(text)); }
  static std::string Written(const QORUnicodeString& text) { return host::Quoted(text.Utf8()); }
  static std::string Written(bool value) { return value ? "yes" : "no"; }
  static std::string Written(const QORMathVector& v) { return host::Concat(v.x, " ", v.y, " ", v.z); }
  static std::string Written(const QORMathPoint& p) { return Written(p - QORMathO); }
  static std::string Written(const QORMathVector2D& v) { return host::Concat(v.x, " ", v.y); }
  static std::string Written(const QORMathPoint2D& p) { return Written(p - QORMathPoint2D()); }
  static std::string WrittenObject(QORBaseUnknown* object);
  template <std::derived_from<QORBaseUnknown> T>
  static std::string Written(T* object) {
    return WrittenObject(object);
  }
  template <class T>
  static std::string Written(const QORHandle<T>& object) {
    return WrittenObject(object);
  }
  template <class Number>
  requires std::is_arithmetic_v<Number>
  static std::string Written(Number number) { return host::FormatNumber(static_cast<double>(number)); }
  template <class T>
  static std::string Written(const std::vector<T>& items) {
    std::vector<std::string> words;
    for (const T& item : items) words.push_back(Written(item));
    return Written(host::Join(words, " "));
  }

  std::vector<Fact> facts_;
};

// A constant of one of these types enters its function. None of the functions may change the model.

// Adds what it knows of a feature. Describers of lower rank come first.
struct Describer {
  Describer(int rank, void (*describe)(host::Feature&, Facts&));
};
// Adds facts that belong to no object, such as "command" and "selection".
struct SessionDescriber {
  explicit SessionDescriber(void (*describe)(Facts&));
};
// Knows objects by names other than their alias, such as "Plate.2/Bore/wall".
struct Namer {
  // The path of that name, or null after adding the names that it does know.
  QORPathElement_var (*find)(const std::string& name, std::vector<std::string>& known);
  // The name of the path, or nothing when it isn't one of this namer's.
  std::string (*name)(const QORPathElement& path);
};
struct Naming {
  explicit Naming(Namer namer);
};

Facts FactsOf(host::Feature& feature, bool withDetails = true);
Facts SessionFacts();
// Of several instances that show it, through the one in work.
QORPathElement_var PathInWork(host::Feature& feature);
// Null when nothing has that name.
QORPathElement_var TryFind(const std::string& name);
// The same, and then it adds all names that there are.
QORPathElement_var TryFind(const std::string& name, std::vector<std::string>& known);
// Raises host::Refusal, naming what there is.
QORPathElement_var Find(const std::string& name);
std::string NameOf(QORBaseUnknown* objectOrPath);

}  // namespace player
