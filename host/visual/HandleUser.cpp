/*
 * Plays the user's mouse on the handles shown in the viewer. `Find` picks a handle by name, `Drag`
 * and `Turn` cut the wanted movement into small transformations, and `Perform` sends them between
 * press and release as one engine step. `Click` only presses. What a user couldn't do is refused
 * before anything is sent.
 */
#include "visual/HandleUser.h"

#include "command/Engine.h"
#include "component/Refusal.h"
#include "component/Text.h"

using namespace host;

namespace {

bool Turns(const QOR3DManipulator& handle) { return handle.GetStyle() == QOR3DManipulator::AboutLine; }

}  // namespace

QOR3DManipulator& QORHandleUser::Find(const std::string& name, bool turning) {
  QOR3DManipulator* found = nullptr;
  std::vector<std::string> names;
  for (QORManipulator* each : QORManipulator::Shown()) {
    auto* handle = dynamic_cast<QOR3DManipulator*>(each);
    // The name is collected first in the condition, so that the refusal below can list all names.
    // The first handle of that name is taken whatever its style, and a later one replaces it only
    // if it turns as asked. A lone handle is thus found even when `turning` doesn't fit it.
    if (names.emplace_back(each->GetName()) == name && handle && (!found || Turns(*handle) == turning)) found = handle;
  }
  if (names.empty()) throw Refusal("no handles are shown; pick an annotation first");
  if (!found) RefuseUnknown("handle", name, names);
  return *found;
}

// A receiver only notes where the drag began at its first step, so each move is sent in two halves.
void QORHandleUser::Drag(QOR3DManipulator& handle, const std::vector<QORMathVector>& moves) const {
  std::vector<QORMathTransformation> steps;
  // The move is first cut down to what the handle can follow, then halved: 10 along its direction
  // becomes two steps of 5.
  for (const QORMathVector& move : moves) steps.insert(steps.end(), 2, QORMathTransformation(handle.Bound(move) * 0.5));
  Perform("Drag", handle, steps);
}

void QORHandleUser::Turn(QOR3DManipulator& handle, const std::vector<double>& degrees) const {
  if (!Turns(handle))
    throw Refusal(Concat("the handle ", handle.GetName(), " doesn't turn; the corners do after `start SelectRotate`"));
  std::vector<QORMathTransformation> steps;
  for (const double turn : degrees)
    for (const double step : StepsOfTurn(turn)) steps.emplace_back(handle.GetRotationLine(), step * QORDegreeToRadian);
  Perform("Turn", handle, steps);
}

void QORHandleUser::Click(QORManipulator& handle) {
  TheEngine().Act([&] { handle.Press(); });
}

std::vector<double> QORHandleUser::StepsOfTurn(double degrees) {
  if (std::abs(degrees) > 360) throw Refusal("a turn has at most 360 degrees, either way");
  // Up to 180 degrees two steps suffice, above that four: 180 gives 2 of 90, and 270 gives 4 of
  // 67.5. The sign is kept, so -90 gives 2 of -45.
  const int count = std::abs(degrees) > 180 ? 4 : 2;
  return std::vector<double>(count, degrees / count);
}

void QORHandleUser::Perform(const char* title, QORManipulator& pressed,
                            const std::vector<QORMathTransformation>& steps) const {
  // What a notification sets off may delete the handle, so it is held weakly and tested anew
  // before each act. Once it is gone, the remaining steps, `beforeRelease_` and the end are
  // skipped.
  const QORWeak<QORManipulator> handle = &pressed;
  bool held = true;
  const auto whileHeld = [&](const std::function<void()>& act) {
    if (held && handle && !handle->IsGone()) TheEngine().Act(act);
  };
  TheEngine().ActAsOneStep(title, [&] {
    // False when the handle kept the press for itself; then nothing that follows is sent.
    whileHeld([&] { held = handle->Press(); });
    whileHeld([&] { handle->Receive(handle->GetQORBeginManipulate()); });
    for (const QORMathTransformation& step : steps) whileHeld([&] { handle->Step(step); });
    whileHeld(beforeRelease_);
    whileHeld([&] { handle->Receive(handle->GetQOREndManipulate()); });
  });
}
