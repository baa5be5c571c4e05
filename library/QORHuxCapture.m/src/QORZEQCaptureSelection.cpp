/*
 * Splits the selected objects into categories and compares or merges each category with the
 * matching list of a capture. One table gives the type, the reader and the writer of a category,
 * so the test, the addition and the removal can run the same loop. AddTo and RemoveFrom both go
 * through Change, which reads a list, alters it and writes it back if its size has changed.
 */
#include "QORZEQCaptureSelection.h"

#include <algorithm>
#include <set>

#include "annotation/View.h"
#include "constructed/ConstructedGeometry.h"
#include "model/Document.h"
#include "model/FeatureInterfaces.h"

namespace {

using Members = std::vector<QORBaseUnknown_var>;

// The position in this table is the index into byCategory_, so the two must keep the same length
// and order.
const struct {
  const char* type;
  HRESULT (QORIXOVCapture::*read)(QORIZEQList**);
  HRESULT (QORIXOVCapture::*write)(QORIZEQList*);
} Categories[] = {
    {QORIZEQ::InterfaceName, &QORIXOVCapture::GetAnnotations, &QORIXOVCapture::SetAnnotations},
    {QORIZEQView::InterfaceName, &QORIXOVCapture::GetViews, &QORIXOVCapture::SetViews},
    {QORIZEQGeometry::InterfaceName, &QORIXOVCapture::GetGeometricElements, &QORIXOVCapture::SetGeometricElements},
    {QORIZEQCapture::InterfaceName, &QORIXOVCapture::GetCaptures, &QORIXOVCapture::SetCaptures},
};

// Compares objects by their implementation, so two interface handles of one object count as one.
// Has accepts null, but Add needs an object.
class Identities {
public:
  explicit Identities(const Members& objects = {}) {
    for (QORBaseUnknown* object : objects) Add(object);
  }
  // False when it was there already.
  bool Add(QORBaseUnknown* object) { return known_.insert(object->GetImpl()).second; }
  bool Has(QORBaseUnknown* object) const { return object && known_.contains(object->GetImpl()); }

private:
  std::set<QORBaseUnknown*> known_;
};

// An annotation and the dimension displays that are linked to it enter together. A capture that holds nothing yet shows
// what is selected, and no more.
void AppendMissing(Members& held, const Members& selected) {
  if (held.empty()) {
    held = selected;
    return;
  }
  Identities present(held);
  for (const QORBaseUnknown_var& object : selected) {
    if (present.Has(object)) continue;
    // With A held and B selected, where B has the display D, the result is A, D, B. If D is
    // selected as well, it is present by then and is skipped.
    Members entering = ItemsOf(Ask(object, &QORIZEQDisplayList::GetDisplayList));
    entering.push_back(object);
    for (const QORBaseUnknown_var& each : entering)
      if (present.Add(each)) held.push_back(each);
  }
}

void EraseSelected(Members& held, const Members& selected) {
  // The set of leaving objects is built once, when the lambda is made, and not again for each
  // member.
  std::erase_if(held, [leaving = Identities(selected)](QORBaseUnknown* each) { return leaving.Has(each); });
}

}  // namespace

QORZEQCaptureScope::QORZEQCaptureScope(QORIXOVCapture* capture)
    : sets_(ItemsOf(Ask(QORILinkableObject_var(capture)->GetDocument(), &QORIXOVDocument::GetSetList))) {}

bool QORZEQCaptureScope::Holds(QORBaseUnknown* object) const {
  const QORISpecObject_var member = object;
  const QORBaseUnknown_var set = member ? QORISpecObject_var::Take(member->GetFather()) : nullptr;
  // Only the direct father counts: an object nested deeper in a set is not held by it.
  return set && std::ranges::count(sets_, set) > 0;
}

QORZEQCaptureSelection::QORZEQCaptureSelection(const QORSO& selection) {
  Identities taken;
  // An object that fits several types goes to the first of them in the table, because taken spans
  // the categories.
  for (const QORPathElement_var& path : selection.Paths())
    for (std::size_t category = 0; category < byCategory_.size(); ++category)
      if (path->GetLeaf()->IsAKindOf(Categories[category].type) && taken.Add(path->GetLeaf()))
        byCategory_[category].push_back(path->GetLeaf());
}

bool QORZEQCaptureSelection::CanBeManagedBy(QORIXOVCapture* capture) const {
  const QORZEQCaptureScope scope(capture);
  // An empty selection passes for whatever capture is given. A selected capture can't manage the
  // selection, as it would have to display itself.
  return std::ranges::all_of(byCategory_, [&](const Objects& selected) {
    return std::ranges::all_of(
        selected, [&](QORBaseUnknown* member) { return scope.Holds(member) && !capture->IsEqual(member); });
  });
}

bool QORZEQCaptureSelection::IsDisplayedBy(QORIXOVCapture* capture) const {
  for (std::size_t category = 0; category < byCategory_.size(); ++category) {
    const Identities held(ItemsOf(Ask(capture, Categories[category].read)));
    if (!std::ranges::all_of(byCategory_[category], [&](QORBaseUnknown* each) { return held.Has(each); })) return false;
  }
  return true;
}

void QORZEQCaptureSelection::AddTo(QORIXOVCapture* capture) const { Change(capture, AppendMissing); }

void QORZEQCaptureSelection::RemoveFrom(QORIXOVCapture* capture) const { Change(capture, EraseSelected); }

void QORZEQCaptureSelection::Change(QORIXOVCapture* capture, void (*change)(Objects&, const Objects&)) const {
  bool changed = false;
  for (std::size_t category = 0; category < byCategory_.size(); ++category) {
    Objects held = ItemsOf(Ask(capture, Categories[category].read));
    const std::size_t before = held.size();
    change(held, byCategory_[category]);
    // Comparing sizes is enough, because one change function only adds and the other only erases.
    // A list that stays the same is not written.
    if (held.size() != before) changed |= SUCCEEDED((capture->*Categories[category].write)(QORCreateQORIZEQList(held)));
  }
  // One update serves the lists together, and it is left out when no write succeeded.
  if (const QORIXOVFireUpdateFromCapture_var update = capture; update && changed) update->UpdateFromCapture();
}
