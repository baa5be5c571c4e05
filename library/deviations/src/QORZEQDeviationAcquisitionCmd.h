#pragma once

#include "QORZEQDeviationAgents.h"
#include "QORZEQDeviationRootCmd.h"
#include "model/RevocableChange.h"

// Hands the picked product and points to the dialog. Undo takes out of dialog and model what a pick has put there, and
// redo puts the same back.
class QORZEQDeviationAcquisitionCmd : public QORZEQDeviationRootCmd {
public:
  HRESULT BuildGraph() override;

protected:
  using QORZEQDeviationRootCmd::QORZEQDeviationRootCmd;

  // Gives the command its `Annotation`.
  virtual void CreateAnnotationIn(QORIProduct* product) = 0;

  QORDiaAction ProductAction();
  QORDiaAction PointAction();
  QORDiaAction OpenBodyAction();

  QOROwned<QORZEQDeviationProductAgent> ProductAgent;
  QOROwned<QORZEQDeviationPointAgent> PointAgent;
  QOROwned<QORZEQDeviationOpenBodyAgent> OpenBodyAgent;

private:
  struct Pick {
    QORRevocableChange change;
    QORListValQORISpecObject_var connectors;
  };

  void OnProductSelected();
  void UndoProductSelection();
  void RedoProductSelection();
  void OnPointSelected();
  void OnOpenBodySelected();
  void HandOverPoints();
  void UndoPointSelection();
  void RedoPointSelection();

  Pick& BeginPick();
  void TakeBackPick();
  Pick& PutBackPick();

  const QORHandle<QORZEQDeviationPointFilter> pointFilter_ = QORNew<QORZEQDeviationPointFilter>();
  std::vector<Pick> picks_;
  std::size_t standing_ = 0;  // those behind are undone
};
