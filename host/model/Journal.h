#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <ranges>
#include <string>
#include <vector>

#include "component/Handle.h"
#include "model/Attributes.h"

namespace host {

// One line of every change to every document. Undo, redo, roll-back and "did anything change?" all come from it.
class Journal {
public:
  using Mark = std::size_t;

  // Holds what is not in the feature now: taking it back and writing it again are the same act.
  struct Entry {
    enum class Sort : std::uint8_t { Value, ItemEntered, ItemLeft, Life };
    Feature* feature;
    const Key* key;
    Value other;
    std::uint32_t place;
    Sort sort;
    std::uint16_t visit = 0;
  };
  using Stretch = std::vector<Entry>;

  struct StepLabel {
    std::string title;
    std::function<void()> afterUndo = {};
    std::function<void()> afterRedo = {};
    std::shared_ptr<const StepLabel> joined = {};  // of the supports that were lent when it began
  };

  // While it lives nothing is recorded: a document is being loaded.
  class Pause {
  public:
    Pause();
    Pause(const Pause&) = delete;
    ~Pause();
  };

  // While it lives, another workbench works on the document in which a command waits.
  class Visit {
  public:
    explicit Visit(std::string title);
    Visit(const Visit&) = delete;
    ~Visit();
  };

  Mark SetMark();
  // Whether nothing differs from how it was at the mark.
  bool IsUnchangedSince(Mark mark);
  // The same, and writes that cancel out are forgotten then: they would make a step of the supports beside them.
  bool ForgetIfUnchangedSince(Mark mark);
  bool HasComeSince(Mark mark, const Feature& live) const;
  // Takes everything since the mark back for good, steps included, and tells the displays.
  void RollBack(Mark mark);
  // The same without telling anybody, so that it can be put back later.
  Stretch TakeOff(Mark mark);
  void PutBack(Stretch stretch);
  // The same two, and the displays hear of it.
  Stretch TakeBackAloud(Mark mark);
  void PutBackAloud(Stretch stretch);

  // A constant of this type lets the act look at what a step has changed, and write into that. It is for what has to
  // wait until the user has finished, since he may not mean what he has half typed.
  struct BeforeEachStep {
    explicit BeforeEachStep(void (*act)());
  };
  // Makes a step of what stands in none yet; false when that changed nothing that anybody would press Undo for.
  // Supports that are made under a label with methods are lent to whom those tell: they belong to the step that
  // follows.
  bool CloseStep(StepLabel label);
  // The same for what stands before the mark, and all marks stay valid.
  bool CloseStepAt(Mark end, StepLabel label);
  // Moves what visitors wrote after the mark before everything else, so that the command can go without it; each visit
  // may become a step. Answers where the rest begins.
  Mark PutVisitsFirst(Mark mark, bool asSteps);
  // What stands in no step and only makes or releases supports joins the last step, unless it is lent or would cost
  // what can be redone.
  void JoinIncidentalChanges();
  // Such changes are taken back instead, as they are before each undo and redo.
  void DropIncidentalChanges();

  // The title of the step; nothing when there is none.
  std::optional<std::string> Undo();
  std::optional<std::string> Redo();
  std::size_t StepCount() const { return steps_.size(); }
  Mark EndOfSteps() const { return steps_.empty() ? beginOfSteps_ : steps_.back().end; }
  // Where the last step ends; nothing while there are changes that stand in none.
  std::optional<Mark> Settled() const;
  void Forget();
  // The features' document has closed. All marks stay valid; steps that spoke of nothing else are no steps any more.
  void NoteClosing(const Features& closed);

private:
  friend class Feature;
  struct Step {
    Mark end;
    StepLabel label;
  };
  struct UndoneStep {
    Stretch entries;
    StepLabel label;
  };
  class Audience;

  unsigned NextFeatureNumber() { return ++lastFeature_; }
  bool Records(const Feature& feature) const;
  void Record(Entry entry);
  void RecordValue(Feature& feature, const Key& key, Value former);
  void RecordItem(Feature& feature, const Key& key, std::size_t place, Feature* item, bool entered);
  void RecordLife(Feature& feature);

  static bool IsVoid(const Entry& entry);
  static void Swap(Entry& entry);
  void MoveEndOfSteps(Mark end) { (steps_.empty() ? beginOfSteps_ : steps_.back().end) = end; }
  bool CanRedo() const { return !undone_.empty() && EndOfSteps() == undoneFrom_; }
  bool KeepStep(StepLabel label);
  bool AreLooseChangesIncidental() const;
  bool IsAnyAliveThatCameSince(Mark mark) const;
  bool DoListsDifferSince(Mark mark) const;
  void CloseLooseChanges();

  std::deque<Entry> line_;
  std::vector<Step> steps_;
  std::vector<UndoneStep> undone_;
  std::shared_ptr<const StepLabel> lent_;   // while supports that stand in no step are lent
  std::vector<QORBaseUnknown_var> closed_;  // null objects that entries may still name
  std::vector<std::string> visits_;         // their titles; entries count from 1
  bool isVisited_ = false;
  Mark beginOfSteps_ = 0;  // all entries before it are void, or cancel out
  Mark undoneFrom_ = 0;    // where the steps ended when the last one was undone or redone
  unsigned lastFeature_ = 0;
  unsigned lastFeatureAtMark_ = 0;
  int pauses_ = 0;
};

Journal& TheJournal();

}  // namespace host
