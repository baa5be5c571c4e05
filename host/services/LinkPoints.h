#pragma once

#include "component/Services.h"
#include "math/Math.h"

class QOR3DRep;
class QORIZEQ;

// Where geometry meets a plane: leader ends, and the points that an associative annotation follows.
QOR_HANDLE(QORIZEQLinkPoints)
class QORIZEQLinkPoints : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQLinkPoints, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 5};

  // The plane and the first TTRS of the annotation count, unless a TTRS or a plane is given beside it.
  virtual void SetAnnotation(QORIZEQ* annotation) = 0;
  virtual void SetGeometry(QORBaseUnknown* ttrs) = 0;
  virtual void SetPlane(const QORMathPlane& plane) = 0;
  // Fails without a TTRS or a plane; finding nothing is a success.
  virtual HRESULT Compute() = 0;
  // The first point is the leader end.
  virtual HRESULT GetPoints(QORMathSetOfPoints* points) = 0;
  // A new picture of the points, for the preview while dragging.
  virtual HRESULT GetRepresentation(QOR3DRep** representation) = 0;
};
