#pragma once

#include "QORZEQQuickDimSelectionEngine.h"

// Waits for no pick: it gives the elements of one TTRS, one after another.
class QORZEQDimSelectionEngine : public QORZEQQuickDimSelectionEngine {
public:
  // With `onPattern` they are those of one member.
  QORZEQDimSelectionEngine(QORQuickDimCmdExt& command, QORITTRS* ttrs, const std::optional<QORMathPoint>& point,
                           bool onPattern, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype);

  QORITTRS_var GetTTRS() override { return ttrs_; }
  // Once the engine has its view. Answers how many there are.
  int ListElementsOfTTRS();
  // Makes the record of the next one the current result; false when it has none.
  bool NextElementOfTTRS();

protected:
  QORPathElementAgent* CreateElementAgent() override;
  bool WantsElements() const override { return false; }
  QORAnnInfo ReadAnnInfoOption() override;

private:
  const QORITTRS_var ttrs_;
  const bool onPattern_;
  const QORZEQDimensionType type_;
  const QORZEQLinearDimensionSubType subtype_;
  QORListValQORBaseUnknown_var elements_;
  std::vector<QORMathPoint2D> points_;
  int fed_ = 0;
};
