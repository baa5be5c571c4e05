#pragma once

#include "command/StateCommand.h"
#include "drafting/SelectionRecord.h"

class QORQuickDimCmdExt;
QOR_HANDLE(QORIView)

// The sub-command of a quick-dimension command that takes the user's picks and clicks, and turns each pick into a
// selection record. The command ends when its engine does.
class QORQuickDimSelectionEngineExt : public QORStateCommand {
public:
  explicit QORQuickDimSelectionEngineExt(QORQuickDimCmdExt& command);
  ~QORQuickDimSelectionEngineExt() override;

  HRESULT BuildGraph() override;
  // The engine's prompts are the command's.
  QORString GetResourceFilename(int level) override;
  int IsOtherResourceFile(int level) override;

  void SetView(QORIView* view);
  QORIView* GetView() const { return View; }
  QORAnn3D2DSelection* GetCurrentResult() const { return CurrentSelectionResult; }
  // The last point of the mouse, in the view.
  const std::optional<QORMathPoint2D>& GetPointInSheet() const { return PointInSheet; }
  // Clicks are taken in this plane of the product shown; it has the axes of the view.
  void SetIndicationPlane(const QORMathPlane& plane) { indication_->SetMathPlane(plane); }
  // The command has nothing more to ask about the preview. When no element is wanted either, it stays where it is and
  // the command ends.
  void ResetIndication();
  // The command goes on after a dimension is placed.
  bool TakesSeveralDimensions() const;
  // The command ends normally, as soon as the host is quiet.
  void End() { end_->Accept(); }

protected:
  // The agent's value is a path to what can be dimensioned.
  virtual QORPathElementAgent* CreateElementAgent() = 0;
  // False: the elements are fed by the command, and the user only places the dimension.
  virtual bool WantsElements() const { return true; }
  // Before each record. Sets `PointInSheet` to the picked point; an empty view refuses the pick.
  virtual QORIView_var FindSelectionView(const QORPathElement& picked) = 0;
  virtual QORAnnInfo ReadAnnInfoOption() = 0;
  // An empty record refuses the pick, and nothing of it may be kept then.
  virtual QORAnn3D2DSelection_var ProcessSelectedElement(QORBaseUnknown* element, const QORMathPoint2D& point,
                                                         QORAnnInfo info) = 0;
  // The last pick that gave a record is taken back, by the user or because it gives no dimension.
  virtual void BeforeUndoCleanSelection() = 0;
  // A dimension was placed, or is the preview again.
  virtual void DimensionEnded() {}
  virtual void DimensionReopened() {}

  QORQuickDimCmdExt& Command() const;

  QORIView_var View;
  std::optional<QORMathPoint2D> PointInSheet;
  QORAnn3D2DSelection_var CurrentSelectionResult;

private:
  static bool Refuse();
  bool Action_CreateObjects(bool redone);
  // False, and nothing has changed, when the picked element gives no dimension.
  bool TakePicked(const QORPathElement& picked, bool redone);
  void UndoPick();
  bool Click();
  bool LineUp();
  bool Place();
  void EndDimension();
  void ReopenDimension();
  void ShowPrompt();

  std::vector<bool> endsConfirmed_;  // for each pick: whether it has placed the preview before it
  QORDialogState* state_ = nullptr;
  QOROwned<QORPathElementAgent> elements_;
  const QOROwned<QORIndicationAgent> indication_ = new QORIndicationAgent("IndicationAgent");
  QOROwned<QORPathElementAgent> lineUp_;
  const QOROwned<QORDialogAgent> end_ = new QORDialogAgent("EndAgent");
};
