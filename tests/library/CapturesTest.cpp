// What the scenarios of captures can't reach.

#include "QORIZEQCaptureController.h"
#include "command/Editor.h"
#include "support/HostTest.h"

namespace {

using Captures = HostTest;

// After two captures and one exit, Capture.2 is still the current one and Capture.1 the owner; the
// second exit puts Plate back in work.
TEST_F(Captures, EachEditorRemembersTheOneEnteredLast) {
  Play("open Plate\n start ZEQCapture\n press OK\n start ZEQCapture\n press OK\n start ZEQCaptureExit");
  const QORIZEQCaptureController_var controller = QORFrmEditor::GetCurrentEditor();
  EXPECT_TRUE(Ask(controller, &QORIZEQCaptureController::GetCurrentCapture) == Named("Capture.2"));
  EXPECT_TRUE(Ask(controller, &QORIZEQCaptureController::GetCaptureOwner) == Named("Capture.1"));
  Play("start ZEQCaptureExit\n expect in work is Plate");

  Play("open Spindle");
  EXPECT_FALSE(Ask(QORFrmEditor::GetCurrentEditor(), &QORIZEQCaptureController::GetCurrentCapture));
  // The controller still belongs to the editor of Plate although Spindle is open. Setting null
  // returns a failure, yet the current capture is cleared.
  EXPECT_EQ(controller->SetCurrentCapture(nullptr), E_FAIL);
  EXPECT_FALSE(Ask(controller, &QORIZEQCaptureController::GetCurrentCapture));
}

}  // namespace
