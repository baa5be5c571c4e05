/*
 * Lets a feature answer to the geometry interfaces by what its shape is at the moment. Shape views
 * are registered for broad feature types and narrowed by a static Answers, by kind in ShapeView or
 * by dimension in DimensionView. A view keeps nothing of the shape and reads it again from the
 * feature at each call. Swept faces are left out by the kind views and give their plane through
 * ComputeCanonicalSurface instead. The free function at the end leads from a cell to its BRep
 * access.
 */
#include "component/Registration.h"
#include "geometry/Chain.h"
#include "geometry/ElementStore.h"
#include "geometry/Geometry.h"

namespace host {
namespace {

using Kind = Shape::Kind;

template <class Interface, Kind ItsKind>
class ShapeView : public FeatureView, public Interface {
public:
  static bool Answers(QORBaseUnknown* object) {
    const Feature* feature = Feature::Of(object);
    const std::optional<Shape> shape = ShapeOf(feature);
    // A swept face may be flat all the same, but it isn't offered as a plane directly;
    // SurfaceGeometryView hands out a RecognisedPlane for it.
    return shape && shape->Is(ItsKind) && feature->Get(element::MadeAs) != Modelling::Sweep;
  }

protected:
  // The shape can be gone by the time a caller asks. A default Shape then stands in, and the
  // getters give its values instead of failing.
  Shape Own() const { return ShapeOf(&Self()).value_or(Shape()); }
};

// Sweeps count here, unlike in ShapeView, so a swept face can be a surface and a face without
// being a QORPlane. Chains are left out whatever their dimension.
template <class Interface, int Dimension>
class DimensionView : public FeatureView, public Interface {
public:
  static bool Answers(QORBaseUnknown* object) {
    const std::optional<Shape> shape = ShapeOf(Feature::Of(object));
    return shape && shape->Dimension() == Dimension && !IsChain(*shape);
  }
};

}  // namespace

// Two feature types, separated by a space. A view registered for them still depends on its Answers
// to pick those with a fitting shape.
#define QOR_SHAPED "QORShapedFeature QORWireframeFeature"

class PointGeometryView : public ShapeView<QORPoint, Kind::Point> {};
QOR_EXTENSION(PointGeometryView, QOR_SHAPED, QORPoint)

class LineGeometryView : public ShapeView<QORLine, Kind::Line> {};
QOR_EXTENSION(LineGeometryView, QOR_SHAPED, QORLine)

class CircleGeometryView : public ShapeView<QORCircle, Kind::Circle> {
public:
  QORMathPoint GetCenter() override { return Own().Origin(); }
  double GetRadius() override { return Own().radius; }
};
QOR_EXTENSION(CircleGeometryView, QOR_SHAPED, QORCircle)

class PlaneGeometryView : public ShapeView<QORPlane, Kind::Plane>, public QORIMfPlane {
public:
  HRESULT GetMathPlane(QORMathPlane& plane) override {
    // Asked separately, because Own() would turn a missing shape into the frame of a default Shape
    // and the call would report success.
    return ShapeOf(&Self()) ? GiveValue(&plane, Own().frame) : E_FAIL;
  }
};
QOR_EXTENSION(PlaneGeometryView, QOR_SHAPED, QORPlane, QORIMfPlane)

class SphereGeometryView : public ShapeView<QORSphere, Kind::Sphere> {
public:
  double GetRadius() override { return Own().radius; }
};
QOR_EXTENSION(SphereGeometryView, QOR_SHAPED, QORSphere)

class CylinderGeometryView : public ShapeView<QORCylinder, Kind::Cylinder> {
public:
  double GetRadius() override { return Own().radius; }
};
QOR_EXTENSION(CylinderGeometryView, QOR_SHAPED, QORCylinder)

class ConeGeometryView : public ShapeView<QORCone, Kind::Cone> {};
QOR_EXTENSION(ConeGeometryView, QOR_SHAPED, QORCone)

class TorusGeometryView : public ShapeView<QORTorus, Kind::Torus> {
public:
  // For a torus, the radius of the Shape is the major one.
  double GetMajorRadius() override { return Own().radius; }
};
QOR_EXTENSION(TorusGeometryView, QOR_SHAPED, QORTorus)

// The plane behind a flat face that was modelled as something else.
class RecognisedPlane : public QORSurface, public QORPlane {
public:
  explicit RecognisedPlane(const QORMathPlane& plane) : plane_(plane) {}
  QORSurface_var ComputeCanonicalSurface() override { return this; }
  HRESULT GetMathPlane(QORMathPlane& plane) override { return GiveValue(&plane, plane_); }

private:
  // A copy, so the plane stays as it was recognised even if the face changes afterwards.
  QORMathPlane plane_;
};
QOR_CLASS(RecognisedPlane, QORBaseUnknown, QORSurface, QORPlane)

class SurfaceGeometryView : public DimensionView<QORSurface, 2> {
public:
  QORSurface_var ComputeCanonicalSurface() override {
    RaiseIfFaulty(Self());
    const std::optional<Shape> shape = ShapeOf(&Self());
    // A free-form face has no simpler surface, which callers must expect as null.
    if (!shape || shape->Is(Kind::FreeForm)) return nullptr;
    // The element itself doesn't answer as QORPlane when it is swept, so a separate object has to
    // carry the plane.
    if (Self().Get(element::MadeAs) == Modelling::Sweep) return QORNew<RecognisedPlane>(shape->frame);
    return this;
  }
};
QOR_EXTENSION(SurfaceGeometryView, QOR_SHAPED, QORSurface)

class ChamferSurfaceView : public FeatureView, public QORChamferSurface {
public:
  static bool Answers(QORBaseUnknown* face) { return Feature::Of(face)->Get(element::MadeAs) == Modelling::Chamfer; }
};
QOR_EXTENSION(ChamferSurfaceView, "QORFaceElement", QORChamferSurface)

class CellView : public FeatureView, public QORCell {
public:
  int GetDimension() override { return Self().Get(element::Geometry).Dimension(); }
};
QOR_EXTENSION(CellView, "QORShapedFeature", QORCell)

class FaceCellView : public DimensionView<QORFace, 2> {
public:
  // The face and its surface are one object: SurfaceGeometryView uses the same test for dimension
  // 2, so what answers as a QORFace here can be asked for its QORSurface too.
  QORSurface_var GetSurface() override { return &Self(); }
};
QOR_EXTENSION(FaceCellView, "QORShapedFeature", QORFace)

class BRepAccessView : public FeatureView, public QORIBRepAccess {
public:
  // Points have dimension 0 and so get no access; edges and faces do.
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(element::Geometry).Dimension() > 0; }

