/*
 * Holds the process-wide registry that says which class answers which interface on a late type,
 * and finds classes, factories and interfaces by name. Registrations put entries into TypeEntry
 * objects in order of rank. TypeEntry::Find goes through a type and its bases for the first entry
 * that fits, using an index that it rebuilds once the registry's version has changed, so whatever
 * changes entries or bases must raise that version. Names that were taken away are kept apart, in
 * the session.
 */
#include "component/Dictionary.h"

#include <algorithm>
#include <cstring>
#include <set>
#include <utility>

#include "component/Session.h"
#include "component/Text.h"

namespace host {
namespace {

template <class T>
using ByName = std::map<std::string, T, std::less<>>;

// Types sit in a map whose nodes don't move, so the TypeEntry references held by objects and
// metaclasses stay valid as more are added. The version starts at 1 and that of a new type at 0,
// which makes its first Find build the index.
struct Registry {
  std::vector<std::string> ambiguities;
  ByName<TypeEntry> types;
  ByName<QORMetaClass> classes;
  ByName<IID> interfaces;
  ByName<Dictionary::Factory> factories;
  std::unordered_map<const std::type_info*, QORMetaClass*> classOfType;
  unsigned version = 1;  // what was looked up before a further registration is forgotten
};

Registry& TheRegistry() {
  // Made at first use, so static initialisers can register in any order, and never deleted, so it
  // can still be used while other statics are destroyed.
  static Registry& registry = *new Registry;
  return registry;
}

struct AbsentComponents {
  std::set<std::string, std::less<>> names;
};

// Lower ranks first: entries for the registered interface itself come before inherited ones, then
// those for fewer types. (false, 1) precedes (false, 3), and both precede (true, 1).
auto Rank(const DictionaryEntry& entry) { return std::pair(entry.inherited, entry.extendedTypes); }

// Two entries of one class don't compete, nor do two that both carry a condition, since the object
// can decide between those.
bool AreAmbiguous(const DictionaryEntry& a, const DictionaryEntry& b) {
  return a.iid == b.iid && Rank(a) == Rank(b) && std::strcmp(a.className, b.className) != 0 &&
         !(a.answers && b.answers);
}

}  // namespace

void TypeEntry::SetBase(TypeEntry& base) {
  // A root that names itself as its base keeps none; otherwise IsKindOf and Depth would never end.
  if (&base != this) base_ = &base;
  ++TheRegistry().version;
}

bool TypeEntry::IsKindOf(std::string_view name) const { return name_ == name || (base_ && base_->IsKindOf(name)); }

const DictionaryEntry* TypeEntry::Find(const IID& iid, QORBaseUnknown* object) {
  // The exchange stores the current version and yields the old one. The index points into entry
  // vectors that an insertion can move, so it must be rebuilt before it is used again.
  if (std::exchange(fittingVersion_, TheRegistry().version) != TheRegistry().version) {
    fitting_.clear();
    // The type's own entries are collected before those of its bases, so they win whatever their
    // rank.
    for (const TypeEntry* type = this; type; type = type->base_)
      for (const DictionaryEntry& entry : type->entries_) fitting_[entry.iid].push_back(&entry);
  }
  const auto fitting = fitting_.find(iid);
  if (fitting == fitting_.end()) return nullptr;
  // An entry whose condition refuses this object is passed over, and the next one gets its chance.
  for (const DictionaryEntry* entry : fitting->second)
    if (!entry->answers || entry->answers(object)) return entry;
  return nullptr;
}

bool Dictionary::AddClass(QORMetaClass metaClass) {
  // The new class may lie nearer to objects whose class was already looked up, so those answers
  // are forgotten.
  TheRegistry().classOfType.clear();
  return TheRegistry().classes.emplace(metaClass.GetName(), std::move(metaClass)).second;
}

void Dictionary::AddEntry(std::string_view lateTypes, DictionaryEntry entry) {
  const std::vector<std::string> names = Split(lateTypes, " ");
  // Each entry carries the length of the whole list: "A B" gives 2 on both types, which ranks it
  // behind an entry made for A alone.
  entry.extendedTypes = names.size();
  AddInterfaceName(entry.interfaceName, entry.iid);
  for (const std::string& name : names) {
    std::vector<DictionaryEntry>& entries = Type(name).entries_;
    // upper_bound puts an entry behind its equals, so at equal rank the one registered first is
    // found first.
    entries.insert(std::ranges::upper_bound(entries, Rank(entry), {}, Rank), entry);
  }
  ++TheRegistry().version;
}

bool Dictionary::AddFactory(const char* className, Factory factory) {
  return TheRegistry().factories.emplace(className, factory).second;
}

bool Dictionary::AddInterfaceName(const char* name, const IID& iid) {
  return TheRegistry().interfaces.try_emplace(name, iid).second;
}

// An unknown name gets a new type without entries, so a type can be mentioned before anything is
// registered for it. TypeNames leaves such types out.
TypeEntry& Dictionary::Type(std::string_view name) {
  auto& types = TheRegistry().types;
  const auto found = types.find(name);
  return found != types.end() ? found->second : types.try_emplace(std::string(name), std::string(name)).first->second;
}

QORMetaClass& Dictionary::ClassOf(QORBaseUnknown& object) {
  // A reference to the cache slot, so the loop fills it for later objects of the same dynamic
  // type. At least one registered class must fit the object, because the result is dereferenced.
  QORMetaClass*& nearest = TheRegistry().classOfType[&typeid(object)];
  if (nearest) return *nearest;
  for (auto& [name, candidate] : TheRegistry().classes)
    if (QORMetaClass::SafeDownCast(&object, &candidate) &&
        (!nearest || candidate.Type().Depth() > nearest->Type().Depth()))
      nearest = &candidate;
  return *nearest;
}

QORMetaClass* Dictionary::ClassNamed(std::string_view name) {
  const auto found = TheRegistry().classes.find(name);
  return found == TheRegistry().classes.end() ? nullptr : &found->second;
}

IID Dictionary::InterfaceNamed(std::string_view name) {
  const auto found = TheRegistry().interfaces.find(name);
  // A name that wasn't registered still gets an identifier, made from the name itself.
  return found == TheRegistry().interfaces.end() ? IID::OfInterface(name) : found->second;
}

Dictionary::Factory Dictionary::FactoryOf(std::string_view className) {
  const auto found = TheRegistry().factories.find(className);
  return found != TheRegistry().factories.end() && IsComponentAvailable(className) ? found->second : nullptr;
}

std::vector<std::string> Dictionary::FactoryNames() {
  std::vector<std::string> names;
  for (const auto& [name, factory] : TheRegistry().factories) names.push_back(name);
  return names;
}

std::vector<std::string> Dictionary::TypeNames() {
  std::vector<std::string> names;
  for (const auto& [name, type] : TheRegistry().types)
    if (!type.entries_.empty()) names.push_back(name);
  return names;
}

void Dictionary::NoteAmbiguity(std::string text) { TheRegistry().ambiguities.push_back(std::move(text)); }

std::vector<std::string> Dictionary::Ambiguities() {
  std::vector<std::string> found = TheRegistry().ambiguities;
  for (const auto& [name, type] : TheRegistry().types)
    for (const DictionaryEntry& entry : type.entries_) {
      // The first entry for this interface is the one that Find tries first, so each later one is
      // compared with it. Compared with itself it has the same class name and isn't reported.
      const DictionaryEntry& best = *std::ranges::find(type.entries_, entry.iid, &DictionaryEntry::iid);
      if (AreAmbiguous(best, entry))
        found.push_back(
            Concat(best.className, " and ", entry.className, " both answer ", entry.interfaceName, " on ", name));
    }
  return found;
}

void SetComponentAvailable(std::string_view name, bool available) {
  auto& absent = InSession<AbsentComponents>().names;
  if (available)
    absent.erase(std::string(name));
  else
    absent.emplace(name);
}

// Also true for names that were never registered, as only absences are recorded.
bool IsComponentAvailable(std::string_view name) { return !InSession<AbsentComponents>().names.contains(name); }

}  // namespace host

QORMetaClass::QORMetaClass(const char* className, const char* base, DownCast downCast)
    : type_(host::Dictionary::Type(className)), downCast_(downCast) {
  // Constructing a metaclass already links the two types in the registry, and the base needn't
  // have been registered before.
  type_.SetBase(host::Dictionary::Type(base));
}

const char* QORMetaClass::GetName() const { return type_.Name(); }

void* QORMetaClass::SafeDownCast(QORBaseUnknown* object, QORMetaClass* to) {
  return object && to ? to->downCast_(object) : nullptr;
}
