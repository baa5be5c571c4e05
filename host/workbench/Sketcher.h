#pragma once

#include "command/CommandSet.h"
#include "command/StateCommand.h"
#include "geometry/Sketch.h"
#include "model/Journal.h"

class QORSketcherCommands {
public:
  // Names of headers.
  static QORListOfQORString GetListOfCommands();
};

// Opens a sketch in the sketcher when its state is entered. It is valued when the user leaves the sketcher; at once
// when there is no sketch. Meanwhile each act that changes the sketch can be undone and redone by itself.
class QOREditAgent : public QORStateCommand {
public:
  explicit QOREditAgent(const char* name) : QORStateCommand(name, QORCommandModeBeside) {}
  // The one that has a sketch open in the current editor, or null.
  static QOREditAgent* Editing();

  void SetElementProvider(std::function<QORPathElement_var()> provider) { provider_ = std::move(provider); }
  void SetCommandSet(QORStackableCommandSet* commands) { commands_ = commands; }
  QORISketch* GetSketch() const { return sketch_; }
  void Leave() { leaving_->Accept(); }

  HRESULT BuildGraph() override;

private:
  void Open();
  void Close();
  void NoteChange();
  void UndoChange();
  void RedoChange();

  std::function<QORPathElement_var()> provider_;
  QORHandle<QORStackableCommandSet> commands_;
  QOROwned<QORDialogAgent> leaving_, changed_;
  std::vector<host::Journal::Mark> marks_;  // at the opening, and after each act
  std::vector<host::Journal::Stretch> undone_;
  QORISketch_var sketch_;
  QORString formerWorkshop_;
};
