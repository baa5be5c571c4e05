/*
 * Keeps the attributes of features and the links between them in step, so that the journal can
 * reverse a change. Public writes such as Write, Insert, EraseAt and Remove first turn away what
 * would change nothing, then go through SwapValue, SwapItem or SwapLife and record the result.
 * Those three call Tie, which keeps the pointers_ and father_ of a target in line with the slots
 * that lead to it. A deleted feature is untied from its targets, but the links left in its slots
 * stay there, so that the same swap can bring it back.
 */
#include "model/Feature.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <numeric>

#include "component/Session.h"
#include "component/Text.h"
#include "model/Document.h"
#include "model/Journal.h"
#include "model/Watcher.h"

namespace host {
namespace {

constexpr Attribute<Texts> Blocks{"Blocks"};

// What rounding leaves is no change, else a move there and back would be an undo step. Equal bits count too, so that
// writing a NaN over itself is none either.
bool AreSame(double a, double b) {
  // The margin is absolute up to 1 and relative above: at 1000 it is 1e-9, so 1000 and
  // 1000.0000000005 count as the same.
  constexpr double Rounding = 1e-12;
  return std::abs(a - b) <= Rounding * std::max({1.0, std::abs(a), std::abs(b)}) || std::memcmp(&a, &b, sizeof a) == 0;
}

// Pointers lie close together, so that a walk along thousands of them stays within the processor's caches.
std::pmr::memory_resource* PointerMemory() {
  // Never deleted, so that it outlives any feature that still holds memory from it at exit. It
  // takes no locks: linking features from two threads at once would corrupt it.
  static auto* const pool = new std::pmr::unsynchronized_pool_resource;
  return pool;
}

Feature* Live(Feature* feature) { return feature && !feature->IsNull() ? feature : nullptr; }

Feature* AsFeature(QORBaseUnknown* object, const LateType& type) {
  if (typeid(*object) != typeid(Feature)) return nullptr;
  // static_cast can't lead down from a virtual base, but dynamic_cast<void*> gives the start of
  // the complete object, which typeid has just shown to be a Feature.
  Feature* feature = Live(static_cast<Feature*>(dynamic_cast<void*>(object)));
  return feature && feature->Is(type) ? feature : nullptr;
}

// Long lists mostly stand in the order of creation; any other is searched from its end. The size when absent.
std::size_t PlaceOf(std::span<Feature* const> items, Feature* item) {
  const auto numberOf = [](const Feature* each) { return each ? each->Number() : 0; };
  // With the numbers 3, 7, 9 the 7 is met at once in the middle. With 9, 3, 7 the halving for 9
  // passes 3 and 7 and runs out, and the search from the end then finds it at place 0.
  for (std::size_t low = 0, high = items.size(); low < high;) {
    const std::size_t middle = std::midpoint(low, high);
    if (items[middle] == item) return middle;
    if (numberOf(items[middle]) < numberOf(item))
      low = middle + 1;
    else
      high = middle;
  }
  const auto found = std::find(items.rbegin(), items.rend(), item);
  return found == items.rend() ? items.size() : items.rend() - found - 1;
}

}  // namespace

bool AreSame(const Value& a, const Value& b) {
  if (a.index() != b.index()) return false;
  if (auto* real = std::get_if<double>(&a)) return AreSame(*real, std::get<double>(b));
  if (auto* reals = std::get_if<Reals>(&a))
    return std::ranges::equal(*reals, std::get<Reals>(b), [](double x, double y) { return AreSame(x, y); });
  return a == b;
}

Feature::Feature(QORDocument& document, const LateType& type)
    : type_(type), document_(&document), pointers_(PointerMemory()), number_(TheJournal().NextFeatureNumber()) {
  // SlotOf notes the size that a feature of this type last grew to.
  attributes_.reserve(type.usualSize_);
}

Feature& Feature::Create(QORDocument& document, const LateType& type) {
  Feature& feature = *new Feature(document, type);
  document.features_.push_back(&feature);
  document.featuresByType_[&type].push_back(&feature);
  feature.Stamp();
  TheJournal().RecordLife(feature);
  return feature;
}

Feature* Feature::Of(QORBaseUnknown* object, const LateType& type) {
  return object ? AsFeature(object->GetImpl(0), type) : nullptr;
}

Feature* Feature::ReadBy(QORBaseUnknown* object, const LateType& type) {
  return object ? AsFeature(object->GetImpl(1), type) : nullptr;
}

Feature* Feature::Ancestor(const LateType& type) const {
  return !father_ || father_->Is(type) ? father_ : father_->Ancestor(type);
}

QORUnicodeString Feature::Name() const { return Find(OwnName) ? Get(OwnName) : Concat(type_.Name(), ".", number_); }

QORUnicodeString Feature::DisplayName() const { return Find(Alias) ? Get(Alias) : Name(); }

void Feature::NameAfter(const QORUnicodeString& stem) {
  if (document_) Set(Alias, document_->NextAlias(stem));
}

QORBaseUnknown* Feature::Delegate() {
  const LinkKey* key = type_.Inherited(&LateType::Declaration::delegate);
  return key ? Get(*key) : nullptr;
}

QORBaseUnknown* Feature::Principal() {
  if (!type_.Inherited(&LateType::Declaration::isDelegate)) return nullptr;
  for (const Pointer& pointer : pointers_)
    if (pointer.key == pointer.from->type_.Inherited(&LateType::Declaration::delegate)) return pointer.from;
  return nullptr;
}

// A slot stays when its value is emptied, so an empty slot and no slot at all both give null here.
const Value* Feature::Find(const Key& key) const {
  if (IsNull()) return nullptr;
  for (const Slot& slot : attributes_)
    if (slot.key == &key) return slot.value.index() == 0 ? nullptr : &slot.value;
  return nullptr;
}

Value& Feature::SlotOf(const Key& key) {
  for (Slot& slot : attributes_)
    if (slot.key == &key) return slot.value;
  type_.usualSize_ = attributes_.size() + 1;
  return attributes_.emplace_back(&key, Value()).value;
}

void Feature::Write(const Key& key, Value value) {
  const Value* present = Find(key);
  if (IsNull() || (present ? AreSame(*present, value) : value.index() == 0)) return;
  // The swap leaves the previous value in `value`, and that is what the journal gets: swapping it
  // in again is the undo.
  SwapValue(key, value);
  TheJournal().RecordValue(*this, key, std::move(value));
}

Feature* Feature::Get(const LinkKey& key) const {
  const Value* value = Find(key);
  return value ? Live(std::get<Feature*>(*value)) : nullptr;
}

void Feature::Set(const LinkKey& key, Feature* target) {
  target = Live(target);
  if (IsNull() || (target && target == Get(key))) return;
  // Comes after the test for the same target, else a child would leave its father just to be put
  // back, and before the write, because a feature has one father at a time.
  if (target && key.Owns()) target->LeaveFather();
  Write(key, target ? Value(target) : Value());
}

std::span<Feature* const> Feature::Items(const ListKey& key) const {
  const Value* value = Find(key);
  return value ? std::span<Feature* const>(std::get<Features>(*value)) : std::span<Feature* const>();
}

Features Feature::Get(const ListKey& key) const { return Features(Items(key).begin(), Items(key).end()); }

// Leaves the common head and tail alone. From a, b, c, d to a, x, d both are 1 long: places 2 and
// 1 are erased, the later one first so that the other stays valid, then x goes in at 2 - 1 = 1.
void Feature::Set(const ListKey& key, const Features& items) {
  const std::span<Feature* const> present = Items(key);
  const std::size_t head = std::ranges::mismatch(present, items).in2 - items.begin();
  const std::size_t tail =
      std::mismatch(items.rbegin(), items.rend() - head, present.rbegin(), present.rend() - head).first -
      items.rbegin();
  for (std::size_t place = present.size() - tail; place > head; --place) EraseAt(key, place - 1);
  // The place is worked out anew because Insert may pass over an item, such as a deleted one.
  // Erasing has to come first, as Insert ignores a child whose father is still this feature.
  for (std::size_t each = head; each < items.size() - tail; ++each) Insert(key, Items(key).size() - tail, items[each]);
}

void Feature::Insert(const ListKey& key, std::size_t place, Feature* item) {
  if (IsNull() || (item && item->IsNull())) return;
  if (key.Owns()) {
    // A list that owns takes no null and no child that this feature has already, under whichever
    // key. Other lists may hold null.
    if (!item || item->father_ == this) return;
    item->LeaveFather();
  }
  // SwapItem cuts a place beyond the end down to the size and hands it back by reference, so the
  // journal records where the item really went.
  SwapItem(key, place, item, true);
  TheJournal().RecordItem(*this, key, place, item, true);
}

void Feature::EraseAt(const ListKey& key, std::size_t place) {
  if (place >= Items(key).size()) return;
  Feature* item = Items(key)[place];
  SwapItem(key, place, item, false);
  TheJournal().RecordItem(*this, key, place, item, false);
}

bool Feature::Erase(const ListKey& key, Feature* item) {
  // An absent item gets the size as its place, which EraseAt ignores.
  const std::size_t place = PlaceOf(Items(key), item);
  const bool found = place < Items(key).size();
  EraseAt(key, place);
  return found;
}

const Key* Feature::FindKey(std::string_view name) const {
  if (const Key* key = type_.FindKey(name)) return key;
  for (const QORUnicodeString& block : Get(Blocks))
    if (const Key* key = Block::Named(block.Utf8())->FindKey(name)) return key;
  return nullptr;
}

bool Feature::HasBlock(const Block& block) const {
  return Find(Blocks) && std::ranges::count(Get(Blocks), QORUnicodeString(block.Name())) > 0;
}

void Feature::AddBlock(const Block& block) {
  if (HasBlock(block)) return;
  Texts blocks = Get(Blocks);
  blocks.emplace_back(block.Name());
  Set(Blocks, blocks);
}

void Feature::RemoveBlock(const Block& block) {
  Texts blocks = Get(Blocks);
  std::erase(blocks, QORUnicodeString(block.Name()));
  Set(Blocks, blocks);
}

// Different keys of the same name rank as equal when the numbers match, so whoever needs one of
// them has to compare the address too, as Tie does.
bool Feature::Pointer::operator<(const Pointer& other) const {
  const int order = key == other.key ? 0 : std::strcmp(key->name, other.key->name);
  return order != 0 ? order < 0 : number < other.number;
}

Feature::PointerRange Feature::Pointers(const char* keyName) const {
  if (!keyName) return {pointers_.begin(), pointers_.end()};
  const LinkKey named(keyName);
  return {pointers_.lower_bound({nullptr, &named, 0}), pointers_.upper_bound({nullptr, &named, UINT_MAX})};
}

Features Feature::PointedAtBy(const char* keyName) const {
  std::vector<Pointer> pointers;
  std::ranges::copy(Pointers(keyName), std::back_inserter(pointers));
  // The set is ordered by name first. Links A from 5, B from 2 and B from 5 become 2, 5, 5 here,
  // and the comparison with the last one found then leaves 2, 5.
  std::ranges::stable_sort(pointers, {}, &Pointer::number);
  Features found;
  for (const Pointer& pointer : pointers)
    if (found.empty() || found.back() != pointer.from) found.push_back(pointer.from);
  return found;
}

Features Feature::PointedAtBy(const Key& key) const {
  Features found;
  for (const Pointer& pointer : Pointers(key.name))
    if (pointer.key == &key && (found.empty() || found.back() != pointer.from)) found.push_back(pointer.from);
  return found;
}

Features Feature::Owned() const {
  Features owned;
  ForEachLink([&](const Key& key, Feature* target) {
    if (key.Owns() && target->father_ == this) owned.push_back(target);
  });
  return owned;
}

void Feature::Remove() {
  // The flag stops a call that comes back here from a hook or a child while the first is still at
  // work.
  if (IsNull() || std::exchange(removing_, true)) return;
  // Has to come before SwapLife, since Announce is silent once the feature is null.
  Announce(Change::Deleted);
  if (const auto removing = type_.Inherited(&LateType::Declaration::removing)) removing(*this);
  // A child that a hook has deleted already returns at once. In the loop after this, DropLink
  // unties a link and so shrinks pointers_ until it is empty. These are recorded writes of the
  // other features, so an undo restores their links too.
  for (Features owned = Owned(); !owned.empty(); owned.pop_back()) owned.back()->Remove();
  while (!pointers_.empty()) pointers_.rbegin()->from->DropLink(*pointers_.rbegin()->key, this);
  // Unties the feature's remaining links but leaves them in its slots, from which an undo ties
  // them again.
  SwapLife();
  TheJournal().RecordLife(*this);
  removing_ = false;
}

void Feature::DropLink(const Key& key, Feature* target) {
  if (key.IsList())
    Erase(static_cast<const ListKey&>(key), target);
  else
    Write(key, Value());
}

void Feature::LeaveFather() {
  if (!father_) return;
  const auto owning = [&](const Pointer& pointer) { return pointer.from == father_ && pointer.key->Owns(); };
  // Tie sets father_ together with such a pointer, so the search finds one. DropLink then clears
  // father_ by way of Tie.
  father_->DropLink(*std::ranges::find_if(pointers_, owning)->key, this);
}

Feature& Feature::Copy(QORDocument& target) const {
  Feature& copy = Create(target, type_);
  for (const Slot& slot : attributes_) {
    if (!Find(*slot.key)) continue;
    // Just what is owned gets copied, so a plain link between two features inside the copied tree
    // leads to the original, not to its copy.
    const auto carried = [&](Feature* each) { return each && slot.key->Owns() ? &each->Copy(target) : each; };
    if (auto* items = std::get_if<Features>(&slot.value))
      for (Feature* item : *items) copy.Append(static_cast<const ListKey&>(*slot.key), carried(item));
    else if (auto* link = std::get_if<Feature*>(&slot.value))
      copy.Set(static_cast<const LinkKey&>(*slot.key), carried(*link));
    else
      copy.Write(*slot.key, slot.value);
  }
  return copy;
}

void Feature::Announce(Change change) {
  const auto announce = type_.Inherited(&LateType::Declaration::announce);
  if (announce && !IsNull()) announce(*this, change);
}

void Feature::SwapValue(const Key& key, Value& other) {
  // Unties the old value and ties the new one. A deleted feature has no ties, so this waits for
  // SwapLife. The items of a list are not tied here and have to go through SwapItem.
  const auto enter = [&](const Value& value, bool present) {
    if (IsNull()) return;
    if (auto* target = std::get_if<Feature*>(&value)) Tie(key, *target, present);
    if (&key == &Alias && value.index() != 0) document_->NoteAlias(*this, std::get<QORUnicodeString>(value), present);
  };
  Value& value = SlotOf(key);
  enter(value, false);
  std::swap(value, other);
  enter(value, true);
  const std::uint64_t written = written_;
  Stamp();
  // written_ is put back, so that a new alias or block doesn't count as a change of content.
  if (&key == &Alias || &key == &Blocks) written_ = written;
}

// The place is checked: a constructor's writes come back after another command's roll-back has moved things.
bool Feature::SwapItem(const Key& key, std::size_t& place, Feature* item, bool enters) {
  Value& value = SlotOf(key);
  Features& items = value.index() == 0 ? value.emplace<Features>() : std::get<Features>(value);
  if (enters)
    place = std::min(place, items.size());
  else if (place >= items.size() || items[place] != item)
    place = PlaceOf(items, item);
  const bool changes = enters || place < items.size();
  if (enters)
    items.insert(items.begin() + place, item);
  else if (changes)
    items.erase(items.begin() + place);
  // Find takes an empty list for no value. `items` is no longer valid after this.
  if (items.empty()) value = Value();
  if (!changes) return false;
  if (item && !IsNull()) Tie(key, item, enters);
  // A child that comes or goes is reported for the child, and this feature isn't stamped. `item`
  // isn't null here, as Insert refuses null for a list that owns.
  key.Owns() ? Watcher::TellChanged(*item) : Stamp();
  return true;
}

void Feature::SwapLife() {
  const bool appears = IsNull();
  // Live during the work in both directions, because Find gives nothing for a null feature and the
  // alias would be missed. The last SetNull sets the real state.
  SetNull(false);
  // Has to come first, so that no link is tied to a feature whose document has closed.
  if (appears) DropLinksToClosed();
  ForEachLink([&](const Key& key, Feature* target) { Tie(key, target, appears); });
  if (const Value* alias = Find(Alias)) document_->NoteAlias(*this, std::get<QORUnicodeString>(*alias), appears);
  SetNull(!appears);
  Stamp();
}

// The document that a link led to closed while this feature was deleted, so the feature didn't hear of it.
void Feature::DropLinksToClosed() {
  // Nothing needs untying, since a deleted feature has no ties. Null items stay in their lists.
  for (Slot& slot : attributes_) {
    auto* target = std::get_if<Feature*>(&slot.value);
    auto* items = std::get_if<Features>(&slot.value);
    if (items) std::erase_if(*items, IsClosed);
    if ((target && IsClosed(*target)) || (items && items->empty())) slot.value = Value();
  }
}

void Feature::Tie(const Key& key, Feature* target, bool tied) {
  auto& pointers = target->pointers_;
  // The count holds as long as IsShallowInput answers the same on untying as it did on tying.
  if (key.sort != Key::Sort::Children && !IsShallowInput(*target)) target->deepPointers_ += tied ? 1 : -1;
  if (tied) {
    pointers.insert({this, &key, number_});
    if (key.Owns()) target->father_ = this;
    return;
  }
  const auto [first, last] = pointers.equal_range({this, &key, number_});
  // The range may hold several: the same target twice in a list, or another key of that name. One
  // pointer leaves for one link.
  pointers.erase(std::ranges::find(first, last, &key, &Pointer::key));
  if (key.Owns() && target->father_ == this) target->father_ = nullptr;
}

}  // namespace host
