#pragma once

// What an object answers so that the user can move it with its own handles and with the 3D compass.

#include "component/Handle.h"
#include "math/Math.h"

class QORPathElement;

// Marks the object that owns the handles of what is selected.
QOR_HANDLE(QORI3DCustomHandle)
class QORI3DCustomHandle : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI3DCustomHandle, QORBaseUnknown)
};

QOR_HANDLE(QORI3DCustomHandleManager)
class QORI3DCustomHandleManager : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI3DCustomHandleManager, QORBaseUnknown)
  // The handle is kept until the object is deactivated.
  virtual HRESULT Register(QORBaseUnknown* handle) = 0;
};

QOR_HANDLE(QORI3DCompassSnap)
class QORI3DCompassSnap : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI3DCompassSnap, QORBaseUnknown)
  // Where the compass jumps to before each drag, in the object's own space.
  virtual HRESULT GetCompassAxis(QORMathAxis* axis, int* snapKind) = 0;
};

// A drag of the compass is one preview, a move for each step of the mouse, and the reset. The transformations are
// totals since the start of the drag, in the object's own space.
QOR_HANDLE(QORISelectMove3D)
class QORISelectMove3D : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORISelectMove3D, QORBaseUnknown)
  virtual HRESULT ActivateCustomHandle(QORBaseUnknown* manager) = 0;
  virtual HRESULT DeactivateCustomHandle() = 0;
  virtual HRESULT PreviewTransformation(const QORMathTransformation& total) = 0;
  // An object that can't follow writes the identity back.
  virtual HRESULT Move(QORMathTransformation& total) = 0;
  virtual HRESULT ResetTransformation() = 0;
};

// Asked for instead in a product.
QOR_HANDLE(QORIAsmSelectMove3D)
class QORIAsmSelectMove3D : public QORISelectMove3D {
  QOR_INTERFACE(QORIAsmSelectMove3D, QORISelectMove3D)
};

// Chooses what moves. Without a selector, that is what is selected.
QOR_HANDLE(QORISelectMoveSelector)
class QORISelectMoveSelector : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORISelectMoveSelector, QORBaseUnknown)
  // Without an added reference.
  virtual HRESULT GetObjectToMove(QORPathElement* path, QORBaseUnknown** object) = 0;
};
