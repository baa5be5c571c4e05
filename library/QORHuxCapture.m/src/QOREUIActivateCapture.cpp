/*
 * Runs when a capture is entered or left in the user interface. Entering records the capture, and
 * what was in work before it, in the editor's controller and then hands the capture to the display
 * service. Leaving tells that service, but the controller keeps its record.
 */
#include "QORIZEQCaptureController.h"
#include "QORZEQAnnotationHelpers.h"
#include "command/Behaviours.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "services/CaptureDisplay.h"

// Entering a capture opens its workshop and shows what it holds.
class QOREUIActivateCapture : public QORExtIUIActivate {
public:
  QOREUIActivateCapture() : QORExtIUIActivate("ZEQCapture", "SelectHeader") {}

  void UIActivate(QORPathElement* path) override {
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    const QORIZEQCaptureController_var controller = editor;
    const QORIXOVCapture_var capture = GetImpl();
    if (!controller || !capture) return;

    // Read before the base class activates the capture, because the owner is what was in work
    // until then.
    const QORPathElement inWork = editor->GetActiveObject();
    if (inWork.GetLeaf() && QORPathOf(capture, &inWork)) {
      controller->SetCaptureOwner(inWork.GetLeaf());
      QORExtIUIActivate::UIActivate(path);
      controller->SetCurrentCapture(capture);
      Refresh();
    }
    // A capture whose contents were not set can still be entered, but it isn't handed to the
    // display service.
    if (QORIProperty_var(capture)->HasProperty(QORIXOVCapture::ContentsNotSet)) return;
    if (const auto display = QORService<QORIZEQCaptureDisplay>()) display->DisplayCapture(capture);
  }

  void UIDeactivate() override {
    QORExtIUIActivate::UIDeactivate();
    if (const auto display = QORService<QORIZEQCaptureDisplay>()) display->LeaveCapture(QORIXOVCapture_var(GetImpl()));
    Refresh();
  }

private:
  void Refresh() { QORZEQRedraw(GetImpl()); }
};

QOR_EXTENSION(QOREUIActivateCapture, "QORZEQCapture", QORIUIActivate)
