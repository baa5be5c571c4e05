#include "QORZEQCurvDimSelectionEngine.h"
#include "QORZEQQuickDimCmd.h"
#include "component/Registration.h"
#include "constructed/CurveBuilder.h"

// Dimensions the length of a curve that the user picks edge by edge. Such a dimension is never made semantic.
class QORZEQCurvDimCmd : public QORZEQQuickDimCmd {
public:
  // The argument names the component that says which edges make a curve. Without that, each pick stands for itself.
  explicit QORZEQCurvDimCmd(const QORString* component)
      : QORZEQQuickDimCmd(nullptr, QORCommandModeExclusive, false),
        component_(component ? *component : QORString(QORIZEQCurveBuilder::Default)) {}

protected:
  QORQuickDimSelectionEngineExt* CreateSelectionEngine() override {
    return builder_ ? new QORZEQCurvDimSelectionEngine(*this, builder_, component_)
                    : QORZEQQuickDimCmd::CreateSelectionEngine();
  }

  // Each record stands for the whole curve so far.
  int DimensionFirstSelIndex() const override {
    const int first = QORZEQQuickDimCmd::DimensionFirstSelIndex();
    return builder_ ? std::max(first, Picks.Size()) : first;
  }

  bool IsPositionPointUsed() override { return false; }
  MeasuringModes Virtual_InitMeasuringMode() override { return {.measuring = QORDrwDimModeNone}; }
  void Virtual_FilterDimensionDefinition(QORRawCollint& types) override {
    KeepTypes(types, {QORDrwDimLengthCurvilinear, QORDrwDimLengthOfArc});
  }

  void PutSelectedObjectsInHSO() override {
    QORZEQQuickDimCmd::PutSelectedObjectsInHSO();
    if (builder_) static_cast<QORZEQCurvDimSelectionEngine*>(Engine())->HighlightEdges();
  }

private:
  const QORString component_;
  const QORIZEQCurveBuilder_var builder_ = QORComponent<QORIZEQCurveBuilder>(component_);
};

QOR_COMMAND(QORZEQCurvDimCmd, QORZEQQuickDimCmd)
