#pragma once

#include "command/Agents.h"

namespace host {
class Graph;
}

// What a transition or a state does. Its answer is logged and never stops a transition.
struct QORDiaAction {
  using Step = std::function<bool()>;
  QORDiaAction(std::nullptr_t = nullptr) {}

  Step run;
  Step undo;  // with this the user can undo the transition while the command runs
  Step redo;  // without this the engine takes the transition's changes back itself, and there is no redo
  bool leavesHistory = false;  // it only changes the state: the transitions before it can still be undone
};

class QORDialogState {
public:
  QORDialogState(host::Graph& graph, const char* name) : graph_(graph), name_(name), resource_(name) {}

  // An agent, an agent set or a state command. Picks are offered in the order of adding.
  void AddDialogAgent(QORDialogAgent* agent);
  void RemoveDialogAgent(QORDialogAgent* agent);
  void AddEnteringAction(QORDiaAction action) { entering_.push_back(std::move(action)); }
  void AddLeavingAction(QORDiaAction action) { leaving_.push_back(std::move(action)); }
  const char* GetName() const { return name_; }
  // The prompt is the command's text "<resource>.Message".
  void SetResourceID(const char* name) { resource_ = name; }

private:
  friend class host::Graph;
  host::Graph& graph_;
  QORString name_;
  QORString resource_;
  std::vector<QORWeak<QORDialogAgent>> agents_;
  std::vector<QORDiaAction> entering_;
  std::vector<QORDiaAction> leaving_;
};

class QORDialogTransition {
public:
  QORDialogTransition(QORDialogState* from, QORDialogState* to, QORDiaCondition condition)
      : from_(from), to_(to), condition_(std::move(condition)) {}
  void AddAction(QORDiaAction action) { actions_.push_back(std::move(action)); }

private:
  friend class host::Graph;
  QORDialogState* from_;  // null once it was removed
  QORDialogState* to_;
  QORDiaCondition condition_;
  std::vector<QORDiaAction> actions_;
  std::uint64_t takenFor_ = 0;  // the valuation that fired it last
};

// A command with a graph of states. It is an agent too: in a state of another command it runs as its sub-command.
// Agents that were put into its states go with it.
class QORStateCommand : public QORDialogAgent {
public:
  explicit QORStateCommand(const QORString& name, unsigned long long behaviour = 0,
                           QORCommandMode mode = QORCommandModeExclusive);
  QORStateCommand(const QORString& name, QORCommandMode mode) : QORStateCommand(name, 0, mode) {}
  ~QORStateCommand() override;

  // Called once, before the first `Activate`.
  virtual HRESULT BuildGraph() { return S_OK; }
  // A sub-command that has ended starts again.
  void InitializeAcquisition() override;
  std::vector<QORDialogAgent*> Members() override;
  // The user turns to something else. What is in hand goes; true when the rest stands by itself and stays. Else the
  // command is broken off.
  virtual bool DropUnfinished() { return false; }
  // Ends it as broken off when the engine is quiet. A sub-command is kept for its owner.
  void Abort();

  QORDialogState* GetInitialState(const char* name);
  QORDialogState* AddDialogState(const char* name);
  void RemoveState(QORDialogState* state);
  QORDialogState* GetCurrentState() const;
  // Without `to` it ends the command.
  QORDialogTransition* AddTransition(QORDialogState* from, QORDialogState* to, QORDiaCondition condition,
                                     QORDiaAction action = nullptr);
  // Each time the agent is valued in that state, the action runs and the agent is re-armed. The one that ends the
  // command keeps its value.
  void On(QORDialogAgent* agent, QORDialogState* from, QORDialogState* to, QORDiaAction action = nullptr);
  template <class Method>
  void On(QORDialogAgent* agent, QORDialogState* from, QORDialogState* to, Method method) {
    On(agent, from, to, Action(method));
  }
  // The agent is offered the current selection, once, when the command starts.
  void AddCSOClient(QORAcquisitionAgent* agent);

  // Each method is one of this command that takes `void* data` or nothing, or a function without arguments.
  template <class Run, class Undo = std::nullptr_t, class Redo = std::nullptr_t>
  QORDiaAction Action(Run method, Undo undoMethod = nullptr, Redo redoMethod = nullptr, void* data = nullptr) {
    QORDiaAction action;
    action.run = Bound(method, data);
    action.undo = Bound(undoMethod, data);
    action.redo = Bound(redoMethod, data);
    return action;
  }
  // For a pick that is only noted: an undo waits for it anew, and what comes next writes over it.
  template <class Run = std::nullptr_t>
  QORDiaAction Noting(Run method = nullptr) {
    return Action(method, [] {});
  }
  template <class Method>
  QORDiaCondition Condition(Method method, void* data = nullptr) {
    return Filter([test = Bound(method, data)](QORDialogAgent*) { return test(); });
  }
  template <class Self, class Result, class Agent>
  QORDiaCondition Filter(Result (Self::*method)(Agent*, void*), void* data = nullptr) {
    return Filter([=, self = dynamic_cast<Self*>(this)](QORDialogAgent* agent) {
      return (self->*method)(dynamic_cast<Agent*>(agent), data) != 0;
    });
  }
  template <class Self, class Result, class Agent>
  QORDiaCondition Filter(Result (Self::*method)(Agent*)) {
    return Filter([=, self = dynamic_cast<Self*>(this)](QORDialogAgent* agent) {
      return (self->*method)(dynamic_cast<Agent*>(agent)) != 0;
    });
  }
  static QORDiaCondition Filter(std::function<bool(QORDialogAgent*)> test);

  static QORDiaCondition IsOutputSetCondition(QORDialogAgent* agent);
  // True once a sub-command has ended without output, not before.
  static QORDiaCondition IsOutputNotSetCondition(QORDialogAgent* agent);
  // Evaluated from left to right, and only as far as needed.
  static QORDiaCondition And(const QORDiaCondition& first, const QORDiaCondition& second);
  static QORDiaCondition Or(const QORDiaCondition& first, const QORDiaCondition& second);
  static QORDiaCondition Not(const QORDiaCondition& condition);

private:
  friend class host::Graph;

  static QORDiaAction::Step Bound(std::nullptr_t, void*) { return nullptr; }
  template <class Self, class Result>
  QORDiaAction::Step Bound(Result (Self::*method)(void*), void* data) {
    return Bound(std::bind_front(method, dynamic_cast<Self*>(this), data), nullptr);
  }
  template <class Self, class Signature>
  requires std::invocable<Signature Self::*, Self*> QORDiaAction::Step Bound(Signature Self::*method, void*) {
    return Bound(std::bind_front(method, dynamic_cast<Self*>(this)), nullptr);
  }
  template <std::invocable Function>
  static QORDiaAction::Step Bound(Function function, void*) {
    if constexpr (std::is_void_v<std::invoke_result_t<Function>>)
      return [function] { return function(), true; };
    else
      return [function] { return static_cast<bool>(function()); };
  }

  std::unique_ptr<host::Graph> graph_;
};
