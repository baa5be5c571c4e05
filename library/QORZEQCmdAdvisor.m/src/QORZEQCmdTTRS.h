#pragma once

#include "QORZEQSelectionAnalysis.h"
#include "command/StateCommand.h"

// Turns the current selection into the TTRS on which the advisor works, posts them, and ends.
class QORZEQCmdTTRS : public QORStateCommand {
public:
  static constexpr const char* Name = "QORZEQCmdTTRS";

  QORZEQCmdTTRS();

  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;
  int Cancel(QORCommand* from, QORNotification* notification) override;
  QORCommandGlobalUndo* GetGlobalUndo() override;

  // Makes it the editor's default command, so that it runs once when the running command is over.
  static void Schedule(QORFrmEditor& editor);
  // Puts the default command back that it has replaced.
  static void Unschedule(QORFrmEditor& editor);
  static bool IsScheduled(const QORFrmEditor& editor);
  // The factory of the object's document.
  static HRESULT GetTTRSFactory(QORBaseUnknown* object, QORITTRSFactory** factory);

private:
  void ComputeTTRS();
  QORSO ClassifySelection();
  void TakeAnnotationTTRS(QORIZEQ* annotation);
  void BuildFeatureTTRS(const QORSO& geometry);
  void DeriveTTRS();
  void TakePositions(const QORSO& geometry);

  QORSO selection_;
  QORZEQSelectionAnalysis analysis_;
};
