// The host saves no parts, so a description keeps a copy of the document of its object, as an archive.

#include "model/CatalogDocument.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "component/Catalogues.h"
#include "component/Files.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "component/Uuid.h"
#include "model/Archive.h"
#include "model/Copies.h"
#include "model/Document.h"

namespace host {
namespace {

namespace files = std::filesystem;

constexpr const char* CatalogKind = "QORCatalog";

constexpr ChildrenKey Families{"Families"}, Keywords{"Keywords"}, Descriptions{"Descriptions"};
// A family of its own beside the list above, so FindFamily doesn't come across it.
constexpr PartKey RootEntry{"RootEntry"};
constexpr Attribute<int> FamilyKind{"Type"}, KeywordFlag{"Flag"};
// Shares its name with FamilyKind. That works because keys are told apart by address, and an
// archive looks a name up among the keys of the feature's own type.
constexpr Attribute<QORUnicodeString> KeywordKind{"Type"};
constexpr Attribute<Texts> KeywordValues{"Values"};  // in the order of the family's keywords
constexpr LinkKey Described{"Described"};            // what lies in the catalogue itself
constexpr Attribute<QORUnicodeString> DocumentName{"Document"}, DocumentCopy{"DocumentCopy"};
// The default of -1 becomes the largest index when it is cast to an unsigned type, so CopiedObject
// finds nothing there.
constexpr Attribute<int> ObjectPlace{"ObjectPlace", -1}, AssociatedPlace{"AssociatedPlace", -1};  // in that copy
// Numbers name the features themselves, but only in the run that gave them out.
constexpr Attribute<QORUnicodeString> Run{"Run"};
constexpr Attribute<int> ObjectNumber{"ObjectNumber"}, AssociatedNumber{"AssociatedNumber"};

const LateType ChapterType{{.name = "QORCatalogChapter", .keys = {&Families, &RootEntry}}};
const LateType FamilyType{{.name = "QORCatalogFamily", .keys = {&FamilyKind, &Keywords, &Descriptions}}};
const LateType KeywordType{{.name = "QORCatalogKeyword", .keys = {&KeywordKind, &KeywordFlag}}};
const LateType DescriptionType{{.name = "QORCatalogDescription",
                                .keys = {&KeywordValues, &Described, &DocumentName, &DocumentCopy, &ObjectPlace,
                                         &AssociatedPlace, &Run, &ObjectNumber, &AssociatedNumber}}};

// What the session knows of its open catalogues. OpenCatalog and Remove count the holders, SaveAs
// compares with the stored text, and CopiedObject fills the copies.
struct Catalogs {
  struct Holding {
    QORDocument_var document;  // the end of the session closes it under its holders
    int holders = 0;
    std::optional<std::string> asStored;  // its file when it was opened or saved; nothing when there was none
    std::map<const Feature*, QORDocument_var> copies;  // by description, once they are loaded
  };
  std::map<QORDocument*, Holding> open;
  // Written into each description that keeps a copy. Another value there means that its numbers
  // come from another session and mustn't be looked up.
  const QORUnicodeString run = QORNewUuid();
};

// Doesn't look for an equal name. Families and keywords are checked by their callers, while
// descriptions may share one.
Feature& AddNamed(Feature& father, const ChildrenKey& key, const LateType& type, const QORUnicodeString& name) {
  Feature& child = Feature::Create(*father.Document(), type);
  child.Set(OwnName, name);
  father.Append(key, &child);
  return child;
}

Feature* ChildNamed(const Feature& father, const ChildrenKey& key, const QORUnicodeString& name) {
  const auto children = father.Items(key);
  const auto found = std::ranges::find(children, name, &Feature::Name);
  return found == children.end() ? nullptr : *found;
}

// The original that a description was made from, if it is still open in this run; null otherwise.
Feature* LiveObject(const Feature& description, const Attribute<int>& number) {
  if (description.Get(Run) != InSession<Catalogs>().run) return nullptr;
  // Undoes the cast to int in KeepCopy: 3000000000 is stored as -1294967296 and comes back as it
  // was.
  const auto wanted = static_cast<unsigned>(description.Get(number));
  for (const QORDocument* document : QORDocument::All()) {
    // The binary search needs the features of every document to be in ascending order of their
    // numbers.
    const auto found = std::ranges::lower_bound(document->AllFeatures(), wanted, {}, &Feature::Number);
    if (found != document->AllFeatures().end() && (*found)->Number() == wanted) return Feature::Of(*found);
  }
  return nullptr;
}

Feature* CopiedObject(const Feature& description, const Attribute<int>& place) {
  // A reference into the map, so the document loaded below stays there for later calls until
  // Remove closes it. If loading fails it stays null, and the next call tries again.
  QORDocument_var& copy = InSession<Catalogs>().open[description.Document()].copies[&description];
  if (!copy) copy = DocumentFromArchive(description.Get(DocumentCopy).Utf8(), description.Get(DocumentName));
  // A place in the archive is used as a place in the copy, which works because Reader creates the
  // features in the order of their lines.
  const auto index = static_cast<std::size_t>(description.Get(place));
  return copy && index < copy->AllFeatures().size() ? copy->AllFeatures()[index] : nullptr;
}

// The document, oldest first, but of all that the object's father holds only what the object leads to: a note leaves
// the other annotations of its set behind.
Features WithoutSiblings(Feature& object) {
  std::set<Feature*> kept;
  // Starting from the roots as well keeps them in the result, as ArchiveOf requires.
  Features reached = object.Document()->Roots();
  for (reached.push_back(&object); !reached.empty();) {
    Feature* feature = reached.back();
    reached.pop_back();
    // The father isn't followed here, since its list would bring in all siblings. It is added
    // below without its attributes being walked.
    if (!feature || feature->Document() != object.Document() || feature == object.Father()) continue;
    // Each feature is followed once, so rings of links come to an end.
    if (!kept.insert(feature).second) continue;
    for (const auto& [key, value] : feature->Attributes())
      std::ranges::copy(TargetsOf(value), std::back_inserter(reached));
  }
  // Adds the fathers up to the top without following what they hold. From a set with the notes A,
  // B and C, object B keeps B and the set, but not A and C unless something else leads to them.
  // The climb can stop at a father that is already in, because that one gets its own climb or had
  // it. It runs over a copy because kept grows meanwhile.
  for (Feature* feature : Features(kept.begin(), kept.end()))
    while (feature->Father() && kept.insert(feature->Father()).second) feature = feature->Father();
  Features features(kept.begin(), kept.end());
  // The set is ordered by address, which says nothing about age.
  std::ranges::sort(features, {}, &Feature::Number);
  return features;
}

// Stores the archive together with two ways to find the object again: its number for this run, and
// its place in the copy for later ones. With an associated object the whole document is kept, as
// that object may be a sibling or one that nothing leads to.
void KeepCopy(Feature& description, Feature& object, Feature* associated) {
  const Features features = associated ? LiveFeaturesOf(*object.Document()) : WithoutSiblings(object);
  // A feature that isn't in the list gets the list's size, one past the last place, for which
  // CopiedObject gives null.
  const auto placeOf = [&](Feature* each) {
    return static_cast<int>(std::ranges::find(features, each) - features.begin());
  };
  description.Set(DocumentName, object.Document()->GetStorageName());
  description.Set(DocumentCopy, ArchiveOf(*object.Document(), features));
  description.Set(Run, InSession<Catalogs>().run);
  description.Set(ObjectNumber, static_cast<int>(object.Number()));
  description.Set(ObjectPlace, placeOf(&object));
  // Synchronize looks this number up again, so 0 has to be one that no feature bears.
  description.Set(AssociatedNumber, associated ? static_cast<int>(associated->Number()) : 0);
  description.Set(AssociatedPlace, associated ? placeOf(associated) : -1);
}

// Fills in the complaint and always fails, so that callers can return its result directly.
HRESULT Complain(const char* key, const QORUnicodeString& path, QORUnicodeString& complaint,
                 const std::error_code& reason = {}) {
  const QORUnicodeString parameters[] = {path, reason.message()};
  complaint = QORMsgCatalog::BuildMessage(CatalogKind, key, parameters, 2);
  return E_FAIL;
}

// Exists in memory only until SaveAs writes it. The chapter is named after the file without folder
// and extension: "parts/Screws.txt" gives "Screws".
QORDocument& EmptyCatalog(const QORUnicodeString& path) {
  QORDocument& catalog = QORDocument::Create(CatalogKind, path, QORDocument::OutsideJournal);
  Feature& chapter = Feature::Create(catalog, ChapterType);
  chapter.Set(OwnName, files::path(path.Utf8()).stem().string());
  chapter.Set(RootEntry, &Feature::Create(catalog, FamilyType));
  catalog.AddRoot(chapter);
  return catalog;
}

// Null also for a whole archive whose first root is no chapter. The fault then keeps the value
// that the caller gave it, because a successful reading doesn't touch it.
QORDocument* CatalogFromText(const std::string& text, const QORUnicodeString& path, ArchiveFault& fault) {
  QORDocument* catalog = DocumentFromArchive(text, path, &fault);
  if (!catalog || (!catalog->Roots().empty() && catalog->Roots().front()->Is(ChapterType))) return catalog;
  catalog->Close();
  return nullptr;
}

}  // namespace

class CatalogChapterView : public FeatureView, public QORICatalogChapter {
public:
  QORUnicodeString GetName() override { return Self().Name(); }
  HRESULT GetRootEntry(QORICatalogFamily** entry) override { return Give(entry, Self().Get(RootEntry)); }

