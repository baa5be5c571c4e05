#pragma once

#include "QORZEQCmdCreateExtractionViewWnd.h"
#include "command/StateCommand.h"
#include "workbench/FeatureImportAgent.h"

// Opens the panel's sketch in the sketcher. When the panel has none, it asks where a new one is to lie, and hands that
// to the panel afterwards.
class QORZEQCmdSketcher : public QORStateCommand {
public:
  explicit QORZEQCmdSketcher(QORZEQCmdCreateExtractionViewWnd& panel);

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;
  QORString GetResourceFilename(int level) override;

private:
  void AddStatesForNewSketch(QORDialogState* sketcher);
  void EnterPart();
  void LeavePart();
  void CreateSketch();
  void EnterSketcher();
  void LeaveSketcher();

  QORWeak<QORZEQCmdCreateExtractionViewWnd> panel_;
  QORPathElement_var sketch_;
  QOROwned<QORPathElementAgent> partAgent_;
  QOROwned<QORFeatureImportAgent> supportAgent_;
  std::optional<QORPathElement> formerlyInWork_;
  QORString formerWorkshop_;
};
