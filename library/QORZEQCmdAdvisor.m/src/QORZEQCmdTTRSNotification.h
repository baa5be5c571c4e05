#pragma once

#include "QORZEQSelectionAnalysis.h"
#include "component/Events.h"

// The result of QORZEQCmdTTRS. Both notifications travel through the editor's callback manager.
class QORZEQCmdTTRSNotification : public QORNotification {
public:
  explicit QORZEQCmdTTRSNotification(QORZEQSelectionAnalysis analysis) : analysis_(std::move(analysis)) {}
  const QORZEQSelectionAnalysis& GetAnalysis() const { return analysis_; }

private:
  QORZEQSelectionAnalysis analysis_;
};

// An undo or a redo may have taken the TTRS of the last result away.
class QORZEQCmdTTRSUndoNotification : public QORNotification {};
