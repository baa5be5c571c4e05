/*
 * Runs the handles of the viewer and carries what the user does with them to the commands that
 * listen. A handle enters itself in a list of the session, and in that of its agent if it has one.
 * `Press`, `Step` and `Receive` all lead through `InterpretNotification`, which sends the
 * notification on. A receiver then asks the sender by name for details, such as the increment of a
 * step or the held keys.
 */
#include "visual/Manipulator.h"

#include <algorithm>

#include "command/Editor.h"
#include "command/Engine.h"
#include "component/Registration.h"
#include "component/Session.h"

using namespace host;

namespace {

constexpr std::string_view TransformationQuestion = "QORTransformationNotification";
constexpr std::string_view MouseQuestion = "QORMouseEvent";
// The engine's held keys are passed on unchanged as the modifiers of a mouse event, so both sides
// must use the same value.
static_assert(QORMouseEvent::MultiSelection == MultiSelectKey);

// Weak, so the list doesn't keep a handle alive; an entry turns empty when its handle goes.
struct Handles {
  std::vector<QORWeak<QORManipulator>> all;
};

void Enter(std::vector<QORWeak<QORManipulator>>& handles, QORManipulator& handle) {
  // Dropping the empty entries at each entry keeps the list from growing with handles long gone.
  // The order of the others stays, the oldest first.
  std::erase_if(handles, [](const auto& each) { return !each; });
  handles.emplace_back(&handle);
}

template <class T>
T* AskSender(QORCommand* sender, std::string_view question, QORNotification* notification) {
  // The answer comes as `void*`, so the cast holds only if the sender returned exactly a `T*` for
  // this question.
  return sender ? static_cast<T*>(sender->SendCommandSpecificObject(question.data(), notification)) : nullptr;
}

}  // namespace

QORTransformationNotification* QORTransformationNotification::Of(QORCommand* sender, QORNotification* notification) {
  return AskSender<QORTransformationNotification>(sender, TransformationQuestion, notification);
}

QORMouseEvent_var QORMouseEvent::Of(QORCommand* sender, QORNotification* notification) {
  return QORMouseEvent_var::Take(AskSender<QORMouseEvent>(sender, MouseQuestion, notification));
}

QORManipulator::QORManipulator(QORCommand* father, const char* name, QOR3DRep* rep)
    : QORCommand(NotStarted(), father, name) {
  // A null picture adds nothing, and the handle then has an empty bag.
  rep_->AddChild(rep);
  Enter(InSession<Handles>().all, *this);
  if (auto* agent = dynamic_cast<QORManipulatorAgent*>(father)) Enter(agent->handles_, *this);
}

std::vector<QORManipulator*> QORManipulator::Shown() {
  std::vector<QORManipulator*> shown;
  for (QORManipulator* handle : InSession<Handles>().all)
    if (handle && !handle->IsGone() && handle->GetEditor() == QORFrmEditor::GetCurrentEditor()) shown.push_back(handle);
  return shown;
}

QORManipulator* QORManipulator::Over(QORBaseUnknown* object) {
  // A null object matches nothing, so `Over` gives null for it.
  const auto showsObject = [&](const QOR3DRep_var& rep) { return object && object->IsEqual(rep->GetPictured()); };
  for (QORManipulator* handle : Shown())
    if (std::ranges::any_of(handle->GetRep()->GetChildren(), showsObject)) return handle;
  return nullptr;
}

// A handle also counts as gone as soon as its father is, even if it still exists itself.
bool QORManipulator::IsGone() const { return QORCommand::IsGone() || (GetFather() && GetFather()->IsGone()); }

void* QORManipulator::SendCommandSpecificObject(const char* name, QORNotification* notification) {
  // Compares the text of the name, but the identity of the notification: press, begin and end get
  // null here, as does another handle's step.
  if (name == TransformationQuestion && notification == &step_) return &step_;
  // Made anew for each question; `QORMouseEvent::Of` puts it into a handle at once.
  if (name == MouseQuestion) return new QORMouseEvent(TheEngine().heldKeys);
  return nullptr;
}

bool QORManipulator::Press() {
  // Cleared first, so that an earlier press doesn't count. Only `InterpretNotification` below sets
  // it again; an override that doesn't pass the press on leaves it false, and no drag follows.
  grabbed_ = false;
  Receive(&activate_);
  return grabbed_;
}

void QORManipulator::Step(const QORMathTransformation& increment) {
  // Set before sending, since receivers read it during the notification. The one `step_` serves
  // all steps, so a receiver must copy an increment that it needs later.
  step_.increment_ = increment;
  Receive(&step_);
}

void QORManipulator::InterpretNotification(QORCommand*, QORNotification* notification, void*) {
  if (notification == &activate_) grabbed_ = true;
  SendNotification(this, notification);
}

QORMathVector QOR3DManipulator::Bound(const QORMathVector& move) const {
  // The projection on the direction: a move of (3, 4, 0) along (1, 0, 0) gives (3, 0, 0). In a
  // plane, going to its coordinates and back drops the part across it.
  if (style_ == AlongDirection) return direction_ * (move * direction_);
  return style_ == InPlane ? plane_.To3D(plane_.To2D(move)) : QORMathVector();
}

QORManipulatorAgent::QORManipulatorAgent(const char* name, QORBaseUnknown* element)
    : QORCommand(NotStarted(), &TheEngine().InCharge(), name), element_(element) {}

QORManipulatorAgent::~QORManipulatorAgent() {
  for (QORManipulator* handle : handles_) DeleteManipulator(handle);
}

void QORManipulatorAgent::Listen(QORManipulator& handle, QORNotification* notification, std::function<void()> act) {
  // Bound to this one notification of this one handle, so press, begin, step and end each need
  // their own call.
  AddAnalyseNotificationCB(&handle, notification, [act = std::move(act)](auto...) { act(); });
}

QOR_CLASS(QORActivate, QORNotification)
QOR_CLASS(QORTransformationNotification, QORNotification)
QOR_CLASS(QORManipulator, QORCommand)
QOR_CLASS(QOR3DManipulator, QORManipulator)
QOR_CLASS(QOR3DVisuHandle, QOR3DManipulator)
QOR_CLASS(QORManipulatorAgent, QORCommand)
