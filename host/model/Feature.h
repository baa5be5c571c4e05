#pragma once

#include <cstdint>
#include <memory_resource>
#include <ranges>
#include <set>
#include <span>
#include <string_view>

#include "component/Handle.h"
#include "model/LateType.h"

class QORDocument;

namespace host {

inline constexpr Attribute<QORUnicodeString> OwnName{"OwnName"};
inline constexpr Attribute<QORUnicodeString> Alias{"Alias"};

// All that lasts in the host. Its document keeps it until it closes, so a plain pointer is its handle. Once deleted it
// is a null object: it reads as defaults and ignores writes, until an undo brings it back.
class Feature final : public virtual QORBaseUnknown {
public:
  // One link that leads here.
  struct Pointer {
    Feature* from;
    const Key* key;
    unsigned number;  // of `from`
    bool operator<(const Pointer& other) const;
  };
  using PointerRange = std::ranges::subrange<std::pmr::multiset<Pointer>::const_iterator>;

  static Feature& Create(QORDocument& document, const LateType& type);
  // The live feature behind any interface, or null. `ReadBy` gives the drawing where `Of` gives its annotation.
  static Feature* Of(QORBaseUnknown* object, const LateType& type = FeatureType);
  static Feature* ReadBy(QORBaseUnknown* object, const LateType& type = FeatureType);

  const LateType& Type() const { return type_; }
  bool Is(const LateType& type) const { return type_.IsKindOf(type); }
  unsigned Number() const { return number_; }
  // Null once the document has closed.
  QORDocument* Document() const { return document_; }
  Feature* Father() const { return father_; }
  // The nearest father of that type.
  Feature* Ancestor(const LateType& type) const;
  QORUnicodeString Name() const;
  QORUnicodeString DisplayName() const;
  // Gives it the next free alias of the document: "Text" becomes "Text.3".
  void NameAfter(const QORUnicodeString& stem);

  template <class T>
  T Get(const Attribute<T>& key) const {
    const Value* value = Find(key);
    return value ? Stored<T>::Unpack(*value) : key.Default();
  }
  template <class T>
  void Set(const Attribute<T>& key, const std::type_identity_t<T>& value) {
    Value packed = Stored<T>::Pack(value);
    Write(key, AreSame(packed, Stored<T>::Pack(key.Default())) ? Value() : std::move(packed));
  }
  Feature* Get(const LinkKey& key) const;
  void Set(const LinkKey& key, Feature* target);

  // Places count from 0. `Items` is valid until the list is written; `Get` is a copy.
  std::span<Feature* const> Items(const ListKey& key) const;
  Features Get(const ListKey& key) const;
  // Records only the items that differ.
  void Set(const ListKey& key, const Features& items);
  // A child that has another father moves here; one that is here already stays where it is.
  void Insert(const ListKey& key, std::size_t place, Feature* item);
  void Append(const ListKey& key, Feature* item) { Insert(key, Items(key).size(), item); }
  void EraseAt(const ListKey& key, std::size_t place);
  bool Erase(const ListKey& key, Feature* item);

  // The declaration of that name in the late type or an added block, whether or not it holds a value.
  const Key* FindKey(std::string_view name) const;
  void AddBlock(const Block& block);
  void RemoveBlock(const Block& block);
  bool HasBlock(const Block& block) const;

  // For callers who have a key of unknown sort. Null and nothing stand for the default.
  const Value* Find(const Key& key) const;
  void Write(const Key& key, Value value);
  const auto& Attributes() const { return attributes_; }

  // The links that lead here, by the names of their keys and then oldest first; or those of one name, which are found
  // without a look at the thousands of another.
  PointerRange Pointers(const char* keyName = nullptr) const;
  // Who points here, each once and oldest first; those who do it through one key.
  Features PointedAtBy(const char* keyName = nullptr) const;
  Features PointedAtBy(const Key& key) const;
  // Children and parts.
  Features Owned() const;

  // Deletes it with its children and parts; links to it become empty.
  void Remove();
  // A raw copy without father: values, own copies of children and parts, and links that point where these do.
  Feature& Copy(QORDocument& target) const;
  void Announce(Change change);

  // Brings its inputs, itself and its children up to date. May raise QORError.
  void Update();
  void SetUpToDate(bool upToDate);
  // Updates what has changed since the last call and all that depends on it; what can't be updated stays as it is.
  static void UpdateChanged();
  // After an undo, a redo or a roll-back: finds out now that what came back is up to date, so that the next act
  // needn't. It changes nothing: what is not up to date goes on waiting.
  static void CheckRestored();
  // Goes on with every change to any document, undo and redo included.
  static std::uint64_t Clock();

protected:
  TypeEntry& DictionaryType() override { return type_.Entry(); }
  QORBaseUnknown* Delegate() override;
  QORBaseUnknown* Principal() override;

private:
  friend class Journal;
  friend class ::QORDocument;
  struct Slot {
    const Key* key;
    Value value;
  };

  Feature(QORDocument& document, const LateType& type);

  // The three changes that the journal records. Each is its own reverse.
  void SwapValue(const Key& key, Value& other);
  // False when the item wasn't there to leave.
  bool SwapItem(const Key& key, std::size_t& place, Feature* item, bool enters);
  void SwapLife();

  Value& SlotOf(const Key& key);
  void Tie(const Key& key, Feature* target, bool tied);
  void DropLink(const Key& key, Feature* target);
  void DropLinksToClosed();
  static bool IsClosed(const Feature* feature) { return feature && !feature->document_; }
  void LeaveFather();
  template <class Visit>
  void ForEachLink(Visit visit) const {
    for (const Slot& slot : attributes_) {
      if (auto* target = std::get_if<Feature*>(&slot.value)) visit(*slot.key, *target);
      if (auto* items = std::get_if<Features>(&slot.value))
        for (Feature* item : *items)
          if (item) visit(*slot.key, item);
    }
  }

  void Stamp();
  void Enlist();
  bool IsShallowInput(const Feature& input) const;
  std::uint64_t ChangeSeenIn(const Feature& input) const;
  void UpdateWithInputs(std::uint64_t pass);
  void UpdateWithChildren(std::uint64_t pass);
  static void ForgetChanged(const QORDocument& document);

  const LateType& type_;
  QORDocument* document_;
  Feature* father_ = nullptr;
  std::vector<Slot> attributes_;
  std::pmr::multiset<Pointer> pointers_;
  std::uint64_t written_ = 0;  // by more than a name or a block
  std::uint64_t changed_ = 0;  // itself, or anything that it depends on
  std::uint64_t updated_ = 0;
  std::uint64_t visited_ = 0;
  unsigned number_;
  unsigned deepPointers_ = 0;  // from those to whom it is no shallow input
  bool enlisted_ = false;
  bool removing_ = false;
};

// Base of the host's interfaces on a feature: it holds nothing but the feature that it reads.
class FeatureView : public virtual QORBaseUnknown {
protected:
  Feature& Self() const { return *static_cast<Feature*>(dynamic_cast<void*>(GetImpl(1))); }
};

}  // namespace host
