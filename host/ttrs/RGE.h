#pragma once

#include "component/Lists.h"

class QORMathGeometry;
class QORMathTransformation;

// One geometric element of a TTRS, in one product instance.
QOR_HANDLE(QORIRGE)
class QORIRGE : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIRGE, QORBaseUnknown)
  // Geometry of the part, constructed geometry, or the connector of an element in an instance. After a split it is the
  // first piece. Fails when the geometry is lost.
  virtual HRESULT GetGeometricElement(QORBaseUnknown** element) = 0;
  // The element's point, line or plane, in the coordinates of the set.
  virtual HRESULT GetGeometry(QORMathGeometry* geometry) = 0;
};

// RGE on faces, edges and vertices.
QOR_HANDLE(QORIRGETopology)
class QORIRGETopology : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIRGETopology, QORBaseUnknown)
  // Appends the cells, and the body of each at the same place.
  virtual HRESULT GetCells(QORListValQORBaseUnknown_var& cells, QORListValQORBaseUnknown_var& bodies) = 0;
  // From the part of the geometry to the product of the set.
  virtual HRESULT GetPlacement(QORMathTransformation* placement) = 0;
};

// Finds out what lies behind an RGE.
class QORRGEGeometryServices {
public:
  enum Type { Nothing = 0, Cylinder = 1, Wireframe = 17 };

  void SetSearchedType(int type) { searched_ = type; }
  void Search(QORIRGE* rge);
  int GetFoundType() const { return found_; }
  // Of the cylinder that was found.
  double GetRadius() const { return radius_; }
  // What was found is a point, line or plane feature of the part.
  int IsProjectedPQNGeometry() const { return found_ == Wireframe; }

private:
  int searched_ = Nothing;
  int found_ = Nothing;
  double radius_ = 0;
};
