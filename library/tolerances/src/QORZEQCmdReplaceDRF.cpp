/*
 * Waits for a tolerance, then for a reference frame, and puts that frame in place of the
 * tolerance's present one through QORIReplace. The tolerance is kept in Annotation, which both the
 * filter of the second pick and ReplaceFrame read. The filter also shows its verdict on a
 * candidate through the cursor, which the destructor sets back.
 */
#include "annotation/Tolerance.h"
#include "component/Registration.h"
#include "model/ObjectBehaviours.h"
#include "services/CreationBase.h"
#include "visual/Viewer.h"

// Gives a tolerance another reference frame, by two picks. Repeated, it stays with its first tolerance.
class QORZEQCmdReplaceDRF : public QORZEQCmdCreationBase, public QORIRepeatableCommand {
public:
  QORZEQCmdReplaceDRF() { SetResourceIdentifier("QORZEQCmdReplaceDRF"); }
  ~QORZEQCmdReplaceDRF() override { ShowCursor(true); }

  HRESULT BuildGraph() override {
    SelectionAgent = new QORPathElementAgent("ZEQSelectionAgent", "QORIZEQAssociatedRefFrame", ToleranceBehavior);
    SelectionAgent->SetFilter(Filter(&QORZEQCmdReplaceDRF::FilterModifiable));
    AddCSOClient(SelectionAgent);
    SecondAgent = new QORPathElementAgent("DatumRefFrame", QORIZEQReferenceFrame::InterfaceName, FrameBehavior);
    SecondAgent->SetFilter(Filter(&QORZEQCmdReplaceDRF::AcceptFrame));

    QORDialogState* first = GetInitialState("InitialState");
    MainState = AddDialogState("InitialStateReplace");
    // The undo empties Annotation, so TakeTolerance accepts another tolerance even in a repeated
    // command.
    On(SelectionAgent, first, MainState, Action(&QORZEQCmdReplaceDRF::TakeTolerance, [this] { Annotation = nullptr; }));
    On(SecondAgent, MainState, nullptr, &QORZEQCmdReplaceDRF::ReplaceFrame);
    return S_OK;
  }

  HRESULT SetRepeatMode() override {
    isRepeated_ = true;
    return S_OK;
  }

private:
  static constexpr unsigned long long ToleranceBehavior = 0x800810, FrameBehavior = 0x801030;

  void TakeTolerance() {
    // When repeated, a new pick counts only if the first tolerance was undone or no longer exists.
    if (!isRepeated_ || !Annotation || Annotation->IsNull()) Annotation = SelectionAgent->GetElementValue();
  }

  bool AcceptFrame(QORPathElementAgent* agent) {
    const QORIReplace_var tolerance = Annotation;
    const QORIZEQReferenceFrame_var frame = agent->GetElementValue();
    // Starts at 0, so a frame passes only when IsValid both succeeds and sets it. The frame that
    // the tolerance has already is refused as well.
    int valid = 0;
    const bool accepted = tolerance && SUCCEEDED(tolerance->IsValid(&role_, frame, valid)) && valid &&
                          frame != Ask(Annotation, &QORIZEQAssociatedRefFrame::GetReferenceFrame);
    ShowCursor(accepted);
    return accepted;
  }

  void ReplaceFrame() {
    QORIReplace_var(Annotation)->Replace(&role_, SecondAgent->GetElementValue());
    UpdateManagement();
  }

  static void ShowCursor(bool accepts) {
    if (QORViewer* viewer = QORViewer::GetSelectedViewer())
      viewer->SetCursor(accepts ? QORViewer::UsualCursor : QORViewer::RefusingCursor);
  }

  // Shared by IsValid and Replace, so the role that was judged is the one that gets replaced.
  const QORUnicodeString role_ = "ReferenceFrame";
  bool isRepeated_ = false;
};

QOR_COMMAND(QORZEQCmdReplaceDRF, QORZEQCmdCreationBase, QORIRepeatableCommand)
