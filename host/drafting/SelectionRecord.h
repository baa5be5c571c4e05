#pragma once

// Selection records: one picked element each, as a drafting view sees it.

#include "drafting/Connector.h"
#include "drafting/DimensionDefinition.h"
#include "geometry/Geometry.h"

namespace host {
struct Shape;
}

class QORAnnAnnotable : public virtual QORBaseUnknown {
public:
  // An element of the view's own sketch has none.
  void SetBody(QORBody* body) { body_ = body; }
  QORBody* GetBody() const { return body_; }
  // From the part of the element to the product of the view.
  void SetAssemblyTransfo(const QORMathTransformation& placement) { placement_ = placement; }
  const QORMathTransformation& GetAssemblyTransfo() const { return placement_; }

private:
  QORBody_var body_;
  QORMathTransformation placement_;
};

QOR_HANDLE(QORAnnSelection)
class QORAnnSelection : public QORAnnAnnotable {
public:
  virtual QORAnnSelection_var Copy() const = 0;

  QORBaseUnknown* GetSelectedObject() const { return selected_; }
  const std::optional<QORMathPoint2D>& Get2DPoint() const { return point_; }
  // Where the user has clicked, in the coordinates of the view's product: there another view sees the point, too.
  void SetClickedPoint(const QORMathPoint& point) { clicked_ = point; }
  void LookFrom(QORBaseUnknown* view);
  QORAnnInfo GetInfo() const { return info_; }

  // What the dimension is to measure and follow: the element in its instance, or the geometry for which the selected
  // object was drawn as a substitute. Without one it is the selected object itself.
  void SetMeasuredElement(QORBaseUnknown* element) { measured_ = element; }
  QORBaseUnknown* GetMeasuredElement() const { return measured_; }
  // Of a torus the ring is meant, not the tube.
  void SetOnRing(bool onRing) { onRing_ = onRing; }
  // False for equal holes that count together: they have a size, but lie nowhere.
  virtual bool CanBeOneOfTwo() const { return true; }
  // In the coordinates of the view's product; nothing when the element is no geometry.
  std::optional<host::Shape> GetShape() const;
  HRESULT GetAssociativity(QORAnnAssociativity& associativity) const;

protected:
  QORAnnSelection(QORBaseUnknown* view, QORBaseUnknown* element, const QORMathPoint2D* point, QORAnnInfo info);

private:
  QORBaseUnknown_var view_;
  QORBaseUnknown_var selected_;
  QORBaseUnknown_var measured_;
  std::optional<QORMathPoint2D> point_;
  std::optional<QORMathPoint> clicked_;
  QORAnnInfo info_;
  bool onRing_ = false;
};
using QORListPtrQORAnnSelection = QORList<QORAnnSelection_var>;

QOR_HANDLE(QORAnn3D2DSelection)
class QORAnn3D2DSelection : public QORAnnSelection {
public:
  // The point may be null.
  QORAnn3D2DSelection(QORBaseUnknown* view, QORBaseUnknown* element, const QORMathPoint2D* point, QORAnnInfo info)
      : QORAnnSelection(view, element, point, info) {}
  QORAnnSelection_var Copy() const override { return QORNew<QORAnn3D2DSelection>(*this); }
};
