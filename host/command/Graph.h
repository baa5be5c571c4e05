#pragma once

#include <deque>

#include "command/Engine.h"
#include "command/StateCommand.h"

namespace host {

// The states and transitions of one command, and how the engine walks them.
class Graph {
public:
  explicit Graph(QORStateCommand& command) : command_(command) {}
  ~Graph();
  // Null for a command that is no state command.
  static Graph* Of(QORCommand* command);

  QORDialogState* InitialState(const char* name);
  QORDialogState* AddState(const char* name) { return &states_.emplace_back(*this, name); }
  void RemoveState(QORDialogState* state);
  QORDialogTransition* AddTransition(QORDialogTransition transition);
  void AddSelectionClient(QORAcquisitionAgent* agent) { selectionClients_.emplace_back(agent); }
  // To the agent, if it is a client of this graph.
  void OfferSelection(QORDialogAgent& agent, const QORSO& selection);
  void Adopt(QORDialogAgent& agent);

  bool IsEmpty() const;
  // A transition that leads out of the graph can be taken now.
  bool IsAtItsEnd() const;
  QORDialogState* CurrentState() const { return current_; }
  std::vector<QORDialogAgent*> OwnAgents() const;
  // With the members of agent sets and the agents of running sub-commands.
  std::vector<QORDialogAgent*> CurrentAgents() const;
  Graph& Innermost();
  QORUnicodeString Prompt() const;

  void Start();
  // Does the next thing that is due here or in a sub-command; false when there is none.
  bool Step();
  void RequestEnd(EndType type) { Life().endWanted = type; }
  void LeaveState(EndType typeForSubCommands);
  void TellFather(EndType type);
  void EndAsSubCommand(EndType type);

  bool UndoTransition();
  bool RedoTransition();

private:
  struct Firing {
    QORWeak<QORDialogAgent> agent;
    std::function<void()> restore;
  };
  struct TakenTransition {
    QORDialogState* from;
    QORDialogState* to;
    QORDiaAction action;
    Journal::Mark mark;
    std::vector<Firing> firings;
  };

  CommandLife& Life() const { return *command_.Life(); }
  bool IsRunning() const { return Life().phase == CommandLife::Running; }
  bool IsEnding() const { return Life().gone || Life().endWanted; }
  std::vector<Graph*> SubCommands() const;
  bool StepSubCommand(Graph& sub);

  void BeginRound(bool offerSelection);
  void EnterState(QORDialogState* state);
  bool RunActions(std::vector<QORDiaAction> actions);
  bool TakeNextTransition();
  std::vector<std::shared_ptr<Output>> OutputsBehind(const QORDialogTransition& transition) const;
  static bool Holds(const QORDialogTransition& transition);
  std::uint64_t Occasion(const QORDialogTransition& transition) const;
  void Remember(const QORDialogTransition& transition);
  void Take(QORDialogTransition& transition);
  void ReachEnd();
  void RearmAgents();
  void RestartSubCommands();
  void RestAt(QORDialogState* state);

  QORStateCommand& command_;
  std::deque<QORDialogState> states_;
  std::deque<QORDialogTransition> transitions_;
  std::vector<QORWeak<QORDialogAgent>> agents_;
  std::vector<QORWeak<QORAcquisitionAgent>> selectionClients_;
  QORDialogState* initial_ = nullptr;
  QORDialogState* current_ = nullptr;
  std::uint64_t enteredAt_ = 0;
  std::uint64_t restingSince_ = 0;  // after an undo no transition is tried until an agent is valued
  std::vector<TakenTransition> taken_;
  std::vector<TakenTransition> undone_;
  bool built_ = false;
};

}  // namespace host
