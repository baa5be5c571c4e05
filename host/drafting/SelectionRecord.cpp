/*
 * Turns a picked element into the shape a dimension measures, and into the data that ties the
 * dimension to it. The latter needs that shape, the view's plane and the picked point, so LookFrom
 * changes view and point together.
 */
#include "drafting/SelectionRecord.h"

#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "ttrs/RGEStore.h"

using namespace host;

QORAnnSelection::QORAnnSelection(QORBaseUnknown* view, QORBaseUnknown* element, const QORMathPoint2D* point,
                                 QORAnnInfo info)
    : view_(view), selected_(element), point_(point ? std::optional(*point) : std::nullopt), info_(info) {}

void QORAnnSelection::LookFrom(QORBaseUnknown* view) {
  view_ = view;
  if (clicked_) point_ = Feature::Of(view, DraftingViewType)->Get(DraftingPlane).To2D(*clicked_);
}

std::optional<Shape> QORAnnSelection::GetShape() const {
  // The measured element's shape is taken as it is; only that of the selected one is moved by the
  // placement.
  if (measured_) return MeasuredShapeOf(Feature::Of(measured_));
  const auto shape = MeasuredShapeOf(Feature::Of(selected_));
  return shape ? std::optional(GetAssemblyTransfo() * *shape) : std::nullopt;
}

HRESULT QORAnnSelection::GetAssociativity(QORAnnAssociativity& associativity) const {
  const Feature* view = Feature::Of(view_, DraftingViewType);
  const auto shape = GetShape();
  if (!view || !shape) return E_FAIL;
  associativity = {};
  if (shape->Is(Shape::Kind::Torus))
    associativity.kind = onRing_ ? QORAnnAssociativity::RingOfTorus : QORAnnAssociativity::TubeOfTorus;
  if (info_ == QORAnnExtremity && point_ && (shape->Is(Shape::Kind::Circle) || shape->Is(Shape::Kind::Cylinder))) {
    const QORMathPlane plane = view->Get(DraftingPlane);
    // With the sideways direction along x and the origin at x = 10, a point at 7 gives -3 and sets
    // the code; one at 10 gives 0 and doesn't.
    associativity.code = (plane.To3D(*point_) - shape->Origin()) * SidewaysOf(*shape, {plane}) < 0;
  }
  return S_OK;
}

QOR_CLASS(QORAnnAnnotable, QORBaseUnknown)
QOR_CLASS(QORAnnSelection, QORAnnAnnotable)
QOR_CLASS(QORAnn3D2DSelection, QORAnnSelection)
