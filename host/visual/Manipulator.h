#pragma once

#include "command/Command.h"
#include "visual/Pictures.h"

// The press on a handle.
class QORActivate : public QORNotification {};

// One step of a drag.
class QORTransformationNotification : public QORNotification {
public:
  // The increment since the step before, bound to the handle's style.
  const QORMathTransformation& GetTransformation() const { return increment_; }
  // What the sender of a notification gives for it: null for anything but a step.
  static QORTransformationNotification* Of(QORCommand* sender, QORNotification* notification);

private:
  friend class QORManipulator;
  QORMathTransformation increment_;
};

// The keys that were held at a press.
QOR_HANDLE(QORMouseEvent)
class QORMouseEvent : public virtual QORBaseUnknown {
public:
  static constexpr int MultiSelection = 4;

  explicit QORMouseEvent(int modifiers) : modifiers_(modifiers) {}
  static QORMouseEvent_var Of(QORCommand* sender, QORNotification* notification);
  int GetModifiers() const { return modifiers_; }

private:
  int modifiers_;
};

// A handle in the viewer. It tells its father what the user does with it, and never moves by itself.
class QORManipulator : public QORCommand {
public:
  // The manipulators of the current editor, the oldest first.
  static std::vector<QORManipulator*> Shown();
  // The one whose picture is the object itself, or null.
  static QORManipulator* Over(QORBaseUnknown* object);

  // A drag sends the press, begin, one manipulate for each step, and end.
  QORNotification* GetQORActivate() { return &activate_; }
  QORNotification* GetQORBeginManipulate() { return &begin_; }
  QORNotification* GetQORManipulate() { return &step_; }
  QORNotification* GetQOREndManipulate() { return &end_; }
  // A right click, and the end of its menu.
  QORNotification* GetQORContext() { return &context_; }
  QORNotification* GetQOREndContext() { return &endContext_; }

  QOR3DBagRep* GetRep() const { return rep_; }
  bool IsGone() const override;
  void* SendCommandSpecificObject(const char* name, QORNotification* notification) override;

  // For the user's hand. After a press that the handle has kept for itself, no drag begins.
  bool Press();
  void Step(const QORMathTransformation& increment);
  void Receive(QORNotification* notification) { InterpretNotification(this, notification, nullptr); }

protected:
  QORManipulator(QORCommand* father, const char* name, QOR3DRep* rep);
  // Every notification passes here before it is sent.
  virtual void InterpretNotification(QORCommand* command, QORNotification* notification, void* data);

private:
  QOR3DBagRep_var rep_ = QORNew<QOR3DBagRep>();
  QORActivate activate_;
  QORTransformationNotification step_;
  QORNotification begin_, end_, context_, endContext_;
  bool grabbed_ = false;
};

// A handle with a place in the space of the product shown, and a way to move.
class QOR3DManipulator : public QORManipulator {
public:
  enum ManipulationStyle { ClickOnly = 0, AlongDirection = 1, InPlane = 2, AboutLine = 4 };

  QOR3DManipulator(QORCommand* father, const char* name, QOR3DRep* rep, ManipulationStyle style)
      : QORManipulator(father, name, rep), style_(style) {}

  ManipulationStyle GetStyle() const { return style_; }
  const QORMathAxis& GetPosition() const { return position_; }
  void SetPosition(const QORMathAxis& position) { position_ = position; }
  void SetTranslationDirection(const QORMathVector& direction) { direction_ = direction; }
  void SetTranslationPlane(const QORMathPlane& plane) { plane_ = plane; }
  void SetRotationLine(const QORMathLine& line) { line_ = line; }
  const QORMathLine& GetRotationLine() const { return line_; }
  // The part of a move of the mouse that the handle follows.
  QORMathVector Bound(const QORMathVector& move) const;

private:
  ManipulationStyle style_;
  QORMathAxis position_;
  QORMathDirection direction_;
  QORMathPlane plane_;
  QORMathLine line_;
};

class QOR3DVisuHandle : public QOR3DManipulator {
public:
  QOR3DVisuHandle(QORCommand* father, const char* name, ManipulationStyle style, QOR3DRep* rep = nullptr)
      : QOR3DManipulator(father, name, rep, style) {}
};

// Base of the agents that own handles. It belongs to the command in charge when it is made, and takes its handles along
// when it goes.
class QORManipulatorAgent : public QORCommand {
public:
  QORManipulatorAgent(const char* name, QORBaseUnknown* element);
  ~QORManipulatorAgent() override;

  QORBaseUnknown* GetElement() const { return element_; }
  // Also inside the handle's own notification.
  void DeleteManipulator(QORManipulator* handle) { QORCommandDeletion(handle); }

protected:
  // The notification ends here. An agent takes the press of each handle so, with nothing to do: the command above it
  // must hear only the presses that a handle passes on itself.
  void Listen(QORManipulator& handle, QORNotification* notification, std::function<void()> act);

private:
  friend class QORManipulator;
  QORBaseUnknown_var element_;
  std::vector<QORWeak<QORManipulator>> handles_;
};
