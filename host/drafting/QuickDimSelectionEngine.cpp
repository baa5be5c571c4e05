/*
 * Runs the picking for a quick dimension as a command beside its father, which holds the dimension
 * itself. There is one state, to which picks of elements, clicks and lining up lead back. A pick
 * is turned into a selection record and offered to the father; a click or a line-up places the
 * preview. Actions return whether they made an undo step, and picks also note whether they ended a
 * confirmed dimension, so that undoing them can open it again.
 */
#include "drafting/QuickDimSelectionEngine.h"

#include "command/Engine.h"
#include "component/Registration.h"
#include "drafting/AmbiguityAgent.h"
#include "drafting/DraftingView.h"
#include "drafting/QuickDimension.h"

using SelectionEngine = QORQuickDimSelectionEngineExt;

SelectionEngine::QORQuickDimSelectionEngineExt(QORQuickDimCmdExt& command)
    : QORStateCommand("SelectionEngine", QORCommandModeBeside) {
  SetFather(&command);
}

SelectionEngine::~QORQuickDimSelectionEngineExt() = default;

// The constructor sets the father. One of another class would make the cast throw std::bad_cast.
QORQuickDimCmdExt& SelectionEngine::Command() const { return dynamic_cast<QORQuickDimCmdExt&>(*GetFather()); }
QORString SelectionEngine::GetResourceFilename(int level) { return Command().GetResourceFilename(level); }
int SelectionEngine::IsOtherResourceFile(int level) { return Command().IsOtherResourceFile(level); }
void SelectionEngine::SetView(QORIView* view) { View = view; }

HRESULT SelectionEngine::BuildGraph() {
  state_ = GetInitialState("Picking");
  On(end_, state_, nullptr);

  elements_ = CreateElementAgent();
  if (WantsElements()) AddCSOClient(elements_);
  // Do, undo and redo: a redone pick runs the same way, but tells the father that it is redone.
  On(elements_, state_, state_,
     Action([this] { return Action_CreateObjects(false); }, &SelectionEngine::UndoPick,
            [this] { return Action_CreateObjects(true); }));
  On(indication_, state_, state_,
     Action(&SelectionEngine::Click, &SelectionEngine::ReopenDimension, &SelectionEngine::Click));

  lineUp_ = Command().Create3PtsAmbiguityAgent();
  lineUp_->SetFilter(Filter([this](QORDialogAgent*) { return Command().CanLineUpWith(lineUp_->GetElementValue()); }));
  On(lineUp_, state_, state_,
     Action(&SelectionEngine::LineUp, &SelectionEngine::ReopenDimension, &SelectionEngine::LineUp));

  ShowPrompt();
  return S_OK;
}

void SelectionEngine::ShowPrompt() {
  // The first condition that holds wins, so a confirmed preview has to be asked for before a
  // preview as such.
  state_->SetResourceID(!WantsElements()                 ? "Place"
                        : Command().IsPreviewConfirmed() ? "PlaceOrPickNext"
                        : Command().HasPreview()         ? "PlaceOrPick"
                        : Command().IsInSeries()         ? "PickNext"
                        : CurrentSelectionResult         ? "PickSecond"
                                                         : "PickFirst");
}

// False, as for all that makes no undo step.
bool SelectionEngine::Refuse() {
  host::TheEngine().RefusePick();
  return false;
}

bool SelectionEngine::Action_CreateObjects(bool redone) {
  const QORPathElement picked = *elements_->GetValue();
  if (!Command().HasPreview() && !Command().MayGoOn()) return false;
  const bool endsConfirmed = Command().IsPreviewConfirmed();
  // A pick after a confirmed preview begins the next dimension. If it is then refused, the ended
  // one is opened again.
  if (endsConfirmed) EndDimension();
  if (!TakePicked(picked, redone)) {
    if (endsConfirmed) ReopenDimension();
    return Refuse();
  }
  endsConfirmed_.push_back(endsConfirmed);
  ShowPrompt();
  return true;
}

bool SelectionEngine::TakePicked(const QORPathElement& picked, bool redone) {
  View = FindSelectionView(picked);
  const QORAnn3D2DSelection_var record =
      View ? ProcessSelectedElement(picked.GetLeaf(), PointInSheet.value_or(QORMathPoint2D()), ReadAnnInfoOption())
           : nullptr;
  if (!record) return false;

  // The record is in place while the father decides. If he declines, the cleaning still works on
  // the refused record, and only then does the former one return.
  const QORAnn3D2DSelection_var former = std::exchange(CurrentSelectionResult, record);
  if (!Command().Action_IncrementNbSel(redone)) {
    BeforeUndoCleanSelection();
    CurrentSelectionResult = former;
    return false;
  }
  return true;
}

void SelectionEngine::UndoPick() {
  BeforeUndoCleanSelection();
  Command().UndoPick();
  CurrentSelectionResult = Command().GetLastPick();
  // Each successful pick has left one entry. If A and B gave a confirmed dimension and C began the
  // next, the entries are false, false, true: undoing C reopens the dimension, undoing B only
  // renews the prompt.
  const bool endedConfirmed = endsConfirmed_.back();
  endsConfirmed_.pop_back();
  endedConfirmed ? ReopenDimension() : ShowPrompt();
}

bool SelectionEngine::Click() {
  // The point is kept after the click, and later picks pass it on with their element.
  PointInSheet = indication_->GetValue();
  Command().Action_ApplyMove();
  return Place();
}

bool SelectionEngine::LineUp() { return Command().LineUpWith(lineUp_->GetElementValue()) && Place(); }

bool SelectionEngine::TakesSeveralDimensions() const {
  return WantsElements() && Command().GetStartMode() != QORCommandModeBeside;
}

// Only an act that has placed a dimension, and leaves the command running, can be undone.
bool SelectionEngine::Place() {
  // Settled before EndDimension changes what the father holds. In the other case the command ends
  // if it may, and false tells that there is nothing to undo.
  const bool goesOn = Command().HasPreview() && TakesSeveralDimensions();
  if (goesOn)
    EndDimension();
  else if (Command().MayGoOn())
    End();
  return goesOn;
}

void SelectionEngine::EndDimension() {
  CurrentSelectionResult = nullptr;
  Command().EndDimension();
  DimensionEnded();
  ShowPrompt();
}

void SelectionEngine::ReopenDimension() {
  // Mirrors EndDimension: there the father ends first and DimensionEnded comes after, here
  // DimensionReopened comes before the father reopens.
  DimensionReopened();
  Command().ReopenDimension();
  ShowPrompt();
}

void SelectionEngine::ResetIndication() {
  // Where no elements are wanted, a preview is all there is to wait for, so the command ends.
  if (Command().HasPreview() && !WantsElements()) End();
  ShowPrompt();
}

QOR_CLASS(QORQuickDimSelectionEngineExt, QORStateCommand)
