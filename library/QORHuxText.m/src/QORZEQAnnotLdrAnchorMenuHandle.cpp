/*
 * Turns a handle number into a leader and offers three changes in its menu: automatic anchor mode,
 * and standard behaviour on or off. The constructor reads the present state to decide which
 * entries can be picked. A picked entry goes through the wrapper made in AddChange, which runs the
 * change in a transaction and hands that to the global undo.
 */
#include "QORZEQAnnotLdrAnchorMenuHandle.h"

#include "command/Editor.h"
#include "command/Undo.h"
#include "component/Catalogues.h"
#include "drafting/Text.h"
#include "drafting/ToleranceFrame.h"

namespace {

constexpr const char* Catalogue = "QORDrwAnnotLdrAnchorMenuHandle";
constexpr int AutomaticAnchor = 0;

// Before the anchors stands the annotation's own handle; for texts and frames also the double arrow and the tails.
QORIDrwLeader_var LeaderOfHandle(QORIDftElementWithLeader* element, int handleNumber) {
  int count = 0;
  if (!element || FAILED(element->GetLeaderCount(&count))) return nullptr;
  // A text with 2 leaders has 4 handles in front (its own, the double arrow and 2 tails), so
  // handle 5 is leader 1 and handle 6 is leader 2. Another kind of annotation has 1 in front, so
  // handle 2 is leader 1.
  const int handlesBefore = Is<QORIDrwText>(element) || Is<QORIDftGDT>(element) ? 2 + count : 1;
  QORIDrwLeader_var leader;
  element->GetLeader(handleNumber - handlesBefore, leader.Out());
  return leader;
}

}  // namespace

// leader_ is computed from element_, so element_ must stay declared before it in the class.
QORZEQAnnotLdrAnchorMenuHandle::QORZEQAnnotLdrAnchorMenuHandle(QORCommand* father, const char* name, QORDialog& menu,
                                                               QORIDrwAnnotationComponent* annotation, int handleNumber)
    : QORHandleMenu(father, name), element_(annotation), leader_(LeaderOfHandle(element_, handleNumber)) {
  using Menu = QORZEQAnnotLdrAnchorMenuHandle;
  QORMathPoint2D anchor;
  int mode = 0, isStandard = 0;
  const bool isAutomatic = leader_ && SUCCEEDED(leader_->GetAnchor(&anchor, &mode)) && mode == AutomaticAnchor;
  if (element_) element_->GetStandardBehavior(&isStandard);
  AddChange(menu, "AutoModeOn", &Menu::OnAutoModeOn, !isAutomatic);
  AddChange(menu, "StandardBehaviorOn", &Menu::OnStandardBehaviorOn, !isStandard);
  AddChange(menu, "StandardBehaviorOff", &Menu::OnStandardBehaviorOff, isStandard);
}

void QORZEQAnnotLdrAnchorMenuHandle::AddChange(QORDialog& menu, const char* name,
                                               void (QORZEQAnnotLdrAnchorMenuHandle::*change)(), bool isSensitive) {
  const auto changeAsOneStep = [this, name, change] {
    QORDiaNoEngine* undo = GetEditor() ? GetEditor()->GetNoEngine() : nullptr;
    if (!undo) return (this->*change)();
    const int transaction = undo->NewTransaction();
    (this->*change)();
    undo->CommitTransaction(transaction, transaction);
    // A change that altered nothing leaves no entry in the undo list.
    if (!undo->IsEmptyTransaction(transaction))
      QORUndoCommand(GetGlobalUndo(), QORMsgCatalog::BuildMessage(Catalogue, name)).AddTransaction(transaction);
  };
  AddItem(menu, {Catalogue, name}, changeAsOneStep, isSensitive);
}

void QORZEQAnnotLdrAnchorMenuHandle::OnAutoModeOn() {
  if (leader_) leader_->SetAnchorMode(AutomaticAnchor);
}

void QORZEQAnnotLdrAnchorMenuHandle::SetStandardBehavior(int on) {
  if (element_) element_->SetStandardBehavior(on);
}
