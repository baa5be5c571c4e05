#pragma once

#include "QORZEQDimensionUIServices.h"
#include "drafting/QuickDimension.h"

class QORZEQQuickDimSelectionEngine;

// The quick-dimension tool, and the base of the commands that make dimensions. Its own are non-semantic while it runs,
// and are made semantic at its end when the user's options ask for that.
class QORZEQQuickDimCmd : public QORQuickDimCmdExt {
public:
  // Without `readSettings` its dimensions stay as they are.
  explicit QORZEQQuickDimCmd(QORDrwDimMode* mode = nullptr, QORCommandMode commandMode = QORCommandModeExclusive,
                             bool readSettings = true);

  int Activate(QORCommand* from, QORNotification* notification) override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

  // What it has left in the model; known once it has ended.
  const std::vector<QORIZEQ_var>& GetDimensions() const { return dimensions_; }

  virtual bool IsInCreation() const { return true; }
  virtual QORZEQDimensionType GetDimensionType() const;
  virtual QORZEQLinearDimensionSubType GetLinearDimensionSubType() const { return QORZEQDistanceSubType; }
  bool GetResolutionInWorkObject() const { return resolutionInWorkObject_; }
  void SetResolutionInWorkObject(bool resolve) { resolutionInWorkObject_ = resolve; }

protected:
  QORQuickDimSelectionEngineExt* CreateSelectionEngine() override;
  QORDbc3PtsAmbiguityAgent* Create3PtsAmbiguityAgent() override;
  MeasuringModes Virtual_InitMeasuringMode() override;
  bool MayBeHalf(QORDrwDimType type) const override;
  QORIDrwDimDimension_var DimensionFactory(const QORMathPoint2D* location, QORDrwDimType type) override;
  void DestroyDimension(QORIDrwDimDimension* dimension) override;
  QORDimAgentExt* ManipAgent_Create(unsigned style) override;
  void PutElemIntoCSO(QORBaseUnknown* object) override;
  void SelectionProcessed() override;

  bool ReadCreateHalfDim() override;
  bool ReadSketcherMode() override;
  bool ReadLineUpEnds() override;
  bool ReadAlignCumulValues() override;
  bool ReadAlignStackValues() override;
  bool ReadAlignAutoFunnel() override;
  bool ReadDimLinePosAssoc() override;
  void ReadDimLinePosDist(double& distance) override;

  bool ReadOverrun() override;
  bool ReadBlanking() override;
  bool ReadTextBefore() override;
  bool ReadTextAfter() override;
  bool ReadMoveValue() override;
  bool ReadMoveDimLine() override;
  bool ReadMove2dPart() override;
  bool ReadDimLeader() override;

  // Makes sure of a view for the dimensions.
  virtual HRESULT CheckAnnotationPlane();
  virtual void DimensionCreated(QORIZEQ* dimension) { lastAnnotation_ = dimension; }
  virtual void PutSelectedObjectsInHSO();
  virtual bool IsCreatingSemanticDimension() const { return false; }
  virtual bool IsCmdCanceled() const { return false; }

  QORZEQQuickDimSelectionEngine* Engine() const;
  // Leaves those of the wanted types that the list holds, in the order in which they are wanted.
  static void KeepTypes(QORRawCollint& types, std::initializer_list<QORDrwDimType> wanted);

  QORZEQDimensionUIServices DimensionServices;

private:
  QORIDrwDimDimension_var Make(const QORMathPoint2D* location, QORDrwDimType type, QORITTRS* ttrs);
  bool ChangeViewFor(QORIZEQ* dimension);
  void PlaceAlongViewNormal(QORIZEQ& dimension, QORITTRS* ttrs);
  void CompleteDimensions();

  const bool upgradeNeeded_;
  bool resolutionInWorkObject_ = false;
  QORDrwDimType draftingType_ = QORDrwDimDistance;
  bool choosesView_ = false;               // the set had no active one
  std::vector<QORIZEQView_var> ownViews_;  // made by the command for that reason
  QORIZEQ_var lastAnnotation_;             // from its creation until the picks are processed
  std::vector<QORIZEQ_var> dimensions_;
};
