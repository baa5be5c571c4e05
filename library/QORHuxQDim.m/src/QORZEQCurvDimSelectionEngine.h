#pragma once

#include "QORZEQQuickDimSelectionEngine.h"
#include "constructed/ConstructedGeometry.h"
#include "constructed/CurveBuilder.h"

// Chains the picked edges into one constructed curve, on which the dimension stands.
class QORZEQCurvDimSelectionEngine : public QORZEQQuickDimSelectionEngine {
public:
  QORZEQCurvDimSelectionEngine(QORQuickDimCmdExt& command, QORIZEQCurveBuilder* builder, const QORString& component)
      : QORZEQQuickDimSelectionEngine(command),
        builder_(builder),
        takesCables_(component == QORIElectricalTolerancingCurve::ComponentName) {}

  QORITTRS_var GetTTRS() override;
  void HighlightEdges();

protected:
  QORPathElementAgent* CreateElementAgent() override;
  QORITTRS_var ResolveSelectedObject() override { return BuildCurve() ? GetTTRS() : nullptr; }
  void BeforeUndoCleanSelection() override;
  void DimensionEnded() override { curves_.emplace_back(); }
  void DimensionReopened() override { curves_.pop_back(); }

private:
  bool BuildCurve();

  const QORIZEQCurveBuilder_var builder_;
  const bool takesCables_;
  std::vector<QORIZEQTTRSComponent_var> curves_{nullptr};  // of each dimension; the last is empty before its first pick
};
