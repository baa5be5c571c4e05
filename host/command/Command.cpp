/*
 * Gives commands, agents and dialogs their common base: identity, place in the tree of fathers,
 * notifications and texts. The class does little itself. Starting and destroying are left to the
 * engine, delivery to the post, and what the engine must know about a command stands in the shared
 * life record.
 */
#include "command/Command.h"

#include "command/Editor.h"
#include "command/Engine.h"
#include "command/Post.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"

using namespace host;

// A null notification counts as Aborted too, since the cast of null yields null.
QORStateCancelNotification::Type QORStateCancelNotification::TypeOf(QORNotification* notification) {
  const auto* cancel = dynamic_cast<QORStateCancelNotification*>(notification);
  return cancel ? cancel->type_ : Aborted;
}

// A class name, when given, decides alone; otherwise it must be the very same object. Null matches
// nothing.
bool QORNotificationKind::Matches(QORNotification* notification) const {
  return notification &&
         (className_.empty() ? notification == notification_ : notification->IsAKindOf(className_.c_str()));
}

bool QORNotificationKind::operator==(const QORNotificationKind& other) const {
  return notification_.Get() == other.notification_.Get() && className_ == other.className_;
}

// The editor is the one current at construction, and the command keeps it when another window
// comes to the front later.
QORCommand::QORCommand(NotStarted, QORCommand* father, const char* name, QORCommandMode mode)
    : name_(name),
      resourceIdentifier_(name),
      mode_(mode),
      father_(father),
      editor_(QORFrmEditor::GetCurrentEditor()),
      life_(std::make_shared<CommandLife>(this)) {}

QORCommand::QORCommand(QORCommand* father, const char* name, QORCommandMode mode)
    : QORCommand(NotStarted(), father, name, mode) {
  // The derived constructors have yet to run here, so the command is only enlisted; the engine
  // starts it once it is quiet.
  if (!father) TheEngine().Enlist(*this);
}

int QORCommand::Activate(QORCommand*, QORNotification*) { return 0; }
int QORCommand::Desactivate(QORCommand*, QORNotification*) { return 0; }
int QORCommand::Cancel(QORCommand*, QORNotification*) { return 0; }

void QORCommand::ExecuteUndoAtEnd() { life_->undoAtEnd = true; }
bool QORCommand::IsUndoneAtEnd() const { return life_->undoAtEnd; }

// Ignores a father that is this command or stands below it: if A is B's father, A.SetFather(B)
// climbs from B to A and returns. Such a ring would leave any climb through the fathers without an
// end.
void QORCommand::SetFather(QORCommand* father) {
  for (QORCommand* above = father; above; above = above->GetFather())
    if (above == this) return;
  father_ = father;
  // With a father it is no longer the engine's to start. Setting null later doesn't enlist it
  // again.
  if (father) TheEngine().Delist(*this);
}

int QORCommand::AddAnalyseNotificationCB(QORCommand* from, QORNotificationKind kind, NotificationCallback callback,
                                         void* data) {
  return ThePost().Subscribe(*this, from, std::move(kind), std::move(callback), data);
}

void QORCommand::SendNotification(QORCommand* from, QORCommand* to, QORNotification* notification) {
  ThePost().Send(from, to, notification);
}

void QORCommand::PostNotification(QORCommand* from, QORCommand* to, QORNotification* notification) {
  ThePost().SendLater(from, to, QORNotification_var::Take(notification));
}

void* QORCommand::SendCommandSpecificObject(const char*, QORNotification*) { return nullptr; }

void QORCommand::RequestDelayedDestruction() { TheEngine().DestroyWhenQuiet(*this); }

bool QORCommand::IsGone() const { return life_->gone; }

// Level 0 is the object's own class, each further level one base up. For a class directly under
// QORCommand, level 1 is QORCommand and level 2 QOREventSubscriber. Past the root the answer is
// empty, which ends the search in FindResource.
QORString QORCommand::GetResourceFilename(int level) {
  const TypeEntry* type = &GetMetaObject()->Type();
  for (; type && level > 0; --level) type = type->Base();
  return type ? type->Name() : "";
}

// The qualified call bypasses overrides, so a class that redirects only its file name keeps its
// class names as prefixes.
QORString QORCommand::GetResourceClass(int level) { return QORCommand::GetResourceFilename(level); }

int QORCommand::IsOtherResourceFile(int) { return 0; }

std::optional<QORUnicodeString> QORCommand::FindResource(const std::string& key) {
  for (int level = 0;; ++level) {
    const std::string catalogue = GetResourceFilename(level).Utf8();
    // The one way out without a text: an override of GetResourceFilename must answer empty at some
    // level, or a missing key loops forever.
    if (catalogue.empty()) return std::nullopt;
    // Within a level the key prefixed with the class wins over the bare one, and both come before
    // the next level.
    if (auto text = FindText(catalogue, Concat(GetResourceClass(level), ".", key))) return text;
    if (auto text = FindText(catalogue, key)) return text;
  }
}

void QORCommandDeletion(QORCommand* command) {
  if (command) command->RequestDelayedDestruction();
}

QORCommand* QORCreateCommand(const char* className, void* argument) {
  const Dictionary::Factory factory = className ? Dictionary::FactoryOf(className) : nullptr;
  return factory ? dynamic_cast<QORCommand*>(factory(argument)) : nullptr;
}

QORCommandSelector* QORCommandSelector::GetSelector() { return &InSession<QORCommandSelector>(); }

QORCommand* QORCommandSelector::GetActivatedCommand() { return &TheEngine().Activated(); }

// Reads the engine's held keys and neither argument, so both may be null.
HRESULT QORDbcModifierToolbox::ShiftPressed(QORCommand*, QORNotification*) {
  return OkIf(TheEngine().heldKeys & ShiftKey);
}

QOR_CLASS(QORStateCancelNotification, QORNotification)
QOR_CLASS(QORCommand, QOREventSubscriber)
