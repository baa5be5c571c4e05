// A write only stamps its feature, so it costs the same however many features point there. Updates compare stamps.

#include <algorithm>
#include <deque>

#include "component/Errors.h"
#include "component/Session.h"
#include "model/Attempt.h"
#include "model/ClipSource.h"
#include "model/DisplaysWait.h"
#include "model/Feature.h"
#include "model/Journal.h"
#include "model/Settling.h"
#include "model/Watcher.h"

namespace host {
namespace {

struct Changes {
  // Stamps and pass numbers come from this one counter, so any two of them can be compared: the
  // larger is the later.
  std::uint64_t clock = 0;
  std::uint64_t lastWrite = 0;
  std::deque<Feature*> waiting;
  bool running = false;
  int fullUpdates = 0;
  std::vector<void (*)()> afterwards;
};

// An update may start another one.
struct Round {
  // An inner round finds `running` already true, so its destructor leaves it true; only the
  // outermost one resets it.
  explicit Round(bool& running) : running(running), isOutermost(!std::exchange(running, true)) {}
  ~Round() { running = !isOutermost; }

  bool& running;
  const bool isOutermost;
  const DisplaysWait displaysWait = {};
};

std::uint64_t Tick() { return ++InSession<Changes>().clock; }

bool IsHeldBack(const Feature& feature) { return feature.Get(HeldBack) && InSession<Changes>().fullUpdates == 0; }

}  // namespace

FullUpdate::FullUpdate() { ++InSession<Changes>().fullUpdates; }
FullUpdate::~FullUpdate() { --InSession<Changes>().fullUpdates; }

bool AfterUpdate(void (*act)()) {
  Changes& changes = InSession<Changes>();
  if (!std::ranges::count(changes.afterwards, act)) changes.afterwards.push_back(act);
  return changes.running;
}

std::uint64_t Feature::Clock() { return InSession<Changes>().clock; }

void Feature::Stamp() {
  // All three get the same new tick, which is later than `updated_`, so the feature now counts as
  // out of date.
  InSession<Changes>().lastWrite = written_ = changed_ = Tick();
  Enlist();
  Watcher::TellChanged(*this);
}

void Feature::Enlist() {
  // The flag keeps a feature from waiting twice; without a document it doesn't wait at all.
  if (document_ && !std::exchange(enlisted_, true)) InSession<Changes>().waiting.push_back(this);
}

// The queue holds plain pointers, so those to a document's features have to leave it before the
// features go.
void Feature::ForgetChanged(const QORDocument& document) {
  std::erase_if(InSession<Changes>().waiting, [&](Feature* each) { return each->document_ == &document; });
}

void Feature::SetUpToDate(bool upToDate) {
  if (upToDate)
    updated_ = Tick();
  else
    Stamp();
}

bool Feature::IsShallowInput(const Feature& input) const {
  return &input.type_ == type_.Inherited(&LateType::Declaration::shallowInput);
}

// Of a shallow input only its own writes count, not what reached it from its inputs.
std::uint64_t Feature::ChangeSeenIn(const Feature& input) const {
  return IsShallowInput(input) ? input.written_ : input.changed_;
}

void Feature::UpdateWithInputs(std::uint64_t pass) {
  // The pass number marks the feature as visited, so shared inputs are handled once in a pass and
  // a cycle ends here.
  if (IsNull() || std::exchange(visited_, pass) == pass) return;
  const bool onlyLists = type_.Inherited(&LateType::Declaration::onlyLists);
  Features inputs;
  inputs.reserve(attributes_.size());
  for (const Slot& slot : attributes_) {
    if (auto* target = std::get_if<Feature*>(&slot.value)) inputs.push_back(*target);
    if (auto* items = std::get_if<Features>(&slot.value); items && !slot.key->Owns() && !onlyLists)
      std::ranges::remove_copy(*items, std::back_inserter(inputs), nullptr);
  }
  // The inputs were collected beforehand, so this loop doesn't walk `attributes_` while updates
  // run.
  for (Feature* input : inputs) {
    input->UpdateWithInputs(pass);
    // An input that is held back with a change pending stops this feature too: it stays out of
    // date until the input has been updated.
    if (input->changed_ > input->updated_ && IsHeldBack(*input)) return;
    changed_ = std::max(changed_, ChangeSeenIn(*input));
  }
  // With a change at 7 and the last update at 5 it goes on; with the update at 8 there is nothing
  // to do.
  if (changed_ <= updated_ || IsHeldBack(*this)) return;
  // The clipboard stands still: it would fight with a raw copy over the drawing that they share.
  const auto update = type_.Inherited(&LateType::Declaration::update);
  if (update && !QORSpecIsClipSource(this)) update(*this);
  // Has to be read before `updated_` moves on, since after the new tick `written_` can't be the
  // later one.
  const bool concernsUsers = deepPointers_ > 0 || written_ > updated_;
  updated_ = Tick();
  if (!concernsUsers) return;
  for (const Pointer& pointer : pointers_)
    if (pointer.key->sort != Key::Sort::Children && pointer.from->updated_ < pointer.from->ChangeSeenIn(*this))
      pointer.from->Enlist();
}

void Feature::UpdateWithChildren(std::uint64_t pass) {
  UpdateWithInputs(pass);
  for (Feature* child : Owned()) child->UpdateWithChildren(pass);
}

void Feature::Update() {
  const Round round(InSession<Changes>().running);
  UpdateWithChildren(Tick());
}

// Inputs that many have in common are visited again only after a write, or after a failure, which each must meet.
void Feature::UpdateChanged() {
  Changes& changes = InSession<Changes>();
  const Round round(changes.running);
  Features heldBack;
  for (std::uint64_t pass = 0; !changes.waiting.empty();) {
    Feature* feature = changes.waiting.front();
    changes.waiting.pop_front();
    // A write since the pass began makes its visits stale: with `pass` at 10 and `lastWrite` at
    // 12, a new number is drawn. A failure sets 0, which forces the same.
    if (pass <= changes.lastWrite) pass = Tick();
    if (!QORXHContext::Run([&] { feature->UpdateWithInputs(pass); })) pass = 0;
    // Cleared only after the update, so a feature that writes to itself meanwhile isn't queued
    // again.
    feature->enlisted_ = false;
    if (IsHeldBack(*feature)) heldBack.push_back(feature);
    // The list is emptied before the acts run, so one that is asked for again lands in a new list.
    // What they write refills the queue, and the loop goes on.
    if (round.isOutermost && changes.waiting.empty())
      for (const auto act : std::exchange(changes.afterwards, {})) QORXHContext::Run(act);
  }
  // Put back only after the loop, which would otherwise never see an empty queue.
  for (Feature* feature : heldBack) feature->Enlist();
  if (!round.isOutermost) return;
  Watcher::TellSettled();
}

void Feature::CheckRestored() {
  // A copy, because `UpdateChanged` drains the queue and the features are needed afterwards.
  const std::deque<Feature*> restored = InSession<Changes>().waiting;
  if (restored.empty()) return;
  const QORAttempt trial;
  UpdateChanged();
  if (trial.HasChanged())
    for (Feature* feature : restored) feature->Stamp();
}

}  // namespace host
