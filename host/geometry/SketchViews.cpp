#include <algorithm>
#include <set>

#include "component/Registration.h"
#include "component/Session.h"
#include "geometry/ProductStore.h"
#include "geometry/Sketch.h"
#include "geometry/SketchStore.h"
#include "model/Document.h"

namespace host {
namespace {

// Being open is no change of the document. A sketch stands here once for each time that it was opened.
struct OpenSketches : std::multiset<const Feature*> {};

bool IsOpen(const Feature* sketch) { return InSession<OpenSketches>().contains(sketch); }

QORMathPoint2D OnPaper(const QORMathPoint& point) { return {point.x, point.y}; }

}  // namespace

class SketchView : public FeatureView, public QORISketch {
public:
  HRESULT OpenEdition() override {
    if (IsNull()) return E_FAIL;
    InSession<OpenSketches>().insert(&Self());
    return S_OK;
  }

  HRESULT CloseEdition() override { return OkIf(!InSession<OpenSketches>().extract(&Self()).empty()); }

  int GetState() override {
    return std::ranges::none_of(Self().Items(maker::Elements), [](Feature* each) { return Is<QORI2DCurve>(each); });
  }

  HRESULT ListGeometry(const char* typeName, QORListValQORBaseUnknown_var& elements) override {
    for (Feature* element : Self().Items(maker::Elements))
      if (element->IsAKindOf(typeName)) elements.Append(element);
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(SketchView, "Sketch", QORISketch)
QOR_OTHER_NAME(QORIPrtSketch, QORISketch)

class SketchDrawingView : public FeatureView, public QORI2DWFFactory, public QORI2DConstraintFactory {
public:
  static bool Answers(QORBaseUnknown* object) { return IsOpen(Feature::Of(object)); }

  HRESULT CreatePoint(const QORMathPoint2D& place, QORI2DPoint** point) override {
    return point ? Give(point, DrawPoint(Self(), place)) : E_FAIL;
  }
  HRESULT CreateLine(const QORMathPoint2D& start, const QORMathPoint2D& end, QORI2DCurve** line) override {
    return line ? Give(line, DrawLine(Self(), start, end)) : E_FAIL;
  }
  HRESULT CreateArc(const QORMathPoint2D& centre, double radius, double start, double end, QORI2DCurve** arc) override {
    return arc ? Give(arc, DrawArc(Self(), centre, radius, start, end)) : E_FAIL;
  }

  HRESULT CreateConstraint(QORI2DCurve* first, QORI2DCurve* second, Type type) override {
    Feature *one = OwnLine(first), *other = OwnLine(second);
    if (type != RightAngle || !one || !other || !AreOrthogonal(one->Get(sketch::Flat), other->Get(sketch::Flat)))
      return E_FAIL;
    Feature& constraint = Feature::Create(*Self().Document(), RightAngleType);
    constraint.Set(sketch::OtherLine, other);
    one->Append(sketch::RightAngles, &constraint);
    return S_OK;
  }

private:
  Feature* OwnLine(QORI2DCurve* curve) const {
    Feature* line = Feature::Of(curve);
    return line && line->Father() == &Self() && line->Get(sketch::Flat).Is(Shape::Kind::Line) ? line : nullptr;
  }
};
QOR_EXTENSION(SketchDrawingView, "Sketch", QORI2DWFFactory, QORI2DConstraintFactory)

class SketchElementMarker : public FeatureView, public QORISketchElement {};
QOR_EXTENSION(SketchElementMarker, "QORSketchElement", QORISketchElement)

class SketchPointView : public FeatureView, public QORI2DPoint {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(sketch::Flat).Dimension() == 0; }

  HRESULT SetCoordinates(const QORMathPoint2D& place) override {
    if (!IsOpen(Self().Father())) return E_FAIL;
    Self().Set(sketch::Flat, Shape::Point({place.x, place.y, 0}));
    Self().Update();
    for (const LinkKey& end : sketch::Ends)
      for (Feature* curve : Self().PointedAtBy(end)) curve->Update();
    return S_OK;
  }
};
QOR_EXTENSION(SketchPointView, "QORSketchElement", QORI2DPoint)

class SketchCurveView : public FeatureView, public QORI2DCurve {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(sketch::Flat).Dimension() == 1; }

  int IsClosed() override {
    const Shape flat = Self().Get(sketch::Flat);
    return flat.Is(Shape::Kind::Circle) && flat.IsClosed();
  }
  HRESULT GetStartPoint(QORI2DPoint** point) override { return GiveEnd(0, point); }
  HRESULT GetEndPoint(QORI2DPoint** point) override { return GiveEnd(1, point); }
  HRESULT SetEndPoint(QORI2DPoint* point) override { return SetEnd(1, Feature::Of(point)); }

private:
  HRESULT SetEnd(int end, Feature* point) {
    const bool isLine = Self().Get(sketch::Flat).Is(Shape::Kind::Line);
    if (!isLine || !point || point->Father() != Self().Father() || !IsOpen(Self().Father())) return E_FAIL;
    Self().Set(sketch::Ends[end], point);
    Self().Update();
    return S_OK;
  }

  HRESULT GiveEnd(int end, QORI2DPoint** point) {
    if (!point || IsNull() || IsClosed()) return E_FAIL;
    if (!Self().Get(sketch::Ends[end]))
      Self().Set(sketch::Ends[end], DrawPoint(*Self().Father(), OnPaper(Self().Get(sketch::Flat).Boundary()[end])));
    return Give(point, Self().Get(sketch::Ends[end]));
  }
};
QOR_EXTENSION(SketchCurveView, "QORSketchElement", QORI2DCurve)

class SketchFactory : public QORISketchFactory {
public:
  HRESULT CreateSketch(const QORMathPoint& origin, const QORMathVector& u, const QORMathVector& v,
                       QORISketch** created) override {
    const bool spanAPlane = (u.Normalized() ^ v.Normalized()).Norm() > QOREpsg;
    if (!created || !spanAPlane) return Give(created, nullptr);
    QORDocument& document = *QORDocument::Of(this);
    Feature& sketch = Feature::Create(document, SketchType);
    sketch.NameAfter("Sketch");
    PlaceSketch(sketch, {origin, u, v});
    if (Feature* part = PartOf(&document)) part->Append(part::Members, &sketch);
    return Give(created, &sketch);
  }

  HRESULT CreateSketch(QORBaseUnknown* support, QORISketch** created) override {
    const std::optional<Shape> shape = ShapeOf(Feature::Of(support));
    if (!shape || !shape->Is(Shape::Kind::Plane)) return Give(created, nullptr);
    return CreateSketch(shape->Origin(), shape->frame.GetFirstDirection(), shape->frame.GetSecondDirection(), created);
  }
};
QOR_EXTENSION(SketchFactory, "QORContainer", QORISketchFactory)

}  // namespace host
