/*
 * Gives commands the means to describe their dialog as states that hold agents and transitions
 * that fire on conditions. States and transitions live in the Graph that each command owns, and
 * the methods for them hand on to it. Conditions are built here: each pairs a test with the
 * outputs that it reads, and And, Or and Not carry both parts along. On ties these together for
 * the usual case of one agent that moves the dialog on.
 */
#include "command/StateCommand.h"

#include "command/Graph.h"
#include "component/Registration.h"

using namespace host;

namespace {

QORDiaCondition Naming(QORDialogAgent* agent, bool (*test)(const Output&)) {
  // The test shares the output itself and so doesn't depend on the agent's lifetime. For a null
  // agent it reads a fresh output that no agent fills.
  const std::shared_ptr<Output> output = agent ? agent->GetOutput() : std::make_shared<Output>();
  QORDiaCondition condition = QORStateCommand::Filter([=](QORDialogAgent*) { return test(*output); });
  condition.outputs = {output};
  return condition;
}

QORDiaCondition Joined(const QORDiaCondition& first, const QORDiaCondition& second,
                       std::function<bool(QORDialogAgent*)> test) {
  // The copy brings the outputs of the first condition, and those of the second follow. Joining
  // the conditions of agents a and b thus names both outputs, whatever the new test does.
  QORDiaCondition joined = first;
  joined.test = std::move(test);
  joined.outputs.insert(joined.outputs.end(), second.outputs.begin(), second.outputs.end());
  return joined;
}

}  // namespace

void QORDialogState::AddDialogAgent(QORDialogAgent* agent) {
  if (!agent) return;
  // An agent that is added again moves to the end, which is also its new place in the order of
  // picks.
  RemoveDialogAgent(agent);
  agents_.emplace_back(agent);
  graph_.Adopt(*agent);
}

void QORDialogState::RemoveDialogAgent(QORDialogAgent* agent) {
  std::erase_if(agents_, [&](const auto& each) { return !each || each == agent; });
}

QORStateCommand::QORStateCommand(const QORString& name, unsigned long long behaviour, QORCommandMode mode)
    : QORDialogAgent(name, behaviour, mode), graph_(std::make_unique<Graph>(*this)) {
  // A command that runs beside others isn't enlisted with the engine; one with the default
  // exclusive mode is.
  if (mode != QORCommandModeBeside) TheEngine().Enlist(*this);
}

// Defined here because destroying the unique_ptr needs the complete Graph, which the header only
// declares.
QORStateCommand::~QORStateCommand() = default;

void QORStateCommand::InitializeAcquisition() {
  QORDialogAgent::InitializeAcquisition();
  // Only an ended command goes back to idle. One in another phase keeps it, so re-arming doesn't
  // throw a running command back to its start.
  if (Life()->phase == CommandLife::Ended) Life()->phase = CommandLife::Idle;
}

std::vector<QORDialogAgent*> QORStateCommand::Members() { return graph_->OwnAgents(); }
void QORStateCommand::Abort() { graph_->RequestEnd(EndType::Aborted); }

QORDialogState* QORStateCommand::GetInitialState(const char* name) { return graph_->InitialState(name); }
QORDialogState* QORStateCommand::AddDialogState(const char* name) { return graph_->AddState(name); }
void QORStateCommand::RemoveState(QORDialogState* state) { graph_->RemoveState(state); }
QORDialogState* QORStateCommand::GetCurrentState() const { return graph_->CurrentState(); }
void QORStateCommand::AddCSOClient(QORAcquisitionAgent* agent) { graph_->AddSelectionClient(agent); }

QORDialogTransition* QORStateCommand::AddTransition(QORDialogState* from, QORDialogState* to, QORDiaCondition condition,
                                                    QORDiaAction action) {
  QORDialogTransition* transition = graph_->AddTransition({from, to, std::move(condition)});
  transition->AddAction(std::move(action));
  return transition;
}

void QORStateCommand::On(QORDialogAgent* agent, QORDialogState* from, QORDialogState* to, QORDiaAction action) {
  const auto rearmAfter = [agent](QORDiaAction::Step step) {
    return [agent, step = std::move(step)] {
      // The step runs before the agent is re-armed, so it can still read the value. Its answer is
      // passed on, and a missing step counts as success.
      const bool succeeded = !step || step();
      agent->InitializeAcquisition();
      return succeeded;
    };
  };
  // The run step is wrapped even when it is empty, for the agent must be re-armed without an
  // action too. A transition without `to` is left as it is, so the final value survives.
  if (to) action.run = rearmAfter(std::move(action.run));
  // An empty redo has to stay empty: wrapped, it would pass for a redo of the command's own, and
  // the engine would no longer take the changes back itself.
  if (to && action.redo) action.redo = rearmAfter(std::move(action.redo));
  from->AddDialogAgent(agent);
  AddTransition(from, to, IsOutputSetCondition(agent), std::move(action));
}

QORDiaCondition QORStateCommand::Filter(std::function<bool(QORDialogAgent*)> test) {
  QORDiaCondition filter;
  // The outputs aren't filled in, since a bare function doesn't tell what it reads.
  filter.test = std::move(test);
  return filter;
}

QORDiaCondition QORStateCommand::IsOutputSetCondition(QORDialogAgent* agent) {
  return Naming(agent, [](const Output& output) { return output.IsValued(); });
}

QORDiaCondition QORStateCommand::IsOutputNotSetCondition(QORDialogAgent* agent) {
  return Naming(agent, [](const Output& output) { return output.state == Output::EndedWithout; });
}

QORDiaCondition QORStateCommand::And(const QORDiaCondition& first, const QORDiaCondition& second) {
  // Both conditions are copied into the test, so the arguments may be temporaries.
  return Joined(first, second, [=](QORDialogAgent* agent) { return first(agent) && second(agent); });
}

QORDiaCondition QORStateCommand::Or(const QORDiaCondition& first, const QORDiaCondition& second) {
  return Joined(first, second, [=](QORDialogAgent* agent) { return first(agent) || second(agent); });
}

QORDiaCondition QORStateCommand::Not(const QORDiaCondition& condition) {
  // The null second condition adds nothing: the negation names the same outputs as the condition
  // it turns round.
  return Joined(condition, nullptr, [=](QORDialogAgent* agent) { return !condition(agent); });
}

QOR_CLASS(QORStateCommand, QORDialogAgent)
