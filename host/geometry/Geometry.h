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

QOR_HANDLE(QORCircle)
class QORCircle : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORCircle, QORBaseUnknown)
  virtual QORMathPoint GetCenter() = 0;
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
  virtual double GetRadius() = 0;
};

QOR_HANDLE(QORCylinder)
class QORCylinder : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORCylinder, QORBaseUnknown)
  virtual double GetRadius() = 0;
};

QOR_HANDLE(QORTorus)
class QORTorus : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORTorus, QORBaseUnknown)
  virtual double GetMajorRadius() = 0;
};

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

// Faces, edges and the curves of sketches.
QOR_HANDLE(QORIBRepAccess)
class QORIBRepAccess : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIBRepAccess, QORBaseUnknown)
  // The feature that made it; the sketch for a curve of a sketch.
  virtual HRESULT GetFeature(QORBaseUnknown** feature) = 0;
  // Appends the element as it is now, unless it is there: itself, or its pieces after a split. Half of a round wall
  // stands for both. May raise QORError.
  virtual HRESULT Resolve(QORListValQORBaseUnknown_var& elements) = 0;
};

// Empty for a vertex. May raise QORError.
QORIBRepAccess_var QORBRepDecodeCellInBody(QORCell* cell, QORBody* body);

QOR_MARKER(QORPoint)
QOR_MARKER(QORLine)
QOR_MARKER(QORCone)
QOR_MARKER(QORIMf3DAxisSystem)
QOR_MARKER(QORIRSur)   // a face
QOR_MARKER(QORIREdge)  // an edge
QOR_MARKER(QORChamferSurface)
QOR_MARKER(QORIMfPlane)
QOR_MARKER(QORIMfLine)
QOR_MARKER(QORIMfPoint)
QOR_MARKER(QORIPQNPlane)
QOR_MARKER(QORIPQNLine)
QOR_MARKER(QORIPQNPoint)
QOR_MARKER(QORIPQNTool)  // a geometrical set
