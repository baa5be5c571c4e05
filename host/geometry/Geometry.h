#pragma once

// What faces, edges, vertices, wireframe and constructed geometry answer, each as its shape says. All values are in
// the coordinates of the element's own part.

#include "component/Lists.h"
#include "math/Math.h"

// Declares an interface without operations, by which agents and paths know a kind of thing.
#define QOR_MARKER(Name)                       \
  QOR_HANDLE(Name)                             \
  class Name : public virtual QORBaseUnknown { \
    QOR_INTERFACE(Name, QORBaseUnknown)        \
  };

QOR_HANDLE(QORPoint)
class QORPoint : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORPoint, QORBaseUnknown)
  virtual QORMathPoint GetMathPoint() = 0;
};

QOR_HANDLE(QORLine)
class QORLine : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORLine, QORBaseUnknown)
  virtual QORMathLine GetMathLine() = 0;
};

QOR_HANDLE(QORCircle)
class QORCircle : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORCircle, QORBaseUnknown)
  virtual QORMathPoint GetCenter() = 0;
  virtual QORMathPlane GetPlane() = 0;
  virtual double GetRadius() = 0;
};

QOR_HANDLE(QORPlane)
class QORPlane : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORPlane, QORBaseUnknown)
  // The normal of a face points away from the material.
  virtual HRESULT GetMathPlane(QORMathPlane& plane) = 0;
};

QOR_HANDLE(QORSphere)
class QORSphere : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORSphere, QORBaseUnknown)
  virtual QORMathPoint GetCenter() = 0;
  virtual double GetRadius() = 0;
};

QOR_HANDLE(QORCylinder)
class QORCylinder : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORCylinder, QORBaseUnknown)
  virtual QORMathLine GetAxis() = 0;
  virtual double GetRadius() = 0;
};

QOR_HANDLE(QORCone)
class QORCone : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORCone, QORBaseUnknown)
  virtual QORMathLine GetAxis() = 0;
  virtual QORMathPoint GetApex() = 0;
  // The full angle.
  virtual double GetAngle() = 0;
};

QOR_HANDLE(QORTorus)
class QORTorus : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORTorus, QORBaseUnknown)
  virtual QORMathLine GetAxis() = 0;
  virtual QORMathPoint GetCenter() = 0;
  virtual double GetMajorRadius() = 0;
  virtual double GetMinorRadius() = 0;
};

// A face that was modelled as something else is also a QORFilletSurface, QORChamferSurface or QORSweepSurface.
QOR_HANDLE(QORSurface)
class QORSurface : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORSurface, QORBaseUnknown)
  // The plane, cylinder, cone, sphere or torus behind it; empty for a free-form face. May raise QORError.
  virtual QORSurface_var ComputeCanonicalSurface() = 0;
};

QOR_HANDLE(QORCell)
class QORCell : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORCell, QORBaseUnknown)
  // 0 vertex, 1 edge, 2 face.
  virtual int GetDimension() = 0;
};

QOR_HANDLE(QORFace)
class QORFace : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORFace, QORBaseUnknown)
  virtual QORSurface_var GetSurface() = 0;
};

// Answered by the part, which holds the cells of its features, and by geometry that is a body of its own.
QOR_MARKER(QORBody)

// Faces, edges and the curves of sketches. Also known as QORIMfBRep.
QOR_HANDLE(QORIBRepAccess)
class QORIBRepAccess : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIBRepAccess, QORBaseUnknown)
  static constexpr int Wire = 5;

  // The feature that made it; the sketch for a curve of a sketch.
  virtual HRESULT GetFeature(QORBaseUnknown** feature) = 0;
  virtual int IsType(int type) = 0;
  // Appends the element as it is now: itself, or its pieces after a split. May raise QORError.
  virtual HRESULT Resolve(QORListValQORBaseUnknown_var& elements) = 0;
};

// Empty for a vertex. May raise QORError.
QORIBRepAccess_var QORBRepDecodeCellInBody(QORCell* cell, QORBody* body);

QOR_HANDLE(QORIMf3DAxisSystem)
class QORIMf3DAxisSystem : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIMf3DAxisSystem, QORBaseUnknown)
  virtual QORMathAxis GetAxisSystem() = 0;
};

QOR_MARKER(QORCurve)
QOR_MARKER(QORIRSur)             // a face
QOR_MARKER(QORIREdge)            // an edge
QOR_MARKER(QORIMfZeroDimResult)  // a vertex
QOR_MARKER(QORFilletSurface)
QOR_MARKER(QORChamferSurface)
QOR_MARKER(QORSweepSurface)
QOR_MARKER(QORIMfPlane)
QOR_MARKER(QORIMfLine)
QOR_MARKER(QORIMfPoint)
QOR_MARKER(QORIPQNPlane)
QOR_MARKER(QORIPQNLine)
QOR_MARKER(QORIPQNPoint)
QOR_MARKER(QORIPQNTool)  // a geometrical set
