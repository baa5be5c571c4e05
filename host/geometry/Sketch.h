#pragma once

// Sketches of parts and views. Places are in the axes of the sketch's plane. Its elements also answer QORPoint, QORLine
// or QORCircle, in space.

#include "geometry/Geometry.h"

QOR_MARKER(QORISketchElement)

QOR_HANDLE(QORI2DPoint)
class QORI2DPoint : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI2DPoint, QORBaseUnknown)
  // Only while the sketch is open. The lines that end here follow.
  virtual HRESULT SetCoordinates(const QORMathPoint2D& place) = 0;
};

QOR_HANDLE(QORI2DCurve)
class QORI2DCurve : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI2DCurve, QORBaseUnknown)
  virtual int IsClosed() = 0;
  // The first question makes the point in the sketch. A closed curve has none.
  virtual HRESULT GetStartPoint(QORI2DPoint** point) = 0;
  virtual HRESULT GetEndPoint(QORI2DPoint** point) = 0;
  // Of a line, while the sketch is open: it ends at a point of the same sketch, and follows that from then on.
  virtual HRESULT SetEndPoint(QORI2DPoint* point) = 0;
};

// Answered by a sketch while it is open. A curve without length or radius is refused.
QOR_HANDLE(QORI2DWFFactory)
class QORI2DWFFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI2DWFFactory, QORBaseUnknown)
  virtual HRESULT CreatePoint(const QORMathPoint2D& place, QORI2DPoint** point) = 0;
  virtual HRESULT CreateLine(const QORMathPoint2D& start, const QORMathPoint2D& end, QORI2DCurve** line) = 0;
  // Counter-clockwise, in radians; the end may lie above 2 pi.
  virtual HRESULT CreateArc(const QORMathPoint2D& centre, double radius, double start, double end,
                            QORI2DCurve** arc) = 0;
  HRESULT CreateCircle(const QORMathPoint2D& centre, double radius, QORI2DCurve** circle) {
    return CreateArc(centre, radius, 0, 2 * QORPI, circle);
  }
};

// Answered by a sketch while it is open.
QOR_HANDLE(QORI2DConstraintFactory)
class QORI2DConstraintFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI2DConstraintFactory, QORBaseUnknown)
  enum Type { RightAngle = 6 };

  // Nothing is moved: lines that don't fulfil it are refused. It goes when one of them does.
  virtual HRESULT CreateConstraint(QORI2DCurve* first, QORI2DCurve* second, Type type) = 0;
};

QOR_HANDLE(QORISketch)
class QORISketch : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORISketch, QORBaseUnknown)
  // Opening an open sketch counts.
  virtual HRESULT OpenEdition() = 0;
  virtual HRESULT CloseEdition() = 0;
  // 0 when it can be used; not while it holds no curve.
  virtual int GetState() = 0;
  // Appends its elements that answer the type, such as "QORI2DCurve".
  virtual HRESULT ListGeometry(const char* typeName, QORListValQORBaseUnknown_var& elements) = 0;
};

// Keeps a sketch open while it lives: `QORSketchEdition edition(sketch); if (edition) edition->CreateLine(...)`.
class QORSketchEdition {
public:
  explicit QORSketchEdition(QORISketch* sketch)
      : sketch_(sketch && SUCCEEDED(sketch->OpenEdition()) ? sketch : nullptr), factory_(sketch_) {}
  QORSketchEdition(const QORSketchEdition&) = delete;
  ~QORSketchEdition() {
    if (sketch_) sketch_->CloseEdition();
  }

  explicit operator bool() const { return factory_ != nullptr; }
  QORI2DWFFactory* operator->() const { return factory_; }

private:
  QORISketch_var sketch_;
  QORI2DWFFactory_var factory_;
};

// Answered by the container of a document.
QOR_HANDLE(QORISketchFactory)
class QORISketchFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORISketchFactory, QORBaseUnknown)
  // Fails when the directions span no plane.
  virtual HRESULT CreateSketch(const QORMathPoint& origin, const QORMathVector& u, const QORMathVector& v,
                               QORISketch** sketch) = 0;
  // Where a plane, a planar face or an axis system lies now.
  virtual HRESULT CreateSketch(QORBaseUnknown* support, QORISketch** sketch) = 0;
};
