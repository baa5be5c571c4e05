#pragma once

#include <functional>
#include <string>
#include <vector>

#include "visual/Manipulator.h"

// The user's hand on the handles of the viewer. An act that a user couldn't do raises host::Refusal.
class QORHandleUser {
public:
  // Runs after the last step of a drag, while the button is still down.
  explicit QORHandleUser(std::function<void()> beforeRelease = [] {}) : beforeRelease_(std::move(beforeRelease)) {}

  // Of two with one name, the one that turns or the one that doesn't.
  static QOR3DManipulator& Find(const std::string& name, bool turning = false);

  // The moves and angles follow one another, each from where the one before has ended. Outside a command a drag is one
  // undo step.
  void Drag(QOR3DManipulator& handle, const std::vector<QORMathVector>& moves) const;
  void Turn(QOR3DManipulator& handle, const std::vector<double>& degrees) const;
  static void Click(QORManipulator& handle);

  // The steps in which the mouse makes a turn: two at least, and none beyond a quarter turn.
  static std::vector<double> StepsOfTurn(double degrees);

private:
  void Perform(const char* title, QORManipulator& handle, const std::vector<QORMathTransformation>& steps) const;

  std::function<void()> beforeRelease_;
};
