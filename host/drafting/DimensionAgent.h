#pragma once

#include "drafting/Dimension.h"
#include "drafting/DimensionGrips.h"
#include "visual/Manipulator.h"

// Owns the handles of one dimension. The derived agent makes them and brings their drags into the dimension's plane.
class QORDimAgentExt : public QORManipulatorAgent {
public:
  enum ManipulationContext { InCommand = 0, FromCustomHandle = 1 };
  // The style word says which handles are wanted.
  enum StyleBits : unsigned {
    AlwaysShown = 0x218007,
    MoveBits = 0x800101E7,
    AnchorBit = 0x200000,
    TextBeforeBit = 0x8,
    TextAfterBit = 0x10,
    OverrunBit = 0x400,
    BlankingBit = 0x800,
    ValueBit = 0x80000,
    DimLineBit = 0x100000,
    SecondPartBit = 0x800000,
    DimLeaderBit = 0x80000000,
  };

  QORDimAgentExt(QORIDrwDimDimension* dimension, unsigned style, ManipulationContext context);

  void Build();
  unsigned GetStyleWord() const { return StyleWord; }
  // Null when the style word doesn't ask for it.
  QORManipulator* GetMoveHandle() const { return slots_.front().handle; }
  // As a drag of the whole dimension that ends there.
  void MoveTo(const QORMathPoint2D& point);
  // The user's choice between half and whole dimensions, which lasts.
  void SwitchHalfDimension() { SaveCreateHalfDim(!ReadCreateHalfDim()); }
  // The user has changed the properties toolbar: the dimension that is being placed or is selected follows it.
  static void ToolbarChanged();
  // An existing one that shows its handles, since it is selected or being edited; or empty.
  static QORIDrwDimDimension_var GetSelected();

protected:
  // An answer of null means that there is no such handle. Ends count from 0.
  virtual QOR3DManipulator* CreateMoveHandle() = 0;
  virtual QOR3DManipulator* CreateTextHandle(const char* text) = 0;
  virtual QOR3DManipulator* CreateExtensionLineHandle(int end, bool blanking) = 0;
  virtual QOR3DManipulator* CreateLeaderHandle(int end) = 0;
  virtual QOR3DManipulator* CreateForeshortenedHandle() = 0;
  virtual QOR3DManipulator* CreateValueHandle() = 0;
  virtual QOR3DManipulator* CreateDimLineHandle() = 0;
  virtual QOR3DManipulator* Create2dPartHandle() = 0;
  virtual QOR3DManipulator* CreateAnchorHandle(int end) = 0;
  virtual QOR3DManipulator* CreateDimLeaderHandle() = 0;

  virtual QORMathPoint Translate2DTo3D(const QORMathPoint2D& point) = 0;
  virtual void SetManipulatorOrigin(QOR3DManipulator& handle, const QORMathPoint& origin) = 0;
  virtual void SetHandleDirection(QOR3DManipulator& handle, const QORMathVector2D& direction) = 0;
  virtual QORMathTransformation2D ComputePlaneTransformation(QORManipulator* handle, QORNotification* step) = 0;

  virtual void ApplyToolbarToSelection() = 0;
  virtual bool ReadCreateHalfDim() = 0;
  virtual void SaveCreateHalfDim(bool half) = 0;
  // A drag of the dimension, which the user holds by its value, leaves the line where it is.
  virtual bool ReadMoveSubPart() = 0;
  // Without this, nothing snaps.
  virtual bool ReadSnap() = 0;
  virtual bool ReadSnapOnGrid() = 0;
  virtual bool ReadSnapValue() = 0;
  // A failure leaves the point.
  virtual HRESULT SnapOnGrid(QORMathPoint2D& point) = 0;
  virtual void SubscribeModelEvents() = 0;
  // After each drag.
  virtual void RefreshAnnotation() = 0;

  // Places them, and makes or takes away those of parts that have come or gone.
  void RefreshHandles();

  const QORIDrwDimDimension_var Dimension;
  const unsigned StyleWord;
  const ManipulationContext Context;

private:
  static QORDimAgentExt* Shown();

  struct Slot {
    host::Grip grip;
    QORWeak<QOR3DManipulator> handle;
  };

  QOR3DManipulator* CreateHandle(const host::Grip& grip);
  void Bind(QOR3DManipulator& handle, const host::Grip& grip);
  void Press(const host::Grip& grip);
  void DragTo(const host::Grip& grip, QORMathPoint2D point);
  void SnapOnValuePosition(const host::Feature& drawing, QORMathPoint2D& point);

  std::vector<Slot> slots_;
  QORMathPoint2D mouse_;  // during a drag, before any snapping
};
