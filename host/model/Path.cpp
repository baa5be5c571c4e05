/*
 * Edits and searches the list of objects that make up a path. The searches share one scan from the
 * leaf towards the root, which yields an index, and one builder, which copies the objects up to
 * that index into a new path.
 */
#include "model/Path.h"

#include <algorithm>

#include "component/Registration.h"

// Keeps what `GetImpl` gives, not the pointer passed in. A null isn't added and yields 0.
int QORPathElement::AddChildElement(QORBaseUnknown* child) {
  if (child) objects_.emplace_back(child->GetImpl());
  return child != nullptr;
}

void QORPathElement::AddTopElement(QORBaseUnknown* object) {
  if (object) objects_.emplace(objects_.begin(), object->GetImpl());
}

void QORPathElement::RemoveTopElement() {
  if (!objects_.empty()) objects_.erase(objects_.begin());
}

void QORPathElement::RemoveLeaf() {
  if (!objects_.empty()) objects_.pop_back();
}

QORBaseUnknown* QORPathElement::operator[](int index) const {
  return index >= 0 && index < GetSize() ? objects_[index].Get() : nullptr;
}

bool QORPathElement::HoldsDeleted() const {
  return std::ranges::any_of(objects_, [](const QORBaseUnknown_var& object) { return object->IsNull(); });
}

// Two paths without a hit point match; one with and one without don't.
bool QORPathElement::IsClickedLike(const QORPathElement& other) const {
  if (!hit_ || !other.hit_) return !hit_ && !other.hit_;
  return QORIsNoLength(hit_->DistanceTo(*other.hit_));
}

// Yields -1 when nothing fits or the path is empty, and `UpTo` turns that into null.
template <class Fits>
int QORPathElement::InnermostThat(Fits fits) const {
  int index = GetSize() - 1;
  while (index >= 0 && !fits(*objects_[index])) --index;
  return index;
}

QORPathElement* QORPathElement::UpTo(int index) const {
  if (index < 0) return nullptr;
  auto* path = new QORPathElement;
  path->objects_.assign(objects_.begin(), objects_.begin() + index + 1);
  return path;
}

QORPathElement* QORPathElement::GetSubPath(const IID& iid) const {
  return UpTo(InnermostThat([&](QORBaseUnknown& each) { return each.Offers(iid); }));
}

// A deeper object wins over an earlier name; for one object the first name that fits counts.
// `type` stays untouched when nothing fits.
QORPathElement* QORPathElement::SearchTypes(const QORListOfQORString& typeNames, int& type) const {
  return UpTo(InnermostThat([&](QORBaseUnknown& each) {
    const auto found = std::ranges::find_if(typeNames, [&](const QORString& name) { return each.IsAKindOf(name); });
    if (found != typeNames.end()) type = static_cast<int>(found - typeNames.begin());
    return found != typeNames.end();
  }));
}

QORPathElement_var QORPathOf(QORBaseUnknown* object, const QORPathElement* context) {
  QORPathElement_var path;
  if (const QORIBuildPath_var builder = object) builder->BuildPath(context, path.Out());
  return path;
}

QOR_CLASS(QORPathElement, QORBaseUnknown)