  HRESULT GetFeature(QORBaseUnknown** feature) override { return Give(feature, MakerOf(&Self())); }
  HRESULT Resolve(QORListValQORBaseUnknown_var& elements) override {
    RaiseIfFaulty(Self());
    // Where RoundWallWith names a wall, that wall is looked up in place of the element that was
    // asked.
    Feature* wall = RoundWallWith(Self());
    const Features found = AsItIsNow(wall ? wall : &Self());
    // The list may already hold elements from the caller. They stay, and none of those found now
    // is entered twice.
    for (Feature* each : found)
      if (!elements.Locate(each)) elements.Append(each);
    // Success depends on what was found and not on what was appended, so it is also reported when
    // the list held everything before.
    return OkIf(!found.empty());
  }
};
QOR_EXTENSION(BRepAccessView, "QORGeometricElement", QORIBRepAccess)

class AxisSystemView : public FeatureView, public QORIMf3DAxisSystem {};
QOR_EXTENSION(AxisSystemView, "AxisSystem", QORIMf3DAxisSystem)

class FaceMarker : public FeatureView, public QORIRSur {};
// The views from here to the last class have no code of their own. That an object answers to the
// interface is all they tell.
QOR_EXTENSION(FaceMarker, "QORFaceElement", QORIRSur)
class EdgeMarker : public FeatureView, public QORIREdge {};
QOR_EXTENSION(EdgeMarker, "QOREdgeElement", QORIREdge)
class PlaneFeatureMarker : public FeatureView, public QORIPQNPlane {};
QOR_EXTENSION(PlaneFeatureMarker, "PQNPlane", QORIPQNPlane)
class LineFeatureMarker : public FeatureView, public QORIMfLine, public QORIPQNLine {};
QOR_EXTENSION(LineFeatureMarker, "PQNLine", QORIMfLine, QORIPQNLine)
class PointFeatureMarker : public FeatureView, public QORIMfPoint, public QORIPQNPoint {};
QOR_EXTENSION(PointFeatureMarker, "PQNPoint", QORIMfPoint, QORIPQNPoint)
class FolderMarker : public FeatureView, public QORIPQNTool {};
QOR_EXTENSION(FolderMarker, "PQNTool", QORIPQNTool)
class PartBodyMarker : public FeatureView, public QORBody {};
QOR_EXTENSION(PartBodyMarker, "MechanicalPart", QORBody)

QOR_OTHER_NAME(QORIRsur, QORIRSur)
QOR_OTHER_NAME(QORILine, QORLine)
QOR_OTHER_NAME(QORIDbcPlane, QORIPQNPlane)
QOR_OTHER_NAME(QORIMeasurablePlane, QORIPQNPlane)

}  // namespace host

QORIBRepAccess_var QORBRepDecodeCellInBody(QORCell* cell, QORBody* body) {
  host::Feature* element = host::Feature::Of(cell);
  // Null comes back for a cell that is no feature or for a missing body; a faulty element raises
  // an error instead.
  if (!element || !body) return nullptr;
  host::RaiseIfFaulty(*element);
  // The access is the element itself, seen through BRepAccessView.
  return element;
}
