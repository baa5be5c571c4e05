/*
 * Runs commands one step at a time and turns what they write into undo steps. What the user does
 * enters through Act; once no call is on the stack, Settle repeats Step, which does the first
 * piece of work that is due, from ending commands down to starting the default one. Constructed
 * commands wait in startList_, and started ones stand on stack_, except those that run beside
 * others. The CommandLife of each carries the journal mark from which CloseScope rolls back or
 * closes a step, so the order of marks, destruction and closing matters throughout.
 */
#include "command/Engine.h"

#include <algorithm>
#include <ranges>

#include "command/Application.h"
#include "command/CommandSet.h"
#include "command/Compass.h"
#include "command/Editor.h"
#include "command/Graph.h"
#include "command/Headers.h"
#include "command/OtherDocument.h"
#include "command/Post.h"
#include "component/Errors.h"
#include "component/Log.h"
#include "component/Session.h"
#include "component/Text.h"
#include "dialog/Windows.h"
#include "model/Feature.h"

namespace host {
namespace {

// More steps than this without a user's act are a loop.
constexpr int MostStepsInOneGo = 100'000;

class SelectCommand : public QORCommand {
public:
  // Stands for the absence of a command, so that Activated can return a reference even when the
  // stack is empty.
  SelectCommand() : QORCommand(NotStarted(), nullptr, QORFrmEditor::SelectCommand, QORCommandModeExclusive) {}
};

// Sets a variable for the time of a call.
template <class T>
class Meanwhile {
public:
  // The destructor puts the former value back also when the call throws; depth_ and maker_ depend
  // on that.
  Meanwhile(T& variable, T value) : variable_(variable), former_(std::exchange(variable, std::move(value))) {}
  ~Meanwhile() { variable_ = std::move(former_); }

private:
  T& variable_;
  T former_;
};

std::string TitleOf(QORCommand& command) {
  if (command.Life()->title) return command.Life()->title->Utf8();
  if (const auto title = command.FindResource("Title")) return title->Utf8();
  return *command.GetName() ? command.GetName() : command.IsA();
}

// A command that runs with each selection, or as a part of another command, says so in its catalogue.
bool IsAnnounced(QORCommand& command) { return !command.FindResource("Unannounced"); }

bool HoldsDeleted(const QORSO& selection) {
  return std::ranges::any_of(selection.Paths(), [](const QORPathElement_var& path) { return path->HoldsDeleted(); });
}

void LetEditorsFollowModel() {
  for (QORFrmEditor* editor : QORFrmEditor::All()) editor->FollowModel();
}

}  // namespace

Engine& TheEngine() { return InSession<Engine>(); }

Engine::Engine() : select_(QORNew<SelectCommand>()) {}

void Engine::Act(const std::function<void()>& act) {
  Call(act);
  // An act made from within a call leaves the settling to the outermost one. Settling here would
  // end or destroy commands whose own code is still on the stack.
  if (depth_ == 0) Settle();
}

void Engine::ActAsOneStep(const std::string& title, const std::function<void()>& acts) {
  const bool wasSelecting = IsSelecting();
  const Journal::Mark mark = TheJournal().SetMark();
  // Called directly rather than through Call, so that, outside other calls, each Act within
  // settles by itself and the next one finds its results.
  acts();
  // A command can't go on in a part that isn't there any more.
  if (const QORFrmEditor* editor = Activated().GetEditor(); editor && editor->GetUIActiveObject().HoldsDeleted())
    LeaveCommands();
  Act([&] {
    LetEditorsFollowModel();
    // Only if no command ran before and none runs now do the changes belong to this step; a
    // command makes its own. The journal is asked last, because it drops a stretch without effect,
    // and then there is no step to make.
    if (wasSelecting && IsSelecting() && !TheJournal().ForgetIfUnchangedSince(mark)) MakeStep(title);
  });
}

void Engine::ActAsVisitor(const std::string& title, const std::function<void()>& acts) {
  ActAsOneStep(title, [&] {
    std::optional<Journal::Visit> visit;
    // Only a command that waits needs the visit, which keeps these changes apart from its own. It
    // is over when this lambda returns, before ActAsOneStep settles for the last time.
    if (!IsSelecting()) visit.emplace(title);
    acts();
  });
}

void Engine::MakeStep(const std::string& title) {
  if (!IsSelecting() || !TheJournal().CloseStep({title})) return;
  Narrate(title + ", as one undo step");
  // Lets StartDefault announce the free place and start the default command again at the next
  // settling.
  place_ = Place::Freed;
}

void Engine::Call(const std::function<void()>& call) {
  try {
    const Meanwhile<int> deeper(depth_, depth_ + 1);
    call();
  } catch (const QORError& error) {
    Log::Write(Log::Level::Error, Concat("Aborted: ", error.GetNLSMessage()));
    // An entry whose command has ceased to exist is only marked here; StartNext comes upon it
    // later and closes its scope with a roll-back.
    for (const Life& life : startList_)
      if (!life->command) life->undoAtEnd = true;
    if (!stack_.empty()) {
      // Marked, not ended, since calls into the command may still be on the stack. EndWhatWantsTo
      // ends it at the next step.
      stack_.back()->undoAtEnd = true;
      stack_.back()->endWanted = EndType::Aborted;
    }
  }
  // What constructors wrote leaves the journal as soon as the outermost call is over, before
  // another command can write behind it.
  if (depth_ == 0) HoldBackConstructors();
}

void Engine::CallAsMaker(QORCommand& command, const char* hook, const std::function<int()>& call) {
  // A command that is constructed during this call gets this one as its maker, through Enlist.
  const Meanwhile<Life> making(maker_, command.Life());
  Call([&] {
    if (const int result = call())
      Log::Write(Log::Level::Trace, Concat(command.IsA(), "::", hook, " answered ", result));
  });
}

void Engine::Settle() {
  for (int steps = 0; steps < MostStepsInOneGo; ++steps)
    if (!Step()) {
      // Listeners to the idle event may make new work, so one more step is tried after it. Only
      // when that finds nothing either is the engine at rest.
      Call([] { QORApplication::MainApplication()->PublishIdle(); });
      if (!Step()) return;
    }
  Log::Write(Log::Level::Error, Concat(TitleOf(Activated()), " runs in a loop and was aborted"));
  while (!stack_.empty()) {
    stack_.back()->undoAtEnd = true;
    EndTopmost(EndType::Aborted);
  }
}

bool Engine::Step() {
  // Windows that live beside the commands write outside all steps.
  if (stack_.empty() && !QORDiaNoEngine::Instance().HasOpenTransaction()) TheJournal().JoinIncidentalChanges();
  if (EndWhatWantsTo() || GiveWayToClosed()) return true;
  // While a child waits to start, its maker makes no transitions, so that the child gets its turn
  // first.
  if (Graph* graph = ActiveGraph(); graph && !HasChildWaiting(Activated()) && graph->Step()) return true;
  // The first that finds work ends the step, and the next step asks from the top again. Hence
  // notifications go out before commands are destroyed, and the default command and the compass
  // get their turn only when nothing else is left.
  return ThePost().OfferNextToAgents() || ThePost().SendNextPosted() || DestroyNext() || StartNext() ||
         StartDefault() || TheCompass().FollowSelection();
}

// The start list

void Engine::Enlist(QORCommand& command) {
  CommandLife& life = *command.Life();
  life.phase = CommandLife::Listed;
  // Taken at enlisting, so that what the constructor writes from here on falls into the command's
  // scope.
  life.mark = TheJournal().SetMark();
  life.maker = maker_;
  startList_.push_back(command.Life());
}

void Engine::Delist(QORCommand& command) {
  // A command that isn't listed is left as it is. One that is gets its constructor's changes put
  // back into the journal now, as it won't pass through StartNext any more.
  if (!std::erase(startList_, command.Life())) return;
  command.Life()->maker = nullptr;
  PutBackConstructor(*command.Life());
}

// The command before must end in its own world, and its roll-back must spare what the next one has written.
void Engine::HoldBackConstructors() {
  // Backwards, because a command's stretch runs from its mark to the end of the journal. With
  // marks 5 and 8 and an end at 10, the later command takes what follows 8, and the earlier one
  // what is left after 5; forwards, the earlier one would take both.
  for (const Life& life : startList_ | std::views::reverse)
    if (!life->heldBack) life->heldBack = TheJournal().TakeOff(life->mark);
}

void Engine::PutBackConstructor(CommandLife& life) {
  life.phase = CommandLife::Idle;
  if (!life.heldBack) return;
  // The journal may have changed since the command was constructed, so the mark is taken anew,
  // before the stretch returns, to keep it within the command's scope.
  life.mark = TheJournal().SetMark();
  TheJournal().PutBack(*std::exchange(life.heldBack, std::nullopt));
}

bool Engine::HasChildWaiting(const QORCommand& maker) const {
  return std::ranges::any_of(startList_, [&](const Life& each) { return each->maker == maker.Life() && !each->gone; });
}

bool Engine::StartNext() {
  if (startList_.empty()) return false;
  const Life life = startList_.front();
  if (life->command && !life->gone) MakeRoomFor(*life);
  // Making room runs the code of other commands, which may have delisted this one; then there is
  // nothing left to start, but the step has done its work.
  if (!std::erase(startList_, life)) return true;
  PutBackConstructor(*life);
  // Asked only now, when the commands before are over and the constructor's changes are back. A
  // refusal is treated like a request for destruction.
  if (life->command && !life->gone && life->mayStart) Call([&] { life->gone = !life->mayStart(); });

  if (life->command && !life->gone) {
    Start(life);
  } else {
    if (life->command) Destroy(*life->command);
    // Closed although the command never ran, because its constructor and destructor may have
    // written. The destructor comes first, so that its changes are included.
    CloseScope(*life, "Change", stack_.empty());
  }
  return true;
}

void Engine::MakeRoomFor(const CommandLife& life) {
  const int mode = life.command->GetStartMode();
  if (mode == QORCommandModeBeside) return;
  // By the order of the phases, the maker is running or suspended. What an ending maker has made
  // clears the place like any other command.
  const bool isChild =
      life.maker && life.maker->phase >= CommandLife::Running && life.maker->phase < CommandLife::Ending;
  // An exclusive command ends all others unless its maker is still at work or a command set is in
  // force. In these cases it only suspends the topmost, as other modes do.
  if (mode == QORCommandModeExclusive && !isChild && !QORStackableCommandSet::InForce()) {
    LeaveAll();
  } else if (!stack_.empty() && stack_.back()->phase == CommandLife::Running) {
    stack_.back()->phase = CommandLife::Suspended;
    Call([&] { stack_.back()->command->Desactivate(life.command, nullptr); });
  }
}

void Engine::Start(const Life& life) {
  QORCommand& command = *life->command;
  if (command.GetStartMode() == QORCommandModeBeside) {
    // Commands beside others don't enter stack_, so EndTopmost doesn't concern them; beside_ is
    // there for EndCommandsOf to find them. Those that are gone are swept out on this occasion.
    std::erase_if(beside_, [](const Life& each) { return each->gone; });
    beside_.push_back(life);
    return Call([&] { command.Activate(nullptr, nullptr); });
  }
  place_ = Place::Held;
  life->phase = CommandLife::Running;
  // selectionBefore exists whenever editor is set, which is why NoteChoice, LeaveAll and
  // RestoreSelection test only the editor before they use it.
  if ((life->editor = command.GetEditor())) (life->selectionBefore = QORNew<QORSO>())->AddSO(*life->editor->GetCSO());
  stack_.push_back(life);
  if (IsAnnounced(command)) Narrate(TitleOf(command) + " starts");
  Call([] { QORPublish(*QORCommandSelector::GetSelector(), QORCommandSelector::COMMAND_ACTIVATED, nullptr); });
  // A command with a graph is handed over to it; only one without gets its first Activate from
  // here.
  if (Graph* graph = Graph::Of(&command)) return graph->Start();
  CallAsMaker(command, "Activate", [&] { return command.Activate(nullptr, nullptr); });
}

// Works in two steps: a freed place is first announced, and only if nothing has started in the
// meantime does the next call start the editor's default command. The place counts as held before
// that start, so that a default command that fails or refuses isn't tried again at every step.
bool Engine::StartDefault() {
  if (!stack_.empty() || place_ == Place::Held) return false;
  if (place_ == Place::Freed) {
    place_ = Place::Announced;
    Call([] { QORPublish(*QORCommandSelector::GetSelector(), QORCommandSelector::NO_ACTIVATED_COMMAND, nullptr); });
    return true;
  }
  place_ = Place::Held;
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor || editor->GetDefaultCommand() == QORFrmEditor::SelectCommand) return true;
  Call([&] {
    if (QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(editor->GetDefaultCommand()))
      header->StartCommand();
  });
  return true;
}

