/*
 * Runs the editing of a sketch as a state of a dialog: Open on entering, Close on leaving. While
 * the sketch is open, an idle handler compares the journal with the last mark and accepts changed_
 * when something is new, which leads to NoteChange. marks_ and undone_ are the stacks for undo and
 * redo, and the top of marks_ has to stand for the present state, or the handler would take an
 * undo or redo for a new act.
 */
#include "workbench/Sketcher.h"

#include "command/Application.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "workbench/Selected.h"

namespace {

// Held weakly, so this entry doesn't keep an agent alive, and Close can leave it as it is.
struct OpenSketcher {
  QORWeak<QOREditAgent> agent;
};

}  // namespace

QORListOfQORString QORSketcherCommands::GetListOfCommands() { return {"SelectHeader", "SketcherExit"}; }

QOREditAgent* QOREditAgent::Editing() {
  QOREditAgent* agent = host::InSession<OpenSketcher>().agent;
  // The entry may outlast the editing, hence the tests: the agent still exists, its sketch is
  // open, and its editor is the current one.
  return agent && agent->sketch_ && agent->GetEditor() == QORFrmEditor::GetCurrentEditor() ? agent : nullptr;
}

HRESULT QOREditAgent::BuildGraph() {
  leaving_ = new QORDialogAgent("Leaving");
  changed_ = new QORDialogAgent("Changed");
  QORDialogState* drawing = GetInitialState("Drawing");
  drawing->AddEnteringAction(Action(&QOREditAgent::Open));
  drawing->AddLeavingAction(Action(&QOREditAgent::Close));
  On(leaving_, drawing, nullptr);
  On(changed_, drawing, drawing,
     Action(&QOREditAgent::NoteChange, &QOREditAgent::UndoChange, &QOREditAgent::RedoChange));
  return S_OK;
}

void QOREditAgent::Open() {
  const QORPathElement_var path = provider_ ? provider_() : nullptr;
  const QORISketch_var sketch = path ? path->GetLeaf() : nullptr;
  // All that can fail comes before sketch_ is set. Close does nothing without sketch_, so a failed
  // opening leaves it nothing to put back.
  if (!sketch || !GetEditor() || FAILED(sketch->OpenEdition())) return Leave();
  sketch_ = sketch;
  formerWorkshop_ = GetEditor()->GetWorkshop();
  GetEditor()->SetWorkshop("Sketcher");
  if (commands_) commands_->PutInForce(GetEditor());
  host::InSession<OpenSketcher>().agent = this;
  // Set before the handler is subscribed, which reads marks_.back() and needs at least one mark.
  marks_ = {host::TheJournal().SetMark()};
  // The sketcher also learns so of what the commands that may run in it have done.
  QORApplication::MainApplication()->Subscribe(
      QORApplication::IdleEvent, this,
      [](QORCommand* command, int, void*) {
        auto& self = static_cast<QOREditAgent&>(*command);
        if (!host::TheJournal().IsUnchangedSince(self.marks_.back())) self.changed_->Accept();
      },
      nullptr);
}

void QOREditAgent::NoteChange() {
  marks_.push_back(host::TheJournal().SetMark());
  // A new act makes the undone ones obsolete; they can't be put back on top of it.
  undone_.clear();
}

void QOREditAgent::UndoChange() {
  // With marks m0, m1, m2 the last one goes, and the journal is taken back to m1. The stretch
  // between them is kept for RedoChange.
  marks_.pop_back();
  undone_.push_back(host::TheJournal().TakeBackAloud(marks_.back()));
}

void QOREditAgent::RedoChange() {
  host::TheJournal().PutBackAloud(std::move(undone_.back()));
  undone_.pop_back();
  marks_.push_back(host::TheJournal().SetMark());
}

void QOREditAgent::Close() {
  if (!sketch_) return;
  QORApplication::MainApplication()->RemoveSubscribe(QORApplication::IdleEvent, this);
  // sketch_ is emptied before the edition closes, so Editing() answers null from then on.
  std::exchange(sketch_, nullptr)->CloseEdition();
  if (commands_) commands_->Lift();
  if (GetEditor()) GetEditor()->SetWorkshop(formerWorkshop_);
}

QOR_CLASS(QOREditAgent, QORStateCommand)

// Leaves the sketcher. Outside it there is nothing to do.
class QORSketcherExitCmd : public QORCommand {
public:
  int Activate(QORCommand*, QORNotification*) override {
    QOREditAgent* agent = QOREditAgent::Editing();
    agent ? agent->Leave() : QORDecline(*this, "NoSketch");
    return 0;
  }
};

QOR_COMMAND(QORSketcherExitCmd, QORCommand)
