#pragma once

#include <cstdint>
#include <vector>

#include "command/Command.h"
#include "command/Selection.h"
#include "model/Path.h"

class QORDialogAgent;

// The bits of a behaviour word that the engine reads; the rest is only stored.
enum QORAgentBehavior : unsigned long long {
  QORAgentOn = 1,
  QORAgentOff = 2,
  QORAgentSingle = 0x20000,
  QORAgentList = 0x40000,
  QORAgentTakesRightClicks = 0x4000000,
};

namespace host {

// A click in a viewer.
struct Pick {
  QORPathElement_var path;  // empty: in empty space
  QORMathLine sight;
  bool rightClick = false;
};

// Whether an agent holds an answer, and since when. Conditions share it, so it outlives the agent.
struct Output {
  enum State { None, Valued, EndedWithout };
  void Become(State next);
  // When an agent was last valued, or a click did something else.
  static std::uint64_t Now();
  static std::uint64_t Tick();
  bool IsValued() const;

  QORWeak<QORDialogAgent> agent;
  State state = None;
  std::uint64_t since = 0;
  bool outlivesAgent = false;  // a child is destroyed before its maker looks
};

}  // namespace host

// A condition of a transition, or a filter of an agent. The empty one is true.
struct QORDiaCondition {
  QORDiaCondition(std::nullptr_t = nullptr) {}
  bool operator()(QORDialogAgent* agent) const { return !test || test(agent); }

  std::function<bool(QORDialogAgent*)> test;
  std::vector<std::shared_ptr<host::Output>> outputs;  // of the agents that it names
};

// Waits for notifications, or is accepted by program. It stays valued until it is re-armed.
class QORDialogAgent : public QORCommand {
public:
  explicit QORDialogAgent(const char* name, unsigned long long behaviour = 0,
                          QORCommandMode mode = QORCommandModeExclusive);

  // Only values it; the transition follows when the engine is quiet. Nothing happens to one that is valued already.
  void Accept(QORNotification* notification = nullptr);
  // A null sender means any. Several calls add up.
  void AcceptOnNotify(QORCommand* sender, QORNotificationKind kind);
  // Re-arms it.
  virtual void InitializeAcquisition();
  int IsOutputSet() const { return output_->IsValued(); }
  QORNotification* GetNotification() const { return notification_; }

  // QORAgentOn and QORAgentOff only switch it; any other word replaces the stored one.
  void SetBehavior(unsigned long long behaviour);
  unsigned long long GetBehavior() const;
  bool IsSwitchedOn() const { return switchedOn_; }

  // For the engine.
  const std::shared_ptr<host::Output>& GetOutput() const { return output_; }
  void ValueAnew(QORNotification* notification = nullptr);
  virtual bool TakesPicks() const { return false; }
  virtual void Offer(const host::Pick&) {}
  // The agents that stand behind this one in a state.
  virtual std::vector<QORDialogAgent*> Members() { return {}; }
  // What gives it its present value again, for the redo of a transition.
  virtual std::function<void()> RememberValue();

private:
  std::shared_ptr<host::Output> output_ = std::make_shared<host::Output>(this);
  QORWeak<QORNotification> notification_;
  unsigned long long behaviour_;
  bool switchedOn_ = true;
};

QOR_HANDLE(QORAcquisitionFilter)
class QORAcquisitionFilter : public virtual QORBaseUnknown {
public:
  virtual int IsElementValid(QORPathElement* candidate) = 0;
};

// Valued by a pick: the path, cut at the innermost element of one of its types. Without a type every path fits.
class QORAcquisitionAgent : public QORDialogAgent {
public:
  explicit QORAcquisitionAgent(const char* name, const char* elementType = nullptr, unsigned long long behaviour = 0);
  QORAcquisitionAgent(const char* name, QORListOfQORString elementTypes, unsigned long long behaviour = 0);

  void AddElementType(const char* type) { types_.Append(type); }
  virtual void AddElementTypeList(const QORListOfQORString& types);
  void SetOrderedTypeList(const QORListOfQORString& types) { types_ = types; }
  // A filter sees one candidate at a time, as the agent's value.
  void SetFilter(QORDiaCondition filter) { filter_ = std::move(filter); }
  void SetFilter(QORAcquisitionFilter* filter);
  // For a path of one of its types that nobody accepts: why, if there is more to say than that it doesn't suit.
  using Explanation = std::optional<QORUnicodeString> (*)(const QORPathElement& refused);
  void SetExplanation(Explanation explanation) { explanation_ = explanation; }
  std::optional<QORUnicodeString> ExplainRefusal(const QORPathElement& picked) const;

  // The path picked last, its leaf, and all paths since the agent was armed; each null when there is none.
  QORPathElement* GetValue();
  QORBaseUnknown* GetElementValue();
  QORSO* GetListOfValues();

  // A value by program; no filter is asked.
  void SetValue(QORPathElement* path);
  void SetValuation() { ValueAnew(); }
  void ResetValue() { values_.Empty(); }
  void InitializeAcquisition() override;

  bool TakesPicks() const override { return true; }
  void Offer(const host::Pick& pick) override;
  // A list agent takes all paths that pass, any other one only a single path that does.
  void OfferSelection(const QORSO& selection);
  std::function<void()> RememberValue() override;

protected:
  // Takes the paths that have passed types and filter, and values the agent.
  virtual void Take(const std::vector<QORPathElement_var>& paths);

private:
  QORPathElement_var OfItsTypes(const QORPathElement& picked) const;
  QORPathElement_var Admitted(const QORPathElement& picked);

  QORListOfQORString types_;
  QORDiaCondition filter_;
  Explanation explanation_ = nullptr;
  QORSO values_;
  QORSO candidate_;
};

class QORPathElementAgent : public QORAcquisitionAgent {
public:
  using QORAcquisitionAgent::QORAcquisitionAgent;
};

class QORSelectPathAgent : public QORPathElementAgent {
public:
  using QORPathElementAgent::QORPathElementAgent;
};

// Valued by a click in empty space, expressed in a plane.
class QORIndicationAgent : public QORDialogAgent {
public:
  using QORDialogAgent::QORDialogAgent;

  void SetMathPlane(const QORMathPlane& plane) { plane_ = plane; }
  QORMathPoint2D GetValue() const { return point_; }
  // As if clicked.
  void SetValue(const QORMathPoint2D& point);

  void Offer(const host::Pick& pick) override;
  std::function<void()> RememberValue() override {
    return [this, point = point_] { SetValue(point); };
  }

private:
  QORMathPlane plane_;
  QORMathPoint2D point_;
};
