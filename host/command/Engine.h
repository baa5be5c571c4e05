#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "command/Command.h"
#include "command/Selection.h"
#include "command/Undo.h"
#include "model/Journal.h"

class QORDialogAgent;

namespace host {

class Graph;
struct Pick;
using EndType = QORStateCancelNotification::Type;

enum Keys { ShiftKey = 1, MultiSelectKey = 4 };

// What the engine knows of a command. It outlives the command, because the undo scope includes the destructor.
struct CommandLife {
  enum Phase { Idle, Listed, Running, Suspended, Ending, Ended };

  explicit CommandLife(QORCommand* command) : command(command) {}

  QORWeak<QORCommand> command;
  Phase phase = Idle;
  bool gone = false;
  bool repeated = false;
  std::optional<EndType> endWanted;
  std::shared_ptr<CommandLife> maker;     // whose BuildGraph or Activate constructed it
  std::optional<QORUnicodeString> title;  // of the header that started it; a class may serve several
  std::function<bool()> mayStart;         // asked when the command before is over; a refusal has told the user why

  Journal::Mark mark = 0;
  std::optional<Journal::Stretch> heldBack;  // what its constructor wrote, until it starts
  bool undoAtEnd = false;
  QORWeak<QORFrmEditor> editor;      // once it has started
  QORHandle<QORSO> selectionBefore;  // or what the user has selected since then
  QORHandle<QORCommandGlobalUndo> globalUndo;
};

// Runs commands: starts them, takes their transitions, ends them and makes their undo steps. All of that happens only
// when it is quiet, that is, while no call into a command is on the stack.
class Engine {
public:
  Engine();

  // Runs something that the user does, then settles.
  void Act(const std::function<void()>& act);
  // Runs acts that belong together, such as a drag. Outside a command, what they change is one undo step.
  void ActAsOneStep(const std::string& title, const std::function<void()>& acts);
  // Runs acts of another workbench. A command that waits goes on, also in another window, and they are no part of it.
  void ActAsVisitor(const std::string& title, const std::function<void()>& acts);
  // Outside a command, makes an undo step of what stands in none yet.
  void MakeStep(const std::string& title);
  // Calls into a command. A QORError that comes out aborts the running command and takes its changes back.
  void Call(const std::function<void()>& call);

  // False when no agent is switched on for picks: the pick is then the selection's.
  bool OfferPick(const Pick& pick);
  // What is selected now is the user's own choice. No running command gives back what was selected before it.
  void NoteChoice();
  // Tells the user that the running command has no use for what was picked, and why if an agent knows.
  void RefusePick(const QORPathElement* picked = nullptr);
  void Escape();
  // Of the last step, or of the last transition while a command runs. What was undone; nothing when nothing was.
  std::optional<std::string> Undo();
  std::optional<std::string> Redo();
  // False when the running command can't be repeated.
  bool Repeat();
  // The user turns to something else: what is in hand goes, what is finished stays, and the commands are over when the
  // call returns.
  void LeaveCommands();
  // The same for those of an editor whose window closes, and for what lives beside them. With null, the session ends.
  void EndCommandsOf(QORFrmEditor* editor);

  QORCommand& Activated();
  // The command under construction, else the activated one.
  QORCommand& InCharge();
  bool IsSelecting() const { return stack_.empty(); }
  // The switched-on agents of the current state, those of running sub-commands in their place. While another
  // window than that of the command is in front, only those that wait for other documents.
  std::vector<QORDialogAgent*> ListeningAgents(bool ofSuspendedToo = false);
  QORUnicodeString Prompt();

  int heldKeys = 0;
  // Told when a command takes the place and when it has left it.
  std::function<void(const std::string&)> narrator;

  // For commands and their graphs.
  void Enlist(QORCommand& command);
  void Delist(QORCommand& command);
  void DestroyWhenQuiet(QORCommand& command);
  void CallAsMaker(QORCommand& command, const char* hook, const std::function<int()>& call);
  bool HasChildWaiting(const QORCommand& maker) const;
  void Finish(QORCommand& command, EndType type);
  void CloseRound(QORCommand& command);

private:
  using Life = std::shared_ptr<CommandLife>;

  void Settle();
  bool Step();
  bool EndWhatWantsTo();
  bool GiveWayToClosed();
  bool DestroyNext();
  bool StartNext();
  bool StartDefault();

  void HoldBackConstructors();
  void PutBackConstructor(CommandLife& life);
  void MakeRoomFor(const CommandLife& life);
  void Start(const Life& life);
  void EndTopmost(EndType type);
  void LeaveAll();
  void LeaveTopmost();
  EndType DropUnfinished();
  static void RestoreSelection(const CommandLife& life);
  void ResumeTopmost();
  std::optional<std::string> TakeStep(std::optional<std::string> (Journal::*inModel)(), bool (Graph::*inCommand)());
  void FollowUndoOrRedo();
  bool CloseScope(CommandLife& life, const std::string& title, bool isOutermost);
  void Destroy(QORCommand& command);
  void Narrate(const std::string& text) const;
  Graph* ActiveGraph();

  QORCommand_var select_;
  std::deque<Life> startList_;
  std::vector<Life> stack_;  // the active command last, those that it suspended before it
  std::vector<Life> beside_;
  std::deque<QORCommand*> doomed_;
  Life maker_;
  enum class Place { Held, Freed, Announced } place_ = Place::Held;
  int depth_ = 0;
};

Engine& TheEngine();

}  // namespace host
