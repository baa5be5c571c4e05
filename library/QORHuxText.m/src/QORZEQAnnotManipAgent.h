#pragma once

#include <optional>

#include "QORZEQEditorUIServices.h"
#include "QORZEQHandle.h"
#include "QORZEQSnappedTurn.h"
#include "annotation/Annotation.h"
#include "drafting/ManipAgent.h"

// The handles of one 3D annotation: they move, scale and turn it in its plane, and shape its leaders. The annotation
// lives in the space of its part, the handles in that of the product shown.
class QORZEQAnnotManipAgent : public QORExtAnnotManipAgent {
public:
  // Ends by `RequestDelayedDestruction`. An object that is no drawn annotation gets no handles.
  QORZEQAnnotManipAgent(QORBaseUnknown* annotation, ManipulationMode mode);
  ~QORZEQAnnotManipAgent() override;

  // From here on the handles no longer follow the model.
  void RemoveModelEventsCallback();

private:
  enum class Attachment { None, Geometry, OtherElement };

  // Handles and menus.
  void AddManipulators();
  void AddRepTranslator(bool restricted);
  void AddRotateManipulators();
  void AddLeaderManipulatorsIfAllowed() override;
  void AddTranslationManipulator(Handle& handle) override;
  Handle* CreateDefaultHandle(const char* name) override { return CreateSymbolHandle(name); }
  Handle* CreateSymbolHandle(const char* name) override;
  Handle* CreateSecondSymbolHandle(const char* name) override { return CreateSymbolHandle(name); }
  Handle* CreateLargeSymbolHandle(const char* name) override;
  Handle* CreateAnchorSymbolHandle(const char* name) override;
  Handle* CreatePictureHandle(const char* name, QOR2DRep* picture) override;
  QOR2DRep_var CreateDoubleArrowPicture() override;
  QORExtRubberbandRectDA* CreateRubberband() override;
  void PlaceHandle(Handle& handle, const QORMathPoint2D& origin, const QORMathVector2D& direction) override;
  void OrientHandle(Handle& handle, const QORMathVector2D& direction) override;
  void SetHandlePicture(Handle& handle, QOR2DRep* picture) override;
  void UpdateRotateManipulators() override;
  void ShowLeaderHandleMenu(const QORDbcLeaderHandle& handle) override;
  void ShowAnchorHandleMenu(const Handle& handle);
  void CloseAnchorHandleMenu() { anchorMenu_ = nullptr; }
  void ShowAnnotationRep();
  void SubscribeModelEvents();
  void OnModelEvent(QORNotification* notification);
  double Depth() const;
  QORMathPlane PlaneInWorld() const { return context_ * plane_; }
  // The same, unless it is a text that stays parallel to the screen: that turns about its position.
  QORMathPlane PlaneSeen() const;
  static bool ReadEditorSetting(const char* key);

  // What all drags share. They stand in QORZEQAnnotManipAgentDrags.cpp.
  void CheckVisuMode();
  void RefreshPlane();
  void RefreshGraphicProperties();
  // Where the drag has taken a point of the product shown, in the annotation's plane.
  QORMathPoint2D Dragged(const QORMathPoint& start) const;
  void ShowLinkPreview(QORITTRS* ttrs);
  void HideLinkPreview();

  void TranslateManipulate(Handle& handle, QORNotification* step) override;
  void BeginManipulateModel();
  void ManipulateModel(Handle& handle, QORNotification* step);
  void EndManipulateModel() override;
  void MoveOnGeometry(const QORMathPoint2D& target);
  void MoveLeaderAnchor(QORIDrwLeader& leader);
  void MoveLeaderTail(QORIDrwLeader& leader, Handle& handle, QORNotification* step);
  void MoveDoubleArrow(const QORMathPoint2D& target, Handle& handle, QORNotification* step);
  void AdaptTextProperty(int location);
  QORBaseUnknown_var GetLeaderDimension() const;
  void StoreExtensionLineLength();
  QORMathVector2D ReadingDirection() const;

  void ScaleBeginManipulate() override;
  void ScaleManipulate(Handle& handle, QORNotification* step) override;
  void ScaleEndManipulate() override;

  void RotateBeginManipulate() override;
  void RotateManipulate(Handle& handle, QORNotification* step) override;
  void RotateEndManipulate() override;
  void ApplyRotation() override;

  void LeaderBeginManipulate() override;
  void LeaderManipulate(Handle& handle, QORNotification* step) override;
  void ManipulateLeaderModel(Handle& handle, QORNotification* step);
  void LeaderEndManipulate() override;
  QORMathPoint2D SlideLeaderEnd(QORMathPoint2D point);
  bool IsLeaderPointMovable() const;

  const QORZEQEditorUIServices::Reference editorServices_;
  const QORIZEQDrawable_var drawable_ = GetElement();
  const QORIZEQAssociativeVisu_var associativeVisu_ = GetElement();
  QORMathPlane plane_;
  QORMathTransformation context_;  // from the annotation's space into that of the product shown
  double knownDepth_ = 0;
  bool positioned_ = false;  // it has no leader and stands on geometry
  QORWeak<QORNotificationDispatcher> dispatcher_;
  int callbackId_ = 0;
  QORShownRep annotationRep_;
  QOROwned<QORCommand> leaderMenu_;
  QOROwned<QORCommand> anchorMenu_;

  // Of the drag in progress.
  bool displayReady_ = false;  // else its steps are ignored
  QORMathPoint translationStart_;
  std::optional<QORZEQSnappedTurn> turn_;
  Attachment attachment_ = Attachment::None;  // of the leader end that is held
  QORShownRep linkPreview_;
};
