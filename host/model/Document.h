#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "component/Components.h"

namespace host {
class Feature;
class LateType;
}  // namespace host

QOR_HANDLE(QORDocument)

// Holds features, through its one container. Late type "QORDocument", and a kind of its own kind.
class QORDocument : public QORObject {
public:
  // What happens in catalogues and on the clipboard is never undone.
  enum Recording { Journaled, OutsideJournal };

  // Kinds: "QORPart", "QORProduct", "QORProcess", "QOR3DD". The session keeps the document until it is closed.
  static QORDocument& Create(std::string kind, QORUnicodeString storageName, Recording recording = Journaled);
  static std::vector<QORDocument*> All();
  static std::vector<QORDocument*> AllJournaled();
  // The document of a feature, of a container or of the document itself; null for anything else.
  static QORDocument* Of(QORBaseUnknown* object);
  // The document's features become null objects. The undo history of the other documents stays.
  void Close();
  bool IsJournaled() const { return recording_ == Journaled; }

  const char* GetDocumentKind() const { return kind_.c_str(); }
  QORUnicodeString GetStorageName() const { return storageName_; }
  QORUnicodeString GetDisplayName() const;
  int IsAKindOf(const char* name) override;

  // Late type "QORContainer"; that of a part has the derived type "QORPartContainer".
  QORBaseUnknown* Container() const { return container_; }
  // The first root is what the editor shows.
  const std::vector<host::Feature*>& Roots() const { return roots_; }
  void AddRoot(host::Feature& root) { roots_.push_back(&root); }
  // In the order of creation, deleted ones included.
  const std::vector<host::Feature*>& AllFeatures() const { return features_; }

  // The live ones of exactly that type, oldest first, without a look at the others.
  std::vector<host::Feature*> FeaturesOfType(const host::LateType& type) const;

  // The same with the types that derive from it.
  std::vector<host::Feature*> FeaturesOfKind(const host::LateType& type) const;

  // The live ones, oldest first.
  std::vector<host::Feature*> FeaturesWithAlias(const QORUnicodeString& alias) const;
  // "Text" gives "Text.3" when "Text.2" is the highest in use.
  QORUnicodeString NextAlias(const QORUnicodeString& stem) const;
  // Every live feature with all that it holds, a line each: equal dumps are equal documents.
  std::vector<std::string> Dump() const;

private:
  friend class host::Feature;
  QORDocument(std::string kind, QORUnicodeString storageName, Recording recording);
  void NoteAlias(host::Feature& feature, const QORUnicodeString& alias, bool inUse);

  std::string kind_;
  QORUnicodeString storageName_;
  Recording recording_;
  QORBaseUnknown_var container_;
  std::vector<host::Feature*> roots_;
  std::vector<host::Feature*> features_;  // one reference each
  std::map<const host::LateType*, std::vector<host::Feature*>> featuresByType_;
  std::map<std::pair<std::wstring, unsigned>, host::Feature*> featuresByAlias_;  // and by number
  std::map<std::wstring, std::multiset<int>> aliasNumbers_;                      // by stem
};
