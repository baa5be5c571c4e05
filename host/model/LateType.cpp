#include "model/LateType.h"

#include <algorithm>
#include <map>
#include <unordered_set>

#include "component/Dictionary.h"
#include "component/Text.h"
#include "model/Feature.h"

namespace host {
namespace {

template <class T>
auto& Declared() {
  static auto& byName = *new std::map<std::string_view, const T*>;
  return byName;
}

auto& AttributeNames() {
  static auto& names = *new std::unordered_set<std::string_view>;
  return names;
}

template <class T>
void Declare(const T& declared, const std::vector<const Key*>& keys, const char* sort) {
  for (const Key* key : keys) AttributeNames().insert(key->name);
  if (!Declared<T>().try_emplace(declared.Name(), &declared).second)
    Dictionary::NoteAmbiguity(Concat("two ", sort, " are called ", declared.Name()));
}

template <class T>
const T* FindDeclared(std::string_view name) {
  const auto found = Declared<T>().find(name);
  return found == Declared<T>().end() ? nullptr : found->second;
}

const Key* KeyNamed(const std::vector<const Key*>& keys, std::string_view name) {
  const auto found = std::ranges::find_if(keys, [&](const Key* key) { return key->name == name; });
  return found == keys.end() ? nullptr : *found;
}

}  // namespace

const LateType FeatureType{{.name = "QORFeature", .keys = {&OwnName, &Alias}}};

LateType::LateType(Declaration declaration) : declared_(std::move(declaration)) {
  Declare(*this, declared_.keys, "late types");
}

const LateType* LateType::Named(std::string_view name) { return FindDeclared<LateType>(name); }

bool LateType::IsAttributeOfAny(std::string_view name) { return AttributeNames().contains(name); }

const LateType* LateType::Base() const {
  return this == &FeatureType ? nullptr : declared_.base ? declared_.base : &FeatureType;
}

bool LateType::IsKindOf(const LateType& other) const {
  for (const LateType* each = this; each; each = each->declared_.base)
    if (each == &other) return true;
  return &other == &FeatureType;
}

const Key* LateType::FindKey(std::string_view name) const {
  const Key* key = KeyNamed(declared_.keys, name);
  return key || !Base() ? key : Base()->FindKey(name);
}

bool LateType::HasChildren() const {
  return std::ranges::count(declared_.keys, Key::Sort::Children, &Key::sort) > 0 || (Base() && Base()->HasChildren());
}

// Entered at its first use: the base may be defined in a file whose statics come later.
TypeEntry& LateType::Entry() const {
  if (entry_) return *entry_;
  entry_ = &Dictionary::Type(Name());
  if (Base()) entry_->SetBase(Base()->Entry());
  return *entry_;
}

Block::Block(const char* name, std::vector<const Key*> keys) : name_(name), keys_(std::move(keys)) {
  Declare(*this, keys_, "blocks");
}

const Block* Block::Named(std::string_view name) { return FindDeclared<Block>(name); }

const Key* Block::FindKey(std::string_view name) const { return KeyNamed(keys_, name); }

}  // namespace host