  HRESULT FindFamily(const QORUnicodeString& name, QORICatalogFamily** family) override {
    return Give(family, ChildNamed(Self(), Families, name));
  }

  HRESULT CreateFamily(const QORUnicodeString& name, int type, QORICatalogFamily** family) override {
    // A second family of the same name could never be found, as ChildNamed stops at the first.
    if (IsNull() || ChildNamed(Self(), Families, name)) return E_FAIL;
    Feature& made = AddNamed(Self(), Families, FamilyType, name);
    made.Set(FamilyKind, type);
    return Give(family, &made);
  }
};
QOR_EXTENSION(CatalogChapterView, "QORCatalogChapter", QORICatalogChapter)

class CatalogFamilyView : public FeatureView, public QORICatalogFamily {
public:
  HRESULT AddDescription(QORILinkableObject* linkable, QORICatalogDescription** description) override {
    Feature* object = Feature::Of(linkable);
    if (!object || IsNull()) return E_FAIL;
    Feature& made = AddNamed(Self(), Descriptions, DescriptionType, object->DisplayName());
    // What lies in the catalogue itself is saved with it, so a link will do. A link to another
    // document would be left out of the archive, hence the copy.
    object->Document() == Self().Document() ? made.Set(Described, object) : KeepCopy(made, *object, nullptr);
    return Give(description, &made);
  }

