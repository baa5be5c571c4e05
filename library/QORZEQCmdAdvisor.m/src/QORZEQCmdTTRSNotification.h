#pragma once

#include <type_traits>

#include "QORZEQSelectionAnalysis.h"
#include "component/Events.h"

// The result of QORZEQCmdTTRS. Both notifications travel through the editor's callback manager, where other libraries
// listen too: `result.Get(&QORZEQSelectionAnalysis::hole, hole.Out())`.
class QORZEQCmdTTRSNotification : public QORNotification {
public:
  explicit QORZEQCmdTTRSNotification(QORZEQSelectionAnalysis analysis = {}) : analysis_(std::move(analysis)) {}
  const QORZEQSelectionAnalysis& GetAnalysis() const { return analysis_; }

  // An object: E_FAIL when there is none.
  template <class T>
  HRESULT Get(QORHandle<T> QORZEQSelectionAnalysis::*field, std::type_identity_t<T>** object) const {
    return Give(object, analysis_.*field);
  }
  template <class T>
  HRESULT Get(T QORZEQSelectionAnalysis::*field, std::type_identity_t<T>* value) const {
    return GiveValue(value, analysis_.*field);
  }
  template <class T>
  HRESULT Set(T QORZEQSelectionAnalysis::*field, const std::type_identity_t<T>& value) {
    return GiveValue(&(analysis_.*field), value);
  }
  // E_FAIL without the pattern itself, although a side is handed out.
  HRESULT GetHolePattern(QORITTRS** pattern, QORITTRS** sideA, QORITTRS** sideB) const;

private:
  QORZEQSelectionAnalysis analysis_;
};

// An undo or a redo may have taken the TTRS of the last result away.
class QORZEQCmdTTRSUndoNotification : public QORNotification {};
