/*
 * Keeps the handles of the object selected last in step with the selection, and moves that object
 * through its own interface. FollowSelection compares a snapshot of the situation with the former
 * one, and only a difference takes the handles down and puts them up again. The mover that has
 * accepted the handles is held in moved_; the axis and the drag work on it, and without one both
 * report that there is nothing.
 */
#include "command/Compass.h"

#include <dlfcn.h>

#include "command/Editor.h"
#include "command/Engine.h"
#include "command/Headers.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "geometry/Product.h"
#include "geometry/ProductStore.h"

namespace host {
namespace {

bool MayBeMoved(QORBaseUnknown* object) {
  // Looked up by name among the loaded libraries at each call; when none exports it, nothing may
  // be moved.
  const auto condition =
      reinterpret_cast<int (*)(QORBaseUnknown*)>(dlsym(RTLD_DEFAULT, "QORZEQConditionsSelectMove3D"));
  return condition && condition(object);
}

QORISelectMove3D_var MoverOf(QORPathElement& path) {
  QORBaseUnknown* object = path.GetLeaf();
  if (const QORISelectMoveSelector_var selector = object; selector && FAILED(selector->GetObjectToMove(&path, &object)))
    return nullptr;
  const bool isInProduct = Is<QORIProduct>(path[0]);
  return isInProduct ? QORISelectMove3D_var(QORIAsmSelectMove3D_var(object)) : QORISelectMove3D_var(object);
}

}  // namespace

Compass& TheCompass() { return InSession<Compass>(); }

Compass::Situation Compass::Present() {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  QORPathElement* last = editor ? editor->GetCSO()->PathAt(editor->GetCSO()->GetSize() - 1) : nullptr;
  // Without a movable object at the end of the selection, or while a command runs, the situation
  // is the empty one, which differs from the former and so takes standing handles down.
  if (!last || !TheEngine().IsSelecting() || !Is<QORISelectMove3D>(last->GetLeaf())) return {};
  const QORCommandHeader* rotate = QORCommandHeader::GetHeaderFromList("SelectRotate");
  return {*last, editor->GetUIActiveObject(), rotate && rotate->GetCmdState() == 1, TheJournal().StepCount()};
}

bool Compass::FollowSelection() {
  const Situation present = Present();
  if (present == situation_) return false;
  // Stored before the handles are touched: Activate reads it, and an activation that fails isn't
  // tried again at every step.
  situation_ = present;
  TheEngine().Call([&] {
    Deactivate();
    Activate();
  });
  return true;
}

void Compass::Activate() {
  const QORISelectMove3D_var mover = MoverOf(situation_.selected);
  if (!mover || !MayBeMoved(situation_.selected.GetLeaf())) return;
  HearPressesPassedOn();
  if (SUCCEEDED(mover->ActivateCustomHandle(this))) moved_ = mover;
}

void Compass::Deactivate() {
  if (const QORISelectMove3D_var former = std::exchange(moved_, nullptr)) former->DeactivateCustomHandle();
  customHandle_ = nullptr;
}

// The handle that lies over the object passes on a click with the multi-selection key.
void Compass::HearPressesPassedOn() {
  if (std::exchange(hearsPresses_, true)) return;
  TheEngine().Activated().AddAnalyseNotificationCB(nullptr, "QORActivate", [this](auto...) {
    if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor()) editor->GetCSO()->RemoveElement(&situation_.selected);
  });
}

HRESULT Compass::Register(QORBaseUnknown* handle) {
  customHandle_ = handle;
  return OkIf(customHandle_);
}

std::optional<QORMathAxis> Compass::GetAxis() const {
  const QORI3DCompassSnap_var snap = moved_;
  QORMathAxis axis;
  int kind = 0;
  if (!snap || FAILED(snap->GetCompassAxis(&axis, &kind))) return std::nullopt;
  return PlacementOf(situation_.selected) * axis;
}

bool Compass::Drag(const char* title, const std::vector<QORMathTransformation>& totals) {
  if (totals.empty() || !GetAxis()) return false;
  // Held apart from moved_, because the first Act settles the engine, and FollowSelection may put
  // another mover there before the reset.
  const QORISelectMove3D_var moved = moved_;
  const QORMathTransformation placement = PlacementOf(situation_.selected);
  // With a placement that shifts by (10, 0, 0) and a total that turns by 90° about the product's z
  // axis, the object's own origin goes to (10, 0, 0), then to (0, 10, 0), and back in its own
  // space to (-10, 10, 0).
  const auto inOwnSpace = [&](const QORMathTransformation& total) { return placement.Inverse() * total * placement; };
  bool followed = false;
  const auto drag = [&] {
    if (FAILED(moved->PreviewTransformation(inOwnSpace(totals.front())))) return;
    for (const QORMathTransformation& total : totals) {
      QORMathTransformation step = inOwnSpace(total);
      followed |= SUCCEEDED(moved->Move(step)) && !step.IsIdentity();
    }
  };
  TheEngine().ActAsOneStep(title, [&] {
    TheEngine().Act(drag);
    // An act of its own, so that the reset comes even when a QORError has broken off the drag.
    TheEngine().Act([&] { moved->ResetTransformation(); });
  });
  return followed;
}

QOR_CLASS(Compass, QORBaseUnknown, QORI3DCustomHandleManager)

}  // namespace host
