#pragma once

#include <map>
#include <set>

#include "command/StateCommand.h"
#include "drafting/Dimension.h"
#include "drafting/DimensionModel.h"
#include "drafting/SelectionRecord.h"

class QORDbc3PtsAmbiguityAgent;
class QORDimAgentExt;
class QORQuickDimSelectionEngineExt;
QOR_HANDLE(QORIView)

// Base of the dimension commands. It owns graph, picks, preview and placement, and calls a hook for whatever makes the
// dimension a thing of the derived command's.
//
// A dimension runs from its first pick to its last, so a third pick replaces the second. A click in empty space places
// it, and the next pick begins another; without a preview the click ends the command. Cumulated and stacked distances
// are a series: each begins at the first element of the one before, and is lined up with it.
class QORQuickDimCmdExt : public QORStateCommand {
public:
  QORQuickDimCmdExt(const char* name, QORCommandMode commandMode);
  ~QORQuickDimCmdExt() override;

  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;
  // The dimensions that were placed stay.
  bool DropUnfinished() override;
  // Empties the lists.
  int Cancel(QORCommand* from, QORNotification* notification) override;

  // For the selection engine.

  // Takes the engine's current result as a pick, and shows the dimension that the picks now give. False, and nothing
  // has changed, when the picks give no dimension and the new one can't be the first element of a dimension either. A
  // pick that is redone gives the type of dimension that the user had chosen for it.
  bool Action_IncrementNbSel(bool redone = false);
  void UndoPick();
  // Null while the dimension that is being made has no pick.
  QORAnnSelection_var GetLastPick() const;
  // From 1: where the picks of the dimension that is being made begin. A pick whose geometry has gone counts no more.
  int GetFirstPick() const;
  bool HasPreview() const { return CurrentDimension; }
  // Moves the preview to the engine's point.
  void Action_ApplyMove();
  bool CanLineUpWith(QORBaseUnknown* dimension) const;
  virtual QORDbc3PtsAmbiguityAgent* Create3PtsAmbiguityAgent() = 0;
  // The preview goes onto the line of the given dimension, and stays on it. True when this click is to end the preview.
  bool LineUpWith(QORBaseUnknown* dimension);
  // The dimension that is being made has its first element from the one before.
  bool IsInSeries() const { return starts_.back().first < starts_.back().own; }
  // The preview stays where it is; the reverse makes the dimension placed last the preview again.
  void EndDimension();
  void ReopenDimension();
  // Asked before a click ends the command, and before a pick begins the next dimension.
  virtual bool MayGoOn() { return true; }
  // The preview only waits for its place, so the next pick begins another dimension.
  bool IsPreviewConfirmed() const { return HasPreview() && IsLastDimensionConfirmed(); }

protected:
  struct MeasuringModes {
    QORDrwDimMeasuringMode measuring = QORDrwDimAutomatic;
    QORDrwDimRepresentationMode representation = QORDrwDimRepLinear;
  };
  enum Series { Single = 0, Cumulated = 1, Stacked = 2 };

  virtual QORQuickDimSelectionEngineExt* CreateSelectionEngine() = 0;
  // Before each dimension.
  virtual MeasuringModes Virtual_InitMeasuringMode() = 0;
  virtual bool MayBeHalf(QORDrwDimType type) const = 0;
  // May cut or replace the types that the selections can carry, also with one that is still to come; the first one left
  // is made.
  virtual void Virtual_FilterDimensionDefinition(QORRawCollint& /*types*/) {}
  // From 1: the pick that gives the first element.
  virtual int DimensionFirstSelIndex() const { return GetFirstPick(); }
  virtual bool IsPositionPointUsed() { return true; }
  // Of `Selections()`; empty when none was made. The location may be null.
  virtual QORIDrwDimDimension_var DimensionFactory(const QORMathPoint2D* location, QORDrwDimType type) = 0;
  // A preview that is replaced goes when the new one exists, before `SelectionProcessed`.
  virtual void DestroyDimension(QORIDrwDimDimension* dimension) = 0;
  virtual QORDimAgentExt* ManipAgent_Create(unsigned style) = 0;
  virtual void PutElemIntoCSO(QORBaseUnknown* object) = 0;
  // The picks have changed, and the preview with them.
  virtual void SelectionProcessed() = 0;

  virtual bool ReadCreateHalfDim() = 0;
  // The preview follows the mouse. Without this it keeps its own place, and the click only ends it.
  virtual bool ReadSketcherMode() = 0;
  virtual bool ReadLineUpEnds() = 0;
  // Cumulated values stand at their extension lines, stacked ones above each other; a funnel keeps cumulated ones
  // apart.
  virtual bool ReadAlignCumulValues() = 0;
  virtual bool ReadAlignStackValues() = 0;
  virtual bool ReadAlignAutoFunnel() = 0;
  // The line runs at that distance from the part, and the click only chooses its side.
  virtual bool ReadDimLinePosAssoc() = 0;
  virtual void ReadDimLinePosDist(double& distance) = 0;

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
  bool IsLastPickRedone() const { return isRedone_; }
  // The user has settled what the last dimension says, placed or not. A redo that brings it back does so too.
  void ConfirmLastDimension();
  bool IsLastDimensionConfirmed() const { return confirmed_.contains(LastPickOfLastDimension()); }
  // The last dimension goes, placed or not.
  void DropLastDimension();
  // The dimension before the present one in its series, or null.
  QORIDrwDimDimension* Predecessor() const;
  // The mode that the user has chosen last in this session.
  static QORDrwDimMeasuringMode& Default_LastSelectedSwitch();
  // The present mode; the automatic one where that would measure nothing on the selections.
  QORDrwDimMeasuringMode MeasuringModeFor(QORDrwDimType type) const;

  QORWeak<QORQuickDimSelectionEngineExt> SelectionEngine;  // null when the base's graph wasn't built
  QORIView_var CurrentView;
  QORListPtrQORAnnSelection Picks;
  QORIDrwDimDimension_var CurrentDimension;
  std::vector<QORIDrwDimDimension_var> CreatedDimensions;  // oldest first, the preview included
  MeasuringModes Modes;
  Series CumulateMode = Single;

private:
  class Menu;
  // Among the picks, from 1: the first element of a dimension, and the first pick that was made for it.
  struct Start {
    int first = 1, own = 1;
  };

  int LastPickOfLastDimension() const { return HasPreview() ? Picks.Size() : starts_.back().own - 1; }
  // Whether the only selection, which has no size of this kind, can have one together with the next.
  bool CanBeFirstOfTwo();
  QORRawCollint PossibleTypes();
  bool CanMeasure(QORDrwDimType type, QORDrwDimMeasuringMode mode) const;
  bool MakePreview();
  void LeavePickedPoint();
  void ArrangePreview();
  void DropPreview();
  void ShowHandles();

  std::vector<Start> starts_{Start()};  // of each dimension so far
  std::map<int, int> chosenTypes_;      // by the number of picks at which the user chose them
  std::set<int> confirmed_;             // the last pick of each dimension that is
  bool isRedone_ = false;
  QORIDrwDimDimension_var linedUpWith_;
  QOROwned<QORDimAgentExt> manipAgent_;
  QOROwned<QORCommand> menu_;
};
