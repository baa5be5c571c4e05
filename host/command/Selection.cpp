/*
 * Keeps an ordered set in two stores that must change together: the list holds the references and
 * the order, and an index by leaf finds an element without walking the list. Find decides what
 * counts as already held, and adding and removing rely on it. Changes raise a flag, and
 * DispatchChange turns however many there were into one Publish, which QORCSO makes a
 * notification.
 */
#include "command/Selection.h"

#include <algorithm>

#include "component/Registration.h"

namespace {

QORPathElement* AsPath(QORBaseUnknown* element) { return dynamic_cast<QORPathElement*>(element); }

// The key of the index. Elements that are equal must give the same key, or Find misses them.
QORBaseUnknown* LeafOf(QORBaseUnknown* element) {
  return AsPath(element) ? AsPath(element)->GetLeaf() : element->GetImpl();
}

bool AreEqual(QORBaseUnknown* a, QORBaseUnknown* b) {
  return AsPath(a) && AsPath(b) ? *AsPath(a) == *AsPath(b) : a->IsEqual(b);
}

// Stricter than AreEqual: the same path clicked in another place counts as different, so that
// Replace takes it over.
bool AreClickedAlike(QORBaseUnknown* a, QORBaseUnknown* b) {
  return AreEqual(a, b) && (!AsPath(a) || AsPath(a)->IsClickedLike(*AsPath(b)));
}

}  // namespace

QORBaseUnknown* QORSO::operator[](int index) const {
  return index >= 0 && index < GetSize() ? elements_[index].Get() : nullptr;
}

// Entries that are no path are left out, so positions here can differ from those in the set.
std::vector<QORPathElement_var> QORSO::Paths() const {
  std::vector<QORPathElement_var> paths;
  for (QORBaseUnknown* element : elements_)
    if (QORPathElement* path = AsPath(element)) paths.emplace_back(path);
  return paths;
}

QORBaseUnknown* QORSO::Find(QORBaseUnknown* element) const {
  if (!element) return nullptr;
  // Different paths can end in the same leaf, so each entry under the key is compared in full.
  for (auto [each, end] = byLeaf_.equal_range(LeafOf(element)); each != end; ++each)
    if (AreEqual(each->second, element)) return each->second;
  return nullptr;
}

void QORSO::AddElement(QORBaseUnknown* element, int notify) {
  if (!element || Find(element)) return;
  elements_.push_back(AsPath(element) ? QORBaseUnknown_var::Take(AsPath(element)->Clone())
                                      : QORBaseUnknown_var(element));
  // The index points to the stored element and not to the argument, which may be a path on the
  // caller's stack.
  byLeaf_.emplace(LeafOf(element), elements_.back());
  Changed(notify);
}

void QORSO::RemoveElement(QORBaseUnknown* element, int notify) {
  QORBaseUnknown* held = Find(element);
  if (!held) return;
  const auto [first, end] = byLeaf_.equal_range(LeafOf(element));
  // The index entry goes first, while the key can still be read: `element` may be the held object
  // itself, which the list's release can destroy.
  byLeaf_.erase(std::find_if(first, end, [&](const auto& entry) { return entry.second == held; }));
  std::erase_if(elements_, [&](const QORBaseUnknown_var& each) { return each.Get() == held; });
  Changed(notify);
}

void QORSO::AddSO(const QORSO& other, int) {
  // Added quietly, so three new elements give one change. Elements already held raise no flag.
  for (int index = 0; index < other.GetSize(); ++index) AddElement(other[index], 0);
  DispatchChange();
}

void QORSO::Empty(int notify) {
  if (elements_.empty()) return;
  byLeaf_.clear();
  elements_.clear();
  Changed(notify);
}

void QORSO::Replace(const QORSO& other) {
  // Order counts: A, B against B, A is a change.
  if (std::ranges::equal(elements_, other.elements_, AreClickedAlike)) return;
  Empty(0);
  AddSO(other);
}

void QORSO::RemoveDeleted() {
  // Collecting the survivors apart leaves the list alone during the loop. When none was dropped,
  // Replace finds the same content and publishes nothing.
  QORSO living;
  for (QORBaseUnknown* element : elements_)
    if (AsPath(element) ? !AsPath(element)->HoldsDeleted() : !element->IsNull()) living.AddElement(element);
  Replace(living);
}

void QORSO::Changed(int notify) {
  changed_ = true;
  if (notify) DispatchChange();
}

void QORSO::DispatchChange() {
  // The flag falls before Publish, so a change made by a listener raises it anew and isn't lost.
  if (std::exchange(changed_, false)) Publish();
}

void QORCSO::Publish() {
  QORCSOChangeNotification change;
  QORPublish(*this, change);
}

QOR_CLASS(QORSO, QORBaseUnknown)
QOR_CLASS(QORCSO, QORSO)
QOR_CLASS(QORCSOChangeNotification, QORNotification)