// The end

bool Engine::EndWhatWantsTo() {
  if (stack_.empty()) return false;
  CommandLife& life = *stack_.back();
  if (life.gone || life.endWanted) {
    EndTopmost(life.endWanted.value_or(EndType::Aborted));
    return true;
  }
  // A waiting child goes first: its maker is neither resumed nor completed before the child has
  // had its turn.
  if (HasChildWaiting(*life.command)) return false;
  if (life.phase == CommandLife::Suspended) {
    ResumeTopmost();
    return true;
  }
  // A command with a graph goes on until its end is requested. One without has done all its work
  // in Activate and is completed here.
  if (ActiveGraph()) return false;
  EndTopmost(EndType::Completed);
  return true;
}

// The user has closed the dialog of a command that waits under others.
bool Engine::GiveWayToClosed() {
  const auto isClosed = [](const Life& life) {
    const Graph* graph = life->phase == CommandLife::Suspended ? Graph::Of(life->command) : nullptr;
    return graph && graph->IsAtItsEnd();
  };
  // Only the topmost goes in each step. This repeats until the closed command is the topmost
  // itself and EndWhatWantsTo resumes it.
  if (std::ranges::none_of(stack_, isClosed)) return false;
  LeaveTopmost();
  return true;
}

void Engine::LeaveCommands() {
  if (stack_.empty()) return;
  LeaveAll();
  Act([] {});
}

