#pragma once

#include "drafting/Leader.h"
#include "visual/Rubberband.h"

// The handle on one point of a leader.
struct QORDbcLeaderHandle {
  QORIDrwLeader_var leader;
  int point = 0;
  std::string name;
  QOR3DManipulator* manipulator = nullptr;
};

// Owns the handles of one drawing and leads their drags: begin, steps, end. It knows the drawing's plane only; the
// derived agent makes the handles, places them in space and applies the steps.
class QORExtAnnotManipAgent : public QORManipulatorAgent {
public:
  enum ManipulationMode { MoveMode = 0, RotateMode = 1, CommandMode = 2 };

  QORExtAnnotManipAgent(QORBaseUnknown* annotation, ManipulationMode mode);

protected:
  using Handle = QOR3DManipulator;
  using Corners = QORExtRubberbandRectDA::Corners;

  // The translation handles stand in this order. Tails and anchors are followed by the number of their leader.
  static constexpr const char* MainHandle = "RepTranslator";
  static constexpr const char* DoubleArrowHandle = "DblArwTranslator";
  static constexpr const char* TailHandle = "LdrTailTranslator";
  static constexpr const char* AnchorHandle = "LdrAnchorTranslator";
  static constexpr std::array CornerHandles{"BottomLeft", "BottomRight", "TopRight", "TopLeft"};

  // Making and placing handles.
  virtual Handle* CreateDefaultHandle(const char* name) = 0;
  virtual Handle* CreateSymbolHandle(const char* name) = 0;
  virtual Handle* CreateSecondSymbolHandle(const char* name) = 0;
  virtual Handle* CreateLargeSymbolHandle(const char* name) = 0;
  // Null when there is none to be had.
  virtual Handle* CreateAnchorSymbolHandle(const char* name) = 0;
  virtual Handle* CreatePictureHandle(const char* name, QOR2DRep* picture) = 0;
  virtual QOR2DRep_var CreateDoubleArrowPicture() = 0;
  virtual QORExtRubberbandRectDA* CreateRubberband() = 0;
  virtual void PlaceHandle(Handle& handle, const QORMathPoint2D& origin, const QORMathVector2D& direction) = 0;
  virtual void OrientHandle(Handle& handle, const QORMathVector2D& direction) = 0;
  virtual void SetHandlePicture(Handle& handle, QOR2DRep* picture) = 0;
  virtual void AddLeaderManipulatorsIfAllowed() = 0;
  virtual void UpdateRotateManipulators() = 0;
  virtual void AddTranslationManipulator(Handle& handle);
  void AddRotateManipulator(Handle& handle);

  // The steps of the four kinds of drag; `CurMove` holds the total of all steps, this one included.
  virtual void TranslateManipulate(Handle& handle, QORNotification* step) = 0;
  virtual void ScaleManipulate(Handle& handle, QORNotification* step) = 0;
  virtual void RotateManipulate(Handle& handle, QORNotification* step) = 0;
  virtual void LeaderManipulate(Handle& handle, QORNotification* step) = 0;
  // Before and after them. The base's own part of scaling is the rubber band and the new text size.
  virtual void EndManipulateModel() = 0;
  virtual void ScaleBeginManipulate();
  virtual void ScaleEndManipulate();
  virtual void RotateBeginManipulate() = 0;
  virtual void RotateEndManipulate();
  virtual void ApplyRotation() = 0;
  virtual void LeaderBeginManipulate() = 0;
  virtual void LeaderEndManipulate() = 0;
  virtual void ShowLeaderHandleMenu(const QORDbcLeaderHandle& handle) = 0;

  void AddScaleManipulators();
  // The first two only for texts and frames.
  void AddDblArwManipulator();
  void AddLdrTailManipulators();
  void AddLdrAnchorManipulators();
  // One for each point of each leader, further ends included.
  void AddLeaderManipulatorsOnElement(QORIDrwEltWithLeader& element);
  // Makes the handles of the leaders anew when leaders or points came or went.
  void RefreshLeadersManipulators();
  // Puts all handles where the model says.
  void UpdateManipulators();
  void PlaceHandleAt(Handle& handle, const QORMathPoint2D& point) { PlaceHandle(handle, point, {1, 0}); }

  bool IsManipulating() const { return manipulating_; }
  Corners GetCorners() const;
  QORMathPoint2D GetAnnotationPosition() const;
  double GetAnnotationAngle() const;
  // The leader whose number follows the prefix in the handle's name, or null.
  QORIDrwLeader_var LeaderOf(const Handle& handle, std::string_view prefix) const;
  int GetNearestLdrAnchorLoc(const QORMathPoint2D& point) const;
  // Moves one corner of the rubber band; the opposite one and the proportions stay.
  void ScalingRectUpdate(const Handle& corner, const QORMathPoint2D& point);

  const QORIDrwAnnotationComponent_var Annotation;
  const ManipulationMode Mode;
  std::vector<Handle*> TranslationHandles;
  std::vector<Handle*> RotateHandles;
  QOROwned<QORExtRubberbandRectDA> Rubberband;

  // Of the drag in progress.
  QORMathTransformation CurMove;
  QORMathPoint GrabbedAt;
  bool FirstMove = true;
  QORDbcLeaderHandle GrabbedLeader;

private:
  using Agent = QORExtAnnotManipAgent;
  using LeaderHandles = std::vector<QORDbcLeaderHandle>;
  struct Drag {
    void (Agent::*begin)();
    void (Agent::*step)(Handle&, QORNotification*);
    void (Agent::*end)();
  };

  void Bind(Handle& handle, const Drag& drag);
  void AddHandlePerLeader(const char* prefix, Handle* (Agent::*create)(const char*));
  void AddLeaderManipulator(const QORDbcLeaderHandle& handle);
  void RemoveLeaderManipulators();
  void UpdateTranslationManipulator(Handle& handle);
  bool HasExtensionLines() const;

  std::vector<Handle*> scaleHandles_;
  LeaderHandles leaderHandles_;
  LeaderHandles leaderPoints_;  // as they were when the handles were last made
  bool hasAnchorHandles_ = false;
  bool manipulating_ = false;
  int scaledCorner_ = 0;
};
