#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "component/Unknown.h"

// What a registration line says of a class.
class QORMetaClass {
public:
  using DownCast = void* (*)(QORBaseUnknown*);

  QORMetaClass(const char* className, const char* base, DownCast downCast);

  const char* GetName() const;
  host::TypeEntry& Type() const { return type_; }

  static void* SafeDownCast(QORBaseUnknown* object, QORMetaClass* to);

private:
  host::TypeEntry& type_;
  DownCast downCast_;
};

namespace host {

// "Objects of this late type answer this interface through this creator."
struct DictionaryEntry {
  void* Make(QORBaseUnknown* object, QORBaseUnknown* read) const { return upCast(create(object, read)); }

  const char* className;
  IID iid;
  const char* interfaceName;
  void* (*create)(QORBaseUnknown* object, QORBaseUnknown* read);
  void* (*upCast)(void*);            // from the interface that was registered to this one
  bool (*answers)(QORBaseUnknown*);  // null: always
  bool inherited;                    // the class registered an interface that derives from this one
  std::size_t extendedTypes = 0;
};

// A late type or class, with the interfaces that its objects answer.
class TypeEntry {
public:
  explicit TypeEntry(std::string name) : name_(std::move(name)) {}

  const char* Name() const { return name_.c_str(); }
  const TypeEntry* Base() const { return base_; }
  void SetBase(TypeEntry& base);
  bool IsKindOf(std::string_view name) const;
  int Depth() const { return base_ ? base_->Depth() + 1 : 0; }
  const DictionaryEntry* Find(const IID& iid, QORBaseUnknown* object);

private:
  friend class Dictionary;
  struct Hash {
    std::size_t operator()(const IID& iid) const { return iid.high ^ iid.low; }
  };

  std::string name_;
  TypeEntry* base_ = nullptr;
  std::vector<DictionaryEntry> entries_;  // the most special first
  std::unordered_map<IID, std::vector<const DictionaryEntry*>, Hash> fitting_;
  unsigned fittingVersion_ = 0;
};

// The one registry of the process: classes, late types, interfaces and the factories of commands.
class Dictionary {
public:
  using Factory = QORBaseUnknown* (*)(void* argument);

  static bool AddClass(QORMetaClass metaClass);
  static void AddEntry(std::string_view lateTypes, DictionaryEntry entry);
  static bool AddFactory(const char* className, Factory factory);
  static bool AddInterfaceName(const char* name, const IID& iid);

  static TypeEntry& Type(std::string_view name);
  // The most derived registered class of the object.
  static QORMetaClass& ClassOf(QORBaseUnknown& object);
  static QORMetaClass* ClassNamed(std::string_view name);
  static IID InterfaceNamed(std::string_view name);
  // Null when there is none, or when it was taken away.
  static Factory FactoryOf(std::string_view className);
  static std::vector<std::string> FactoryNames();
  // The late types that answer something, components among them.
  static std::vector<std::string> TypeNames();

  static void NoteAmbiguity(std::string text);
  // Entries and names between which only the order of loading could decide.
  static std::vector<std::string> Ambiguities();
};

// Components, numbered services and commands that a test has taken away, to walk the callers' other road.
void SetComponentAvailable(std::string_view name, bool available);
bool IsComponentAvailable(std::string_view name);

}  // namespace host