// The user's next act is for what is selected now. Where that goes with the commands, it is for what he has chosen
// last.
void Engine::LeaveAll() {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  // The shared pointer keeps the life of the lowest command, and with it the selection from before
  // all of them, beyond that command's end. It is used only if something in the present selection
  // has vanished with the commands.
  const Life first = stack_.empty() ? nullptr : stack_.front();
  QORSO selected;
  if (editor) selected.AddSO(*editor->GetCSO());
  while (!stack_.empty()) LeaveTopmost();
  if (!editor || !first) return;
  if (HoldsDeleted(selected) && first->editor == editor) selected.Replace(*first->selectionBefore);
  selected.RemoveDeleted();
  Call([&] { editor->GetCSO()->Replace(selected); });
}

void Engine::LeaveTopmost() { EndTopmost(DropUnfinished()); }

// How the topmost command ends when the user turns to something else.
EndType Engine::DropUnfinished() {
  // Stays false for a command that isn't a QORStateCommand and for one that throws on the way;
  // both end as aborted.
  bool isRestFinished = false;
  if (auto* command = dynamic_cast<QORStateCommand*>(stack_.back()->command.Get()))
    Call([&] { isRestFinished = command->DropUnfinished(); });
  return isRestFinished ? EndType::Completed : EndType::Aborted;
}

