#pragma once

#include "command/StateCommand.h"
#include "drafting/Text.h"
#include "model/RevocableActs.h"

// Base of the command that makes coordinate dimensions. Each pick makes one or more; a click in empty space places the
// text of the last, and ends the command when there is nothing to place.
class QORDimCoordCmdExt : public QORStateCommand {
public:
  QORDimCoordCmdExt() : QORStateCommand("QORDimCoordCmd", QORCommandModeExclusive) {}

  HRESULT BuildGraph() override;
  // The dimensions of the last pick are still to be placed.
  bool DropUnfinished() override;

protected:
  // From the anchor to the text, along both directions of the view.
  static constexpr double TextOffset = 10;

  virtual QORPathElementAgent* CreateSelectionAgent() = 0;
  // Gives the last dimension that it has made.
  virtual HRESULT SelectionProcessed(QORIDrwCoordDimension_var& made) = 0;

  QOROwned<QORPathElementAgent> SelectionAgent;
  QOROwned<QORIndicationAgent> IndicationAgent;

private:
  bool Pick();
  void Place();
  void Undo();
  void Redo();
  void AwaitNext();

  QORRevocableActs<QORIDrwCoordDimension_var> acts_;  // each with the dimension that is still to be placed
};
