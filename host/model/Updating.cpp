// A write only stamps its feature, so it costs the same however many features point there. Updates compare stamps.

#include <algorithm>
#include <deque>

#include "component/Errors.h"
#include "component/Session.h"
#include "model/Feature.h"
#include "model/Watcher.h"

namespace host {
namespace {

struct Changes {
  std::uint64_t clock = 0;
  std::deque<Feature*> waiting;
};

std::uint64_t Tick() { return ++InSession<Changes>().clock; }

}  // namespace

std::uint64_t Feature::Clock() { return InSession<Changes>().clock; }

void Feature::Stamp() {
  changed_ = Tick();
  Enlist();
  Watcher::TellChanged(*this);
}

void Feature::Enlist() {
  if (document_ && !std::exchange(enlisted_, true)) InSession<Changes>().waiting.push_back(this);
}

void Feature::ForgetChanged(const QORDocument& document) {
  std::erase_if(InSession<Changes>().waiting, [&](Feature* each) { return each->document_ == &document; });
}

void Feature::SetUpToDate(bool upToDate) {
  if (upToDate)
    updated_ = Tick();
  else
    Stamp();
}

Features Feature::Inputs() const {
  Features inputs;
  for (const Slot& slot : attributes_) {
    if (slot.key->sort == Key::Sort::Children) continue;
    if (slot.key->IsList() && type_.Inherited(&LateType::Declaration::onlyLists)) continue;
    if (auto* target = std::get_if<Feature*>(&slot.value)) inputs.push_back(*target);
    if (auto* items = std::get_if<Features>(&slot.value)) inputs.insert(inputs.end(), items->begin(), items->end());
  }
  std::erase(inputs, nullptr);
  return inputs;
}

void Feature::UpdateWithInputs(std::uint64_t pass) {
  if (IsNull() || std::exchange(visited_, pass) == pass) return;
  for (Feature* input : Inputs()) {
    input->UpdateWithInputs(pass);
    changed_ = std::max(changed_, input->changed_);
  }
  if (changed_ <= updated_) return;
  if (const auto update = type_.Inherited(&LateType::Declaration::update)) update(*this);
  updated_ = Tick();
  for (const Pointer& pointer : pointers_)
    if (pointer.key->sort != Key::Sort::Children && pointer.from->updated_ < changed_) pointer.from->Enlist();
}

void Feature::UpdateWithChildren(std::uint64_t pass) {
  UpdateWithInputs(pass);
  for (Feature* child : Owned()) child->UpdateWithChildren(pass);
}

void Feature::Update() { UpdateWithChildren(Tick()); }

void Feature::UpdateChanged() {
  for (auto& waiting = InSession<Changes>().waiting; !waiting.empty();) {
    Feature* feature = waiting.front();
    waiting.pop_front();
    QORXHContext::Run([&] { feature->UpdateWithInputs(Tick()); });
    feature->enlisted_ = false;
  }
  Watcher::TellSettled();
}

}  // namespace host
