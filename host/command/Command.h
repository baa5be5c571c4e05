#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "component/Events.h"
#include "component/Strings.h"

class QORCommandGlobalUndo;
class QORFrmEditor;
namespace host {
struct CommandLife;
}

// What a starting command does to the active one.
enum QORCommandMode {
  QORCommandModeExclusive = 0,  // ends it
  QORCommandModeShared = 1,     // suspends it
  QORCommandModeBeside = 3,     // nothing: it never takes the place
};

// The argument of `Cancel`.
class QORStateCancelNotification : public QORNotification {
public:
  enum Type { Completed = 0, Aborted = 1, EditorClosed = 2 };

  explicit QORStateCancelNotification(Type type) : type_(type) {}
  // Aborted for any other notification.
  static Type TypeOf(QORNotification* notification);

private:
  Type type_;
};

// What a subscription waits for: one notification object, or any of a class.
class QORNotificationKind {
public:
  QORNotificationKind(QORNotification* notification) : notification_(notification) {}
  QORNotificationKind(const char* className) : className_(className) {}
  bool Matches(QORNotification* notification) const;
  bool operator==(const QORNotificationKind& other) const;

private:
  QORWeak<QORNotification> notification_;
  std::string className_;
};

// Base of commands, agents and dialogs. One without a father is run by the engine as soon as that is quiet, and its
// undo scope begins in this constructor.
QOR_HANDLE(QORCommand)
class QORCommand : public QOREventSubscriber {
public:
  using NotificationCallback = std::function<void(QORCommand* from, QORNotification*, void* data)>;

  explicit QORCommand(QORCommand* father = nullptr, const char* name = "",
                      QORCommandMode mode = QORCommandModeExclusive);

  // The results of these three are logged, not obeyed. `Activate` comes again after each suspension; `Cancel` once, at
  // every end.
  virtual int Activate(QORCommand* from, QORNotification* notification);
  virtual int Desactivate(QORCommand* from, QORNotification* notification);
  virtual int Cancel(QORCommand* from, QORNotification* notification);
  // Asked once, before `Cancel`. The engine takes over one reference.
  virtual QORCommandGlobalUndo* GetGlobalUndo() { return nullptr; }
  // At the end, everything since the constructor is taken back.
  void ExecuteUndoAtEnd();
  bool IsUndoneAtEnd() const;

  const char* GetName() const { return name_; }
  int GetStartMode() const { return mode_; }
  QORFrmEditor* GetEditor() const { return editor_; }
  QORCommand* GetFather() const { return father_; }
  void SetFather(QORCommand* father);

  // A null sender means any. Answers an identifier above 0.
  int AddAnalyseNotificationCB(QORCommand* from, QORNotificationKind kind, NotificationCallback callback,
                               void* data = nullptr);
  template <class Self>
  int AddAnalyseNotificationCB(QORCommand* from, QORNotificationKind kind,
                               void (Self::*method)(QORCommand*, QORNotification*, void*), void* data = nullptr) {
    return AddAnalyseNotificationCB(from, std::move(kind), std::bind_front(method, dynamic_cast<Self*>(this)), data);
  }

  // Climbs from `to` through its fathers; the nearest that listens takes it. Callbacks run at once, agents wait.
  void SendNotification(QORCommand* from, QORCommand* to, QORNotification* notification);
  void SendNotification(QORCommand* to, QORNotification* notification) { SendNotification(this, to, notification); }
  // Delivers when the engine is quiet, and takes over the reference.
  void PostNotification(QORCommand* from, QORCommand* to, QORNotification* notification);
  virtual void* SendCommandSpecificObject(const char* name, QORNotification* notification);

  // Gives up the reference from its creation. It counts as gone at once and is destroyed when the engine is quiet.
  void RequestDelayedDestruction();
  virtual bool IsGone() const;

  // Texts are looked up level by level. By default the levels are the registered classes, the most derived first.
  virtual QORString GetResourceFilename(int level);
  virtual QORString GetResourceClass(int level);
  virtual int IsOtherResourceFile(int level);
  void SetResourceIdentifier(const QORString& name) { resourceIdentifier_ = name; }
  const QORString& GetResourceIdentifier() const { return resourceIdentifier_; }
  std::optional<QORUnicodeString> FindResource(const std::string& key);

  // The engine's record of this command.
  const std::shared_ptr<host::CommandLife>& Life() const { return life_; }

protected:
  // For agents, dialogs and handles, which the engine never starts.
  struct NotStarted {};
  QORCommand(NotStarted, QORCommand* father, const char* name, QORCommandMode mode = QORCommandModeBeside);

private:
  QORString name_;
  QORString resourceIdentifier_;
  QORCommandMode mode_;
  QORWeak<QORCommand> father_;
  QORWeak<QORFrmEditor> editor_;
  std::shared_ptr<host::CommandLife> life_;
};

// RequestDelayedDestruction for a pointer that may be null.
void QORCommandDeletion(QORCommand* command);

// Owns an agent, dialog or handle: asks for its destruction when it is replaced or goes. Null once the object has died
// some other way.
template <class T>
class QOROwned {
public:
  QOROwned(T* owned = nullptr) : owned_(owned) {}
  QOROwned(const QOROwned&) = delete;
  ~QOROwned() { QORCommandDeletion(owned_.Get()); }
  QOROwned& operator=(T* owned) {
    if (owned != owned_.Get()) QORCommandDeletion(std::exchange(owned_, owned).Get());
    return *this;
  }

  T* Get() const { return owned_.Get(); }
  operator T*() const { return Get(); }
  T* operator->() const {
    if (!Get()) QORRaiseNullHandle();
    return Get();
  }

private:
  QORWeak<T> owned_;
};

// Null when no library has a factory of that name.
QORCommand* QORCreateCommand(const char* className, void* argument);

QOR_HANDLE(QORIRepeatableCommand)
class QORIRepeatableCommand : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIRepeatableCommand, QORBaseUnknown)
  virtual HRESULT SetRepeatMode() = 0;
};

class QORCommandSelector : public virtual QORBaseUnknown {
public:
  static constexpr const char* NO_ACTIVATED_COMMAND = "no more activated command";
  static constexpr const char* COMMAND_ACTIVATED = "command activated";

  static QORCommandSelector* GetSelector();
  // The command that holds the place; "Select" when no other does.
  QORCommand* GetActivatedCommand();
};

class QORDbcModifierToolbox {
public:
  // S_OK while the user holds Shift.
  static HRESULT ShiftPressed(QORCommand* command, QORNotification* notification);
};
