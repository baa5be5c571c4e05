/*
 * Runs a dialog around an edit agent that opens a sketch in the sketcher. With a sketch from the
 * panel the dialog starts in the sketcher. Without one it first asks for a planar support, and
 * before that for a part when the root object is no part, and makes the sketch on the transition
 * into the sketcher. The member sketch_ ties the steps together: the constructor or CreateSketch
 * fills it, the edit agent asks for it, and the panel receives it afterwards.
 */
#include "QORZEQCmdSketcher.h"

#include "QORZEQViewToolbox.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/UIResources.h"
#include "workbench/Sketcher.h"

namespace {

QORHandle<QORStackableCommandSet> CommandsWhileSketching() {
  const auto commands = QORNew<QORStackableCommandSet>();
  for (const QORString& header : QORSketcherCommands::GetListOfCommands()) commands->Add(header);
  for (const char* header : {"FileNew", "FileOpen", "FileSave", "FileClose", "FileExit", "Cut", "Copy", "Paste",
                             "Delete", "QORShapeDesignDatumMode"})
    commands->Add(header);
  return commands;
}

}  // namespace

QORZEQCmdSketcher::QORZEQCmdSketcher(QORZEQCmdCreateExtractionViewWnd& panel)
    : QORStateCommand("QORZEQCmdSketcher", QORCommandModeBeside), panel_(&panel), sketch_(panel.GetSketch()) {}

QORString QORZEQCmdSketcher::GetResourceFilename(int level) {
  return level == 0 ? "QORZEQCmdCreateExtractionView" : QORStateCommand::GetResourceFilename(level);
}

HRESULT QORZEQCmdSketcher::BuildGraph() {
  auto* edition = new QOREditAgent("SketchEdition");
  // The provider reads sketch_ when it is asked, not now: for a new sketch the member is still
  // null while the graph is built.
  edition->SetElementProvider([this] { return sketch_; });
  edition->SetCommandSet(CommandsWhileSketching());

  // A dialog starts in its initial state. When the sketch must first be made, the sketcher is a
  // plain state, and AddStatesForNewSketch names the initial one.
  QORDialogState* sketcher = sketch_ ? GetInitialState("Sketcher") : AddDialogState("Sketcher");
  sketcher->AddEnteringAction(Action(&QORZEQCmdSketcher::EnterSketcher));
  sketcher->AddLeavingAction(Action(&QORZEQCmdSketcher::LeaveSketcher));
  On(edition, sketcher, nullptr, [this] {
    if (panel_ && sketch_) panel_->SetSketch(sketch_);
  });
  if (!sketch_) AddStatesForNewSketch(sketcher);
  return S_OK;
}

// With a part as root the path is SelectPlanarGeometry, then Sketcher. With another root it is
// SelectPart, SelectPlanarGeometry, Sketcher, and partAgent_ is made only then.
void QORZEQCmdSketcher::AddStatesForNewSketch(QORDialogState* sketcher) {
  const bool isInPart = GetEditor()->GetRootObject()->IsAKindOf("QORPart");
  QORDialogState* onSupport =
      isInPart ? GetInitialState("SelectPlanarGeometry") : AddDialogState("SelectPlanarGeometry");
  supportAgent_ =
      new QORFeatureImportAgent("AgentGeometry", QORListOfQORString{"QORIMfPlane", "QORPlane", "QORIMf3DAxisSystem"});
  AddCSOClient(supportAgent_);
  onSupport->AddDialogAgent(supportAgent_);
  AddTransition(onSupport, sketcher, IsOutputSetCondition(supportAgent_), Action(&QORZEQCmdSketcher::CreateSketch));
  if (isInPart) return;

  partAgent_ = new QORPathElementAgent("ZEQPartSelectionAgent", QORIPrtPart::InterfaceName);
  AddCSOClient(partAgent_);
  QORDialogState* onPart = GetInitialState("SelectPart");
  onPart->AddDialogAgent(partAgent_);
  AddTransition(onPart, onSupport, IsOutputSetCondition(partAgent_), Action(&QORZEQCmdSketcher::EnterPart));
}

void QORZEQCmdSketcher::EnterPart() {
  supportAgent_->SetActiveObjectPath(*partAgent_->GetValue());
  // What is in work and its workshop are noted before the part becomes active, since LeavePart has
  // to restore the state from before the pick.
  formerlyInWork_ = GetEditor()->GetUIActiveObject();
  formerWorkshop_ = GetEditor()->GetWorkshop();
  GetEditor()->SetUIActiveObject(*partAgent_->GetValue());
}

// In a capture again, the user never left its workshop: it still leads back to what was in work before it.
void QORZEQCmdSketcher::LeavePart() {
  if (formerlyInWork_ && GetEditor()) {
    GetEditor()->SetWorkshop(formerWorkshop_);
    GetEditor()->SetUIActiveObject(*formerlyInWork_);
  }
  // Emptying this makes a further call do nothing, such as Cancel after CreateSketch has already
  // left the part.
  formerlyInWork_.reset();
}

void QORZEQCmdSketcher::CreateSketch() {
  // The container is asked for while the picked part is still in work. After LeavePart the former
  // object is active again, so these two lines can't be swapped.
  const QORISketchFactory_var factory = QORZEQUIResourcesServices::GetMechanicalContainer();
  LeavePart();
  const QORPathElement_var support = supportAgent_->GetElement();
  QORISketch_var sketch;
  if (!factory || !support || FAILED(factory->CreateSketch(support->GetLeaf(), sketch.Out()))) return;
  sketch_ = QORPathOf(sketch, support);
  if (const auto services = QORService<QORIZEQExtractionServices>())
    services->RegisterSketch(support->GetLeaf(), sketch);
}

void QORZEQCmdSketcher::EnterSketcher() {
  // The panel is held weakly and may close while the sketcher is open, hence the test at each use.
  if (panel_) panel_->SetVisibility(QORDlgHide);
  GetEditor()->GetCSO()->Empty();
}

void QORZEQCmdSketcher::LeaveSketcher() {
  if (panel_) panel_->SetVisibility(QORDlgShow);
  // The sketch may have been edited, so what depends on the update runs when the sketcher is left,
  // whether or not the panel still exists.
  if (sketch_) QORZEQViewToolbox::ForceUpdate(sketch_->GetLeaf());
}

// A cancel between the pick of the part and that of the support would otherwise leave the picked
// part in work.
int QORZEQCmdSketcher::Cancel(QORCommand*, QORNotification*) {
  LeavePart();
  return 0;
}

QOR_CLASS(QORZEQCmdSketcher, QORStateCommand)