void Engine::ResumeTopmost() {
  CommandLife& life = *stack_.back();
  life.phase = CommandLife::Running;
  CallAsMaker(*life.command, "Activate", [&] { return life.command->Activate(nullptr, nullptr); });
  // EndWhatWantsTo passes over a running command that has a graph, so one with an empty graph is
  // marked as completed here, unless Activate has just made another child.
  if (Graph* graph = ActiveGraph(); graph && graph->IsEmpty() && !HasChildWaiting(*life.command))
    life.endWanted = EndType::Completed;
}

void Engine::Finish(QORCommand& command, EndType type) {
  CommandLife& life = *command.Life();
  // From here on MakeRoomFor no longer treats what this command has made as the child of a command
  // at work.
  life.phase = CommandLife::Ending;
  Graph* graph = Graph::Of(&command);
  if (graph) graph->LeaveState(type);
  // Fetched before Cancel and kept in the life, because CloseScope needs it when the command
  // itself is destroyed.
  Call([&] { life.globalUndo = QORHandle<QORCommandGlobalUndo>::Take(command.GetGlobalUndo()); });
  QORStateCancelNotification notification(type);
  Call([&] { command.Cancel(nullptr, &notification); });
  life.phase = CommandLife::Ended;
  life.endWanted.reset();
  if (graph) graph->TellFather(type);
}

