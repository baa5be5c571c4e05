/*
 * Moves selected members of a set past a sibling within the list that holds them. ListHolding
 * names that list. The availability check, the start of the command and the filter of the pick all
 * rest on it through AreSiblings, so MovePast can work on one list of one father. It writes the
 * new order back and then announces the change of the father.
 */
#include "workbench/Reordering.h"

#include <algorithm>
#include <set>

#include "annotation/AnnotationStore.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "workbench/Selected.h"

using namespace host;

namespace {

// Answers the address of a key, so that two members can be compared by pointer. Null means that
// the father is no set, or that none of the three lists is meant for such a member.
const ChildrenKey* ListHolding(const Feature* member) {
  if (!member || !member->Father() || !member->Father()->Is(zeq::SetType)) return nullptr;
  if (member->Is(zeq::AnnotationType)) return &zeq::Annotations;
  return member->Is(zeq::ViewType) ? &zeq::Views : member->Is(zeq::CaptureType) ? &zeq::Captures : nullptr;
}

// The first test matters: two features outside a set would both give null, and so seem to share a
// list.
bool AreSiblings(const Feature* one, const Feature* other) {
  return ListHolding(one) && ListHolding(one) == ListHolding(other) && one->Father() == other->Father();
}

bool AreAllSiblings(const Features& members) {
  return !members.empty() && std::ranges::all_of(members, [&](Feature* each) { return AreSiblings(each, members[0]); });
}

}  // namespace

int QORCommandAvailabilityToolbox::QORDbcReorderObjectCommandAvailable(const QORListValQORISpecObject_var& objects) {
  Features members;
  for (QORISpecObject* each : objects) members.push_back(Feature::Of(each));
  // The sense is turned round, since 0 stands for available. A null among the members fails in
  // ListHolding and gives 1.
  return !AreAllSiblings(members);
}

// The selected members of a set move past the sibling that is picked: up in front of it, or down behind it.
class QORDbcReorderObjectCmd : public QORStateCommand {
public:
  QORDbcReorderObjectCmd() : QORStateCommand("QORDbcReorderObjectCmd") {}

  HRESULT BuildGraph() override {
    const Features selected = SelectedFeatures(*this);
    if (!AreAllSiblings(selected)) {
      QORDecline(*this, "SelectFirst");
      return E_FAIL;
    }
    auto* place = new QORPathElementAgent("Place");
    // The lambdas run after BuildGraph has returned, so they capture by value.
    place->SetFilter(Filter([=](QORDialogAgent*) {
      const Feature* picked = Feature::Of(place->GetElementValue());
      return AreSiblings(picked, selected[0]) && !std::ranges::count(selected, picked);
    }));
    QORDialogState* state = GetInitialState("SelectPlace");
    On(place, state, nullptr, [=] {
      MovePast({selected.begin(), selected.end()}, *Feature::Of(place->GetElementValue()));
    });
    return S_OK;
  }

private:
  static void MovePast(const std::set<Feature*>& moved, Feature& sibling) {
    const auto isMoved = [&](Feature* each) { return moved.contains(each); };
    Features order = sibling.Father()->Get(*ListHolding(&sibling));
    auto place = std::ranges::find(order, &sibling);
    // Order A B C D with B moved past C: B stands before C, so place goes behind C and the first
    // partition gives A C B. With D moved past B nothing moved stands before B, place stays on it,
    // and the second partition gives A D B C. The moved ones keep their order among themselves.
    if (std::any_of(order.begin(), place, isMoved)) ++place;
    std::stable_partition(order.begin(), place, std::not_fn(isMoved));
    std::stable_partition(place, order.end(), isMoved);
    sibling.Father()->Set(*ListHolding(&sibling), order);
    sibling.Father()->Announce(Change::Modified);
  }
};

QOR_COMMAND(QORDbcReorderObjectCmd, QORStateCommand)
