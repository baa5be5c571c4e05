/*
 * Rebuilds the menu on request from the captures in the current selection. They are counted by
 * state and by whether they have a representation, and the counts decide which entries are
 * offered.
 */
#include "annotation/Capture.h"
#include "command/Application.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// The contextual menu of a capture. Its entries speak for all selected captures.
class QOREContextualMenuCapture : public QORExtIContextualMenu {
public:
  QOREContextualMenuCapture() { Menu.AddChild(new QORCmdSeparator("ZEQSeparator")); }

  HRESULT GetContextualMenu(QORCmdContainer*& menu) override {
    // Handed out before the editor is looked for, so the caller has the menu even when the call
    // fails.
    menu = &Menu;
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    if (!editor) return E_FAIL;
    int current = 0, notCurrent = 0, withLabel = 0;
    for (const QORPathElement_var& path : editor->GetCSO()->Paths())
      if (const QORIXOVCapture_var capture = path->GetLeaf()) {
        int state = 0;
        capture->GetCurrentState(&state);
        ++(state == 1 ? current : notCurrent);
        if (Ask(capture, &QORIXOVCapture::GetRepresentation)) ++withLabel;
      }
    const bool isInLayout = QORFrmLayout::GetCurrentLayout()->GetCurrentWindow()->IsAKindOf("QORV7KWindow");
    // One current and one other capture make 2: neither display entry is offered, but setting and
    // unsetting both are.
    const bool canDisplay = current + notCurrent == 1 && !isInLayout;

    Offer("QORZEQDisplayCaptureHdr", canDisplay);
    Offer("QORZEQDisplayAndSetCurrentCaptureHdr", canDisplay);
    Offer("QORZEQSetCaptureCurrentHdr", notCurrent > 0);
    Offer("QORZEQUnsetCaptureCurrentHdr", current > 0);
    Offer("ZEQAddLeader", withLabel > 0);
    Offer("QORZEQCapMgt", true);
    return S_OK;
  }

private:
  void Offer(const char* entry, bool applies) {
    // Menu keeps its entries between calls, so without this an entry would be doubled or outlast
    // its condition.
    Menu.RemoveChild(entry);
    if (applies) Menu.AddChild(new QORCmdStarter(entry));
  }
};

QOR_EXTENSION(QOREContextualMenuCapture, "QORZEQCapture", QORIContextualMenu)
