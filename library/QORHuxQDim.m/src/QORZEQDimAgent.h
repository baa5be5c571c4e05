/*
 * Declares an agent that puts a dimension's 2D manipulation into space. The base class works in 2D
 * and calls the protected overrides, which all convert through one plane, plane_. That plane is
 * the drawable's own plane moved by placement_, and it must be refreshed before handles are
 * placed. The placement itself is computed once and never changes during the agent's life.
 */
#pragma once

#include "QORZEQEditorUIServices.h"
#include "drafting/DimensionAgent.h"
#include "visual/Viewer.h"

// The handles of one 3D dimension, in its annotation plane.
class QORZEQDimAgent : public QORDimAgentExt {
public:
  // The agent's owner calls `Build`, and ends it by `RequestDelayedDestruction`.
  QORZEQDimAgent(QORIDrwDimDimension* dimension, unsigned style, ManipulationContext context);

protected:
  QOR3DManipulator* CreateMoveHandle() override;
  QOR3DManipulator* CreateTextHandle(const char* text) override;
  QOR3DManipulator* CreateExtensionLineHandle(int end, bool blanking) override;
  QOR3DManipulator* CreateLeaderHandle(int end) override;
  // The handles made by CreateHandleInPlane differ only in name, so the name has to be the one by
  // which the base tells them apart.
  QOR3DManipulator* CreateForeshortenedHandle() override { return CreateHandleInPlane("DimForeshortenedHandle"); }
  QOR3DManipulator* CreateValueHandle() override { return CreateHandleInPlane("DimMoveValueHandle"); }
  QOR3DManipulator* CreateDimLineHandle() override { return CreateHandleInPlane("DimMoveDimLineHandle"); }
  QOR3DManipulator* Create2dPartHandle() override { return CreateHandleInPlane("DimMove2dPartHandle"); }
  QOR3DManipulator* CreateDimLeaderHandle() override { return CreateHandleInPlane("DimMoveLeaderHandle"); }
  QOR3DManipulator* CreateAnchorHandle(int end) override;

  QORMathPoint Translate2DTo3D(const QORMathPoint2D& point) override { return plane_.To3D(point); }
  void SetManipulatorOrigin(QOR3DManipulator& handle, const QORMathPoint& origin) override;
  void SetHandleDirection(QOR3DManipulator& handle, const QORMathVector2D& direction) override;
  QORMathTransformation2D ComputePlaneTransformation(QORManipulator* handle, QORNotification* step) override;

  void ApplyToolbarToSelection() override;
  bool ReadCreateHalfDim() override;
  void SaveCreateHalfDim(bool half) override;
  bool ReadMoveSubPart() override;
  bool ReadSnap() override;
  bool ReadSnapOnGrid() override;
  bool ReadSnapValue() override;
  // Fails for dimension types that follow their geometry, and leaves the point as it was.
  HRESULT SnapOnGrid(QORMathPoint2D& point) override;
  void SubscribeModelEvents() override;
  void RefreshAnnotation() override;

private:
  QOR3DManipulator* CreateHandleInPlane(const char* name);
  void ShowManipulationRep();
  // Has to run after every change of the dimension's plane, as the conversions use the stored
  // copy.
  void RefreshPlane();
  void OnModelEvent(QORNotification* notification);

  const QORZEQEditorUIServices::Reference editorServices_;
  // Initialised from Dimension, which the base constructor has set by then. It is null when the
  // dimension isn't drawable, and plane_ is then a default plane under the placement.
  const QORIZEQDrawable_var drawable_ = Dimension;
  const QORMathTransformation placement_;
  QORMathPlane plane_;  // in the product shown
  QORShownRep manipulationRep_;
};