void Engine::EndTopmost(EndType type) {
  const Life life = stack_.back();
  QORCommand& command = *life->command;
  // Title and announcement are read now, since the command no longer exists when they are told.
  const std::string title = TitleOf(command);
  const bool isAnnounced = IsAnnounced(command);
  Finish(command, type);
  // Makes DestroyWhenQuiet ignore further requests for this command, which is released below and
  // must not be released twice.
  life->gone = true;
  while (DestroyNext()) continue;
  Destroy(command);
  stack_.pop_back();
  // Comes after the destruction, so that what the destructor wrote still belongs to the scope, and
  // after the pop, so that an empty stack tells that this was the outermost command.
  const bool kept = CloseScope(*life, title, stack_.empty());
  if (life->editor && stack_.empty()) life->editor->GetHSO()->Empty();
  if (isAnnounced)
    Narrate(title + (kept ? " ends, as one undo step" : life->undoAtEnd ? " ends, and is taken back" : " ends"));
  if (stack_.empty()) place_ = Place::Freed;
}

// A selection that has gone with what was taken back gives way to the one before.
void Engine::RestoreSelection(const CommandLife& life) {
  if (!life.editor || !HoldsDeleted(*life.editor->GetCSO())) return;
  life.selectionBefore->RemoveDeleted();
  life.editor->GetCSO()->Replace(*life.selectionBefore);
}

// True when it made an undo step of its own. Inside another command, what is kept joins the outer scope.
bool Engine::CloseScope(CommandLife& life, const std::string& title, bool isOutermost) {
  bool kept = false;
  const QORHandle<QORCommandGlobalUndo> globalUndo = std::move(life.globalUndo);
  if (isOutermost) QORDiaNoEngine::Instance().ForgetTransactions();
  // Steps that were made by hand go only with an undo.
  const Journal::Mark begin = life.undoAtEnd ? life.mark : std::max(life.mark, TheJournal().EndOfSteps());
  // With a mark of 5 and steps made by hand up to 8, begin is 8 for a command whose changes are
  // kept and 5 for one that is undone. The new mark lies behind the visits, so that neither the
  // roll-back nor the step takes them in.
  life.mark = TheJournal().PutVisitsFirst(begin, isOutermost);
  if (life.undoAtEnd) {
    // Three calls rather than one, so that an error in the roll-back doesn't keep the selection
    // from being restored or the features from being checked.
    Call([&] { TheJournal().RollBack(life.mark); });
    Call([&] { RestoreSelection(life); });
    Call(Feature::CheckRestored);
  } else if (isOutermost && !TheJournal().ForgetIfUnchangedSince(life.mark)) {
    kept = TheJournal().CloseStep(StepLabelOf(title, globalUndo));
  }
  Call(LetEditorsFollowModel);
  return kept;
}