  QORListValQORICatalogDescription_var GetDescriptions() override {
    return {Self().Items(Descriptions).begin(), Self().Items(Descriptions).end()};
  }

  HRESULT FindKeyword(const QORUnicodeString& name, QORICatalogKeyword** keyword) override {
    return Give(keyword, ChildNamed(Self(), Keywords, name));
  }

  // New keywords go to the end of the list. Values are stored by place, so those already written
  // still belong to their keywords.
  HRESULT CreateKeyword(const QORUnicodeString& name, const QORUnicodeString& type,
                        QORICatalogKeyword** keyword) override {
    if (IsNull() || ChildNamed(Self(), Keywords, name)) return E_FAIL;
    Feature& made = AddNamed(Self(), Keywords, KeywordType, name);
    made.Set(KeywordKind, type);
    return Give(keyword, &made);
  }
};
QOR_EXTENSION(CatalogFamilyView, "QORCatalogFamily", QORICatalogFamily)

class CatalogKeywordView : public FeatureView, public QORICatalogKeyword {
public:
  HRESULT SetFlag(int flag) override {
    Self().Set(KeywordFlag, flag);
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(CatalogKeywordView, "QORCatalogKeyword", QORICatalogKeyword)

class CatalogDescriptionView : public FeatureView, public QORICatalogDescription {
public:
  QORUnicodeString GetName() override { return Self().Name(); }
  QORDocument* GetDocument() override { return Self().Document(); }
  HRESULT GetChapter(QORICatalogChapter** chapter) override { return Give(chapter, Self().Ancestor(ChapterType)); }

  HRESULT SetName(const QORUnicodeString& name) override {
    Self().Set(OwnName, name);
    return OkIf(!IsNull());
  }

  // Without a copy, the object is linked within the catalogue. Otherwise the open original comes
  // first, so that its present state shows, and the copy serves once the original is gone or the
  // run is another.
  HRESULT GetDescribedObject(IUnknown** object) override {
    if (!Self().Find(DocumentCopy)) return Give(object, Self().Get(Described));
    return Give(object, Live() ? Live() : CopiedObject(Self(), ObjectPlace));
  }

  HRESULT GetDocumentReference(QORUnicodeString& documentName) override {
    return Self().Find(DocumentName) ? GiveValue(&documentName, Self().Get(DocumentName)) : E_FAIL;
  }

  HRESULT SetAssociatedObject(IUnknown* object) override {
    Feature* associated = Feature::Of(object);
    // The copy is taken anew from the original, so that has to be open still. Both objects must
    // lie in the same document because only one is archived.
    if (!Live() || !associated || associated->Document() != Live()->Document()) return E_FAIL;
    KeepCopy(Self(), *Live(), associated);
    return S_OK;
  }

  // Takes the copy again from the present state of the original. If the associated object is gone,
  // the lookup gives null, and the copy shrinks to what WithoutSiblings keeps.
  HRESULT Synchronize() override {
    if (Live()) KeepCopy(Self(), *Live(), LiveObject(Self(), AssociatedNumber));
    return OkIf(Live());
  }

  HRESULT SetKeywordValue(const QORUnicodeString& keyword, const QORUnicodeString& text) override {
    const std::optional<std::size_t> place = PlaceOf(keyword);
    if (!place) return E_FAIL;
    Texts values = Self().Get(KeywordValues);
    // Fills the gap with empty texts and never cuts: with one value stored, writing the third
    // keyword makes the list three long with an empty second entry.
    values.resize(std::max(values.size(), *place + 1));
    values[*place] = text;
    Self().Set(KeywordValues, values);
    return S_OK;
  }

  QORUnicodeString GetKeywordValue(const QORUnicodeString& keyword) override {
    const Texts values = Self().Get(KeywordValues);
    // An unknown keyword gets a place past the end and so reads as empty, like a known one that
    // has no value yet.
    const std::size_t place = PlaceOf(keyword).value_or(values.size());
    return place < values.size() ? values[place] : QORUnicodeString();
  }

private:
  Feature* Live() const { return LiveObject(Self(), ObjectNumber); }

  // The keywords belong to the family, which is the description's father, and the values follow
  // their order.
  std::optional<std::size_t> PlaceOf(const QORUnicodeString& keyword) const {
    const Features keywords = Self().Father() ? Self().Father()->Get(Keywords) : Features();
    const auto found = std::ranges::find(keywords, keyword, &Feature::Name);
    return found == keywords.end() ? std::nullopt : std::optional<std::size_t>(found - keywords.begin());
  }
};
QOR_EXTENSION(CatalogDescriptionView, "QORCatalogDescription", QORICatalogDescription)

}  // namespace host

using namespace host;

// Every success counts one more holder and needs its own call of Remove.
HRESULT QORDocumentServices::OpenCatalog(const QORUnicodeString& path, IfMissing ifMissing, QORDocument** catalog,
                                         QORUnicodeString& complaint) {
  std::optional<std::string> text;
  if (const std::error_code error = LoadFile(path.Utf8(), text)) return Complain("Unreachable", path, complaint, error);
  auto& open = InSession<Catalogs>().open;
  // An open catalogue is shared only while the file still holds what it held when that one was
  // opened or last saved. If the file has changed since, a second document is opened beside the
  // first. One that was never stored is shared as long as there is no file.
  const auto held = std::ranges::find_if(
      open, [&](const auto& each) { return each.first->GetStorageName() == path && each.second.asStored == text; });
  if (held == open.end() && !text && ifMissing == Fail) return Complain("Missing", path, complaint);
  // Stands for a whole archive that is no catalogue, where CatalogFromText gives null without
  // setting a fault.
  ArchiveFault fault = ArchiveFault::Damaged;
  QORDocument* document = held != open.end() ? held->first
                          : text             ? CatalogFromText(*text, path, fault)
                                             : &EmptyCatalog(path);
  if (!document) return Complain(fault == ArchiveFault::Damaged ? "Unreadable" : "OfOtherVersion", path, complaint);
  // Makes the entry for a newly opened document, with no holders yet. For a shared one the two
  // assignments change nothing.
  Catalogs::Holding& holding = open[document];
  holding.document = document;
  holding.asStored = std::move(text);
  ++holding.holders;
  return GiveValue(catalog, document);
}

// Overwrites the catalogue's own file only if that is as it was last seen. Opened with text A and
// since rewritten as B by someone else, it is left alone, and the result is Outdated. Another path
// is written without this comparison.
HRESULT QORDocumentServices::SaveAs(QORDocument& catalog, const QORUnicodeString& path, QORUnicodeString& complaint) {
  std::optional<std::string>& asStored = InSession<Catalogs>().open[&catalog].asStored;
  const std::string text = ArchiveOf(catalog);
  bool isOutdated = false;
  const std::error_code error = ReviseFile(path.Utf8(), [&](const std::optional<std::string>& present) {
    isOutdated = path == catalog.GetStorageName() && present != asStored;
    // Nothing is handed over for writing when the file is outdated or already holds this very
    // text.
    return isOutdated || present == text ? std::nullopt : std::optional(text);
  });
  if (error) return Complain("Unwritable", path, complaint, error);
  // The comma drops the E_FAIL of Complain, so that callers can tell this case from other
  // failures.
  if (isOutdated) return Complain("Outdated", path, complaint), Outdated;
  asStored = text;
  return S_OK;
}

HRESULT QORDocumentServices::Remove(QORDocument& catalog) {
  auto& open = InSession<Catalogs>().open;
  const auto held = open.find(&catalog);
  // Fails for a catalogue that isn't open, and succeeds without closing while others still hold
  // it.
  if (held == open.end() || --held->second.holders > 0) return OkIf(held != open.end());
  // The copies are known only to this entry, so they have to be closed before it is erased. A null
  // one is a copy that couldn't be loaded.
  for (const auto& [description, copy] : held->second.copies)
    if (copy) copy->Close();
  catalog.Close();
  open.erase(&catalog);
  return S_OK;
}

HRESULT QOROpenCatalog::Open(const QORUnicodeString& path, QORDocumentServices::IfMissing ifMissing,
                             QORUnicodeString& complaint) {
  // The former catalogue goes first, even if the new one then fails to open. When this was its
  // only holder, changes that weren't saved are lost, also on opening the same path again.
  Close();
  return QORDocumentServices::OpenCatalog(path, ifMissing, &document_, complaint);
}

void QOROpenCatalog::Close() {
  // The pointer is cleared before the call, so closing twice gives up the hold only once.
  if (document_) QORDocumentServices::Remove(*std::exchange(document_, nullptr));
}

// Taking the first root without a check is possible because EmptyCatalog adds a chapter there and
// CatalogFromText turns away anything else.
QORICatalogChapter_var QOROpenCatalog::Chapter() const { return document_ ? document_->Roots().front() : nullptr; }
