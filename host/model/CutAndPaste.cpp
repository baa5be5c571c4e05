#include "model/CutAndPaste.h"

#include <utility>

#include "component/Session.h"
#include "model/Attempt.h"
#include "model/Copies.h"

using namespace host;

namespace {

struct RunningClipboardAction {
  QORCCP_Actor::Type type = QORCCP_Actor::Nothing;
};

}  // namespace

void QORBoundary::Append(QORBaseUnknown* object) {
  if (object && places_.try_emplace(object->GetImpl(), objects_.size()).second)
    objects_.emplace_back(object->GetImpl());
}

void QORBoundary::Keep(QORBaseUnknown* object) {
  Erase(object);
  kept_.insert(object->GetImpl());
}

void QORBoundary::Erase(QORBaseUnknown* object) {
  if (Contains(object)) objects_[places_.extract(object->GetImpl()).mapped()] = nullptr;
}

std::vector<QORBaseUnknown_var> QORBoundary::Objects() const {
  std::vector<QORBaseUnknown_var> objects = objects_;
  std::erase_if(objects, [](const QORBaseUnknown_var& each) { return !each.Get(); });
  return objects;
}

bool QORBoundary::AskForRemoval(QORBaseUnknown* object) {
  const QORICutAndPastable_var asked = object;
  if (!asked) return true;
  if (kept_.contains(object->GetImpl())) return false;
  QORAttempt attempt;
  const std::size_t before = objects_.size();
  if (SUCCEEDED(attempt.KeepIf(OkIf(asked->BoundaryRemove(*this) != 0)))) return true;
  for (; objects_.size() > before; objects_.pop_back()) Erase(objects_.back());
  Keep(object);
  return false;
}

void QORBaseUnknown_Associations::Associate(QORBaseUnknown* source, QORBaseUnknown* copy) {
  copies_[source->GetImpl()] = copy->GetImpl();
  sources_[copy->GetImpl()] = source->GetImpl();
}

QORBaseUnknown* QORBaseUnknown_Associations::Find(const Pairs& pairs, QORBaseUnknown* object) {
  const auto found = object ? pairs.find(object->GetImpl()) : pairs.end();
  return found == pairs.end() ? nullptr : found->second;
}

QORCCP_Actor::QORCCP_Actor(Type type) : former_(std::exchange(InSession<RunningClipboardAction>().type, type)) {}

QORCCP_Actor::~QORCCP_Actor() { InSession<RunningClipboardAction>().type = former_; }

QORCCP_Actor::Type QORCCP_Actor::GetCCPType() { return InSession<RunningClipboardAction>().type; }

int ObjectCCP_EARLYSPEC::BoundaryExtract(QORBoundary& boundary) {
  const Feature& feature = *Feature::Of(this);
  for (const char* name : {"RelatedItems", "Targets"})
    if (const Key* items = feature.FindKey(name))
      for (Feature* item : feature.Items(static_cast<const ListKey&>(*items))) boundary.Append(item);
  return 1;
}

int ObjectCCP_EARLYSPEC::Create(QORBaseUnknown_Associations& map) {
  CopyInto(map, *Feature::Of(this));
  return 1;
}

int ObjectCCP_EARLYSPEC::Update(QORBaseUnknown_Associations& map, Destinations) {
  TurnLinksToCopies(*Feature::Of(this), map);
  return 1;
}

int ObjectCCP_EARLYSPEC::BoundaryRemove(QORBoundary& boundary) {
  boundary.Append(this);
  return 1;
}