void Engine::CloseRound(QORCommand& command) {
  CommandLife& life = *command.Life();
  // A maker that only waits for its child has no step of its own.
  const auto isAtWork = [&](const Life& each) { return each->command != &command && Graph::Of(each->command); };
  CloseScope(life, TitleOf(command), std::ranges::none_of(stack_, isAtWork));
  // The command goes on: its next round starts with a mark of its own, and the undo of this round
  // doesn't carry over.
  life.undoAtEnd = false;
  life.mark = TheJournal().SetMark();
}

void Engine::EndCommandsOf(QORFrmEditor* editor) {
  // Since only the topmost can end, commands that stand above one of this editor go with it,
  // whichever editor they belong to.
  const auto isOfEditor = [&](const Life& life) {
    return life->command && (!editor || life->command->GetEditor() == editor);
  };
  while (std::ranges::any_of(stack_, isOfEditor)) editor ? LeaveTopmost() : EndTopmost(EndType::EditorClosed);
  for (const Life& life : beside_)
    if (isOfEditor(life)) DestroyWhenQuiet(*life->command);
  for (const Life& life : startList_)
    if (isOfEditor(life)) DestroyWhenQuiet(*life->command);
  // The ends above have freed the place; holding it again keeps the settling from starting a
  // default command while the editor closes.
  place_ = Place::Held;
  Act([] {});
}

// Destruction

void Engine::DestroyWhenQuiet(QORCommand& command) {
  CommandLife& life = *command.Life();
  if (std::exchange(life.gone, true)) return;
  // StartNext destroys listed commands that are gone, and EndWhatWantsTo those on the stack. Only
  // the others need the queue; in both places, a command would be released twice.
  if (life.phase != CommandLife::Listed && std::ranges::count(stack_, command.Life()) == 0) doomed_.push_back(&command);
}

bool Engine::DestroyNext() {
  if (doomed_.empty()) return false;
  QORCommand& command = *doomed_.front();
  doomed_.pop_front();
  if (Graph* graph = Graph::Of(&command)) graph->EndAsSubCommand(EndType::Aborted);
  Call([&] { command.Release(); });
  return true;
}

// With what its destructor asks to destroy.
void Engine::Destroy(QORCommand& command) {
  Call([&] { command.Release(); });
  while (DestroyNext()) continue;
}

// The user

bool Engine::OfferPick(const Pick& pick) {
  // Every listening agent is offered the pick, even after one has wanted it. If it was wanted but
  // Output is the same afterwards, it had no effect, and the user is told why, except for right
  // clicks and picks without a path.
  bool wanted = false;
  const auto before = Output::Now();
  for (QORDialogAgent* agent : ListeningAgents()) {
    wanted |= agent->TakesPicks() || (!pick.path && dynamic_cast<QORIndicationAgent*>(agent));
    agent->Offer(pick);
  }
  if (wanted && Output::Now() == before && pick.path && !pick.rightClick) RefusePick(pick.path);
  return wanted;
}

void Engine::NoteChoice() {
  // All commands of the current editor are brought up to date, not just the topmost, because
  // LeaveAll reads the selection of the lowest.
  for (const Life& life : stack_)
    if (life->editor && life->editor == QORFrmEditor::GetCurrentEditor())
      life->selectionBefore->Replace(*life->editor->GetCSO());
}

void Engine::RefusePick(const QORPathElement* picked) {
  for (QORDialogAgent* each : ListeningAgents()) {
    const auto* agent = picked ? dynamic_cast<QORAcquisitionAgent*>(each) : nullptr;
    if (const auto reason = agent ? agent->ExplainRefusal(*picked) : std::nullopt) return Narrate(reason->Utf8());
  }
  Narrate("This doesn't suit. " + Prompt().Utf8());
}

