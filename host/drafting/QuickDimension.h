#pragma once

#include "command/StateCommand.h"
#include "drafting/Dimension.h"
#include "drafting/SelectionRecord.h"

class QORDimAgentExt;
class QORQuickDimSelectionEngineExt;
QOR_HANDLE(QORIView)

// Base of the dimension commands. It owns graph, picks, preview and placement, and calls a hook for whatever makes the
// dimension a thing of the derived command's.
//
// A dimension runs from its first pick to its last, so a third pick replaces the second. A click in empty space places
// it, and the next pick begins another; without a preview the click ends the command.
class QORQuickDimCmdExt : public QORStateCommand {
public:
  QORQuickDimCmdExt(const char* name, QORCommandMode commandMode);
  ~QORQuickDimCmdExt() override;

  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;
  // Empties the lists.
  int Cancel(QORCommand* from, QORNotification* notification) override;

  // For the selection engine.

  // Takes the engine's current result as a pick, and shows the dimension that the picks now give. False, and nothing
  // has changed, when it gives none and can't be the first element of one either.
  bool Action_IncrementNbSel();
  void UndoPick();
  // Null while the dimension that is being made has none.
  QORAnnSelection_var GetLastPick() const;
  bool HasPreview() const { return CurrentDimension; }
  // Moves the preview to the engine's point.
  void Action_ApplyMove();
  // The preview stays where it is; the reverse makes the dimension placed last the preview again.
  void EndDimension();
  void ReopenDimension();
  // Asked before a click ends the command.
  virtual bool MayEnd() { return true; }

protected:
  virtual QORQuickDimSelectionEngineExt* CreateSelectionEngine() = 0;
  virtual void Virtual_InitMeasuringMode(QORDrwDimMeasuringMode& mode) { mode = QORDrwDimAutomatic; }
  // May cut or replace the types that the selections can carry; the first one left is made.
  virtual void Virtual_FilterDimensionDefinition(QORRawCollint& /*types*/) {}
  // From 1: the first pick of the dimension that is being made.
  virtual int DimensionFirstSelIndex() const { return firstPicks_.back(); }
  virtual bool IsPositionPointUsed() { return true; }
  // Of `Selections()`; empty when none was made. The location may be null.
  virtual QORIDrwDimDimension_var DimensionFactory(const QORMathPoint2D* location, QORDrwDimType type) = 0;
  // A preview that is replaced goes when the new one exists, before `SelectionProcessed`.
  virtual void DestroyDimension(QORIDrwDimDimension* dimension) = 0;
  virtual QORDimAgentExt* ManipAgent_Create(unsigned style) = 0;
  virtual void PutElemIntoCSO(QORBaseUnknown* object) = 0;
  // The picks have changed, and the preview with them.
  virtual void SelectionProcessed() = 0;

  // Which handles the preview has.
  virtual bool ReadOverrun() = 0;
  virtual bool ReadBlanking() = 0;
  virtual bool ReadTextBefore() = 0;
  virtual bool ReadTextAfter() = 0;
  virtual bool ReadMoveValue() = 0;
  virtual bool ReadMoveDimLine() = 0;
  virtual bool ReadMove2dPart() = 0;
  virtual bool ReadDimLeader() = 0;

  // Takes the engine's current result as a pick, and no more: for a command that feeds several elements.
  void IncrementNbSel();
  // The first and the last pick of the dimension; one when they are the same.
  QORListPtrQORAnnSelection Selections() const;

  QORWeak<QORQuickDimSelectionEngineExt> SelectionEngine;  // null when the base's graph wasn't built
  QORIView_var CurrentView;
  QORListPtrQORAnnSelection Picks;
  QORIDrwDimDimension_var CurrentDimension;
  std::vector<QORIDrwDimDimension_var> CreatedDimensions;  // oldest first, the preview included
  QORDrwDimMeasuringMode MeasuringMode = QORDrwDimAutomatic;

private:
  class Menu;

  QORRawCollint PossibleTypes();
  bool MakePreview(std::optional<int> type = std::nullopt);
  void DropPreview();
  void ShowHandles();

  std::vector<int> firstPicks_{1};  // of each dimension so far
  QOROwned<QORDimAgentExt> manipAgent_;
  QOROwned<QORCommand> menu_;
};