void Engine::Escape() {
  if (QORDlgDialog* inner = QORDlgDialog::StandingOverAnother(Activated()))
    return Act([&] { inner->SendNotification(inner, inner->GetWindCloseNotification()); });
  Act([&] {
    Graph* graph = ActiveGraph();
    if (!graph) return;
    // If something finished stays, the whole command is asked to end; otherwise only its innermost
    // graph is.
    const EndType type = DropUnfinished();
    (type == EndType::Completed ? *graph : graph->Innermost()).RequestEnd(type);
  });
}

std::optional<std::string> Engine::Undo() { return TakeStep(&Journal::Undo, &Graph::UndoTransition); }

std::optional<std::string> Engine::Redo() { return TakeStep(&Journal::Redo, &Graph::RedoTransition); }

// With an empty stack the journal takes the step; otherwise the active graph takes back or repeats
// a transition, and the journal's steps stay as they are. Nothing is returned when the command has
// no active graph or its graph has no such transition.
std::optional<std::string> Engine::TakeStep(std::optional<std::string> (Journal::*inModel)(),
                                            bool (Graph::*inCommand)()) {
  if (!IsSelecting()) QORShowWindowOf(Activated());
  std::optional<std::string> taken;
  Act([&] {
    if (stack_.empty())
      taken = (TheJournal().*inModel)();
    else if (ActiveGraph() && (ActiveGraph()->*inCommand)())
      taken = "the last act in " + TitleOf(Activated());
    FollowUndoOrRedo();
  });
  return taken;
}

// To those who live beside the commands, an undo is one that has come and gone.
void Engine::FollowUndoOrRedo() {
  Feature::CheckRestored();
  LetEditorsFollowModel();
  if (stack_.empty()) place_ = Place::Freed;
}

bool Engine::Repeat() {
  const QORIRepeatableCommand_var repeatable = &Activated();
  if (!repeatable) return false;
  Activated().Life()->repeated = true;
  Call([&] { repeatable->SetRepeatMode(); });
  return true;
}

QORCommand& Engine::Activated() {
  // EndTopmost destroys a command before it pops it; in between, the select command stands in for
  // it.
  return stack_.empty() || !stack_.back()->command ? *select_ : *stack_.back()->command;
}

QORCommand& Engine::InCharge() {
  // Without a held-back stretch, the call that constructed the command isn't over yet. The latest
  // such command is the innermost one under construction.
  for (const Life& life : startList_ | std::views::reverse)
    if (!life->heldBack && life->command) return *life->command;
  return Activated();
}

Graph* Engine::ActiveGraph() {
  return stack_.empty() || stack_.back()->phase != CommandLife::Running ? nullptr : Graph::Of(&Activated());
}

std::vector<QORDialogAgent*> Engine::ListeningAgents(bool ofSuspendedToo) {
  std::vector<QORDialogAgent*> agents;
  for (const Life& life : stack_)
    if (Graph* graph = Graph::Of(life->command); graph && (ofSuspendedToo || graph == ActiveGraph()))
      std::ranges::copy(graph->CurrentAgents(), std::back_inserter(agents));
  // Compares the command's editor with the one in front. The filter then keeps either the agents
  // for other documents or the ordinary ones, never both.
  const bool isElsewhere = Activated().GetEditor() != QORFrmEditor::GetCurrentEditor();
  std::erase_if(agents, [&](QORDialogAgent* agent) {
    return !agent->IsSwitchedOn() || QOROtherDocumentAgent::Holds(*agent) != isElsewhere;
  });
  return agents;
}

QORUnicodeString Engine::Prompt() { return ActiveGraph() ? ActiveGraph()->Innermost().Prompt() : ""; }

void Engine::Narrate(const std::string& text) const {
  if (narrator) narrator(text);
}

}  // namespace host
