#include "ttrs/RGEStore.h"

#include <algorithm>
#include <set>

#include "geometry/ElementStore.h"
#include "geometry/GeometryName.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

bool AreOnOneSurface(const Feature& a, const Feature& b) {
  const Referent first = Referent::Of(a), second = Referent::Of(b);
  return !first.IsLost() && !second.IsLost() && first.instance == second.instance &&
         ContinueEachOther(*first.elements.front(), *second.elements.front());
}

using Outline = std::vector<QORMathPoint2D>;

// The geometry of the RGE when it was last looked at, and the corners of a face in the frame of that geometry.
constexpr Attribute<Shape> SeenShape{"SeenShape"};
constexpr Attribute<Outline> SeenOutline{"SeenOutline"};
// What its element is to the feature that has made it, such as its first side.
constexpr Attribute<QORUnicodeString> SeenRole{"SeenRole"};
constexpr Attribute<QORUnicodeString> SeenName{"SeenName"};           // of the element in its part
constexpr Attribute<bool> WasCutOut{"WasCutOut"};                     // as the wall of a hole or the side of a slot
constexpr Attribute<QORUnicodeString> KnownName{"KnownName"};         // to the user
constexpr Attribute<QORMathVector2D> OriginInFrame{"OriginInFrame"};  // of the axes below
constexpr Attribute<double> AngleInFrame{"AngleInFrame"};

QORMathPlane AxesIn(const QORMathPlane& frame, const Feature& rge) {
  const auto turned = [&](double x, double y) {
    return frame.To3D(QORMathVector2D(x, y).Turned(rge.Get(AngleInFrame)));
  };
  return {frame.To3D(QORMathPoint2D() + rge.Get(OriginInFrame)), turned(1, 0), turned(0, 1)};
}

Outline OutlineIn(const QORMathPlane& plane, const std::vector<Shape>& shapes) {
  Outline outline;
  for (const Shape& shape : shapes)
    for (const QORMathPoint& corner : shape.corners) outline.push_back(plane.To2D(corner));
  return outline;
}

// Where a point of the one plane lies on the other as that is folded round the line in which they meet. Folding back
// leads back.
QORMathPoint Folded(const QORMathPoint& point, const QORMathPlane& from, const QORMathPlane& to) {
  const QORMathVector hinge = (from.GetNormal() ^ to.GetNormal()).Normalized();
  if (hinge.Norm() == 0) return to.Project(point);
  const QORMathVector offHinge = from.GetNormal() ^ hinge;
  return point + ((to.GetNormal() ^ hinge) - offHinge) * (to.DepthOf(point) / (offHinge * to.GetNormal()));
}

bool AreCongruent(const Outline& a, const Outline& b) {
  return std::ranges::equal(a, b,
                            [](const auto& one, const auto& other) { return QORIsNoLength(one.DistanceTo(other)); });
}

// What is round looks as before when its instance has turned about its axis, so that nothing has to move.
void IgnoreSpin(Feature& rge, const QORMathPlane& former, const QORMathPlane& now) {
  const bool isInPlace = former.GetOrigin().DistanceTo(now.GetOrigin()) < QORFunctionEpsg() &&
                         (former.GetNormal() - now.GetNormal()).Norm() < QORFunctionEpsg();
  const double spin = now.To2D(former.GetFirstDirection()).GetAngleTo({1, 0});
  if (isInPlace && std::abs(spin) > QORFunctionEpsg() && SpinsUnseen(*rge.Get(RGEElement)))
    rge.Set(AngleInFrame, rge.Get(AngleInFrame) - spin);
}

QORUnicodeString RoleOf(Feature& element) { return OriginalOf(WholeOf(element)).Name(); }

QORUnicodeString NameInPart(Feature& element) {
  const Feature* maker = MakerOf(&element);
  return (maker ? maker->DisplayName() + "/" : QORUnicodeString()) + WholeOf(element).Name();
}

int NumberOf(const Feature* feature) { return feature ? feature->Number() : 0; }

bool IsConnectorWithGap(const Feature& geometry) {
  return geometry.Is(ConnectorType) && !(geometry.Get(connector::Element) && geometry.Get(connector::Instance));
}

void FollowFace(Feature& rge) {
  rge.Set(KnownName, NameOfGeometry(rge));
  const Referent referent = Referent::Of(rge);
  const std::vector<Shape> shapes = referent.Shapes();
  if (shapes.empty()) return;
  FollowBodies(rge);
  if (!rge.Find(SeenRole)) {
    rge.Set(SeenRole, RoleOf(*referent.elements.front()));
    rge.Set(SeenName, NameInPart(*referent.elements.front()));
    rge.Set(WasCutOut, IsCutOut(*referent.elements.front()));
  }
  const QORMathPlane frame = shapes.front().frame, former = rge.Find(SeenShape) ? rge.Get(SeenShape).frame : frame;
  rge.Set(SeenShape, shapes.front());
  if (referent.instance) IgnoreSpin(rge, former, frame);
  if (shapes.front().corners.empty()) return;
  const Outline outline = OutlineIn(frame, shapes);
  if (rge.Find(SeenOutline) && !AreCongruent(outline, rge.Get(SeenOutline)))
    rge.Set(OriginInFrame, frame.To2D(Folded(AxesIn(former, rge).GetOrigin(), former, frame)) - QORMathPoint2D());
  rge.Set(SeenOutline, outline);
}

// Constructed geometry links to the TTRS that it was constructed on.
void CollectConnectors(Feature& geometry, Features& connectors) {
  if (geometry.Is(ConnectorType)) return connectors.push_back(&geometry);
  if (geometry.Is(TTRSType)) {
    for (const Feature* rge : RGEsOf(geometry))
      if (Feature* element = rge->Get(RGEElement)) CollectConnectors(*element, connectors);
    return;
  }
  for (const auto& [key, value] : geometry.Attributes())
    if (Feature* const* support = std::get_if<Feature*>(&value); support && Feature::Of(*support, TTRSType))
      CollectConnectors(**support, connectors);
}

bool Holds(const Feature* outer, const Feature* inner) {
  while (inner && inner != outer) inner = inner->Get(product::Carrier);
  return inner == outer;
}

}  // namespace

const LateType RGEType{{.name = "QORRGE",
                        .keys = {&RGEElement, &SeenShape, &SeenOutline, &SeenRole, &SeenName, &WasCutOut, &KnownName,
                                 &OriginInFrame, &AngleInFrame, &BodiesOnFace},
                        .update = FollowFace,
                        .incidental = true,
                        .onlyLists = true}};

QORUnicodeString NameOfGeometry(const Feature& rge) {
  const Feature* geometry = rge.Get(RGEElement);
  return geometry && !IsConnectorWithGap(*geometry) ? GeometryName(*geometry) : rge.Get(KnownName);
}

std::vector<Shape> LastShapesOf(const Feature& rge) {
  const std::vector<Shape> shapes = Referent::Of(rge).Shapes();
  return !shapes.empty() || !rge.Find(SeenShape) ? shapes : std::vector{rge.Get(SeenShape)};
}

Likeness LikenessOf(const Feature& rge, Feature& geometry) {
  const Referent referent = Referent::Behind(&geometry);
  const std::vector<Shape> shapes = referent.Shapes(), former = LastShapesOf(rge);
  if (shapes.empty() || former.empty()) return {};
  const Shape &now = shapes.front(), &before = former.front();
  const auto outward = [](const Shape& shape) { return shape.OutwardAt(shape.PointOn()).Normalized(); };
  const bool isSameKind = now.kind == before.kind && now.hollow == before.hollow;
  return {.hasSameRole = rge.Get(SeenRole) == RoleOf(*referent.elements.front()),
          .isSameKind = isSameKind,
          .areCutOut = rge.Get(WasCutOut) && IsCutOut(*referent.elements.front()),
          .isNamesake = rge.Get(SeenName) == NameInPart(*referent.elements.front()),
          .facesSameWay = isSameKind && QORIsNoLength((outward(now) - outward(before)).Norm())};
}

std::optional<QORMathPlane> AxesOf(const Feature& rge) {
  const std::vector<Shape> shapes = Referent::Of(rge).Shapes();
  return shapes.empty() ? std::nullopt : std::optional(AxesIn(shapes.front().frame, rge));
}

Referent Referent::Of(const Feature& rge) { return Behind(rge.Get(RGEElement)); }

Referent Referent::Behind(Feature* geometry) {
  Referent referent;
  if (geometry && geometry->Is(ConnectorType)) {
    referent.instance = geometry->Get(connector::Instance);
    geometry = referent.instance ? geometry->Get(connector::Element) : nullptr;
  }
  referent.elements = AsItIsNow(geometry);
  return referent;
}

std::vector<Shape> Referent::Shapes() const {
  const QORMathTransformation placement = PlacementOf(instance);
  std::vector<Shape> shapes;
  for (const Feature* element : elements) shapes.push_back(placement * AllRound(*element, *ShapeOf(element)));
  return shapes;
}

std::vector<Shape> Referent::FacesBeside() const {
  const QORMathTransformation placement = PlacementOf(instance);
  std::vector<Shape> shapes;
  for (const Feature* element : elements)
    for (Feature* face : element->Items(element::Faces))
      shapes.push_back(placement * FaceSeenAt(*face, ShapeOf(element)->PointOn()));
  return shapes;
}

int IdentityOf(const Features& geometry) {
  constexpr unsigned Spread = 31;
  unsigned identity = 1;
  for (Feature* each : geometry) {
    const Referent referent = Referent::Behind(each);
    if (referent.IsLost()) continue;
    Feature& element = *referent.elements.front();
    const int origins = element.Get(element::BuiltOn);
    identity = identity * Spread + NumberOf(referent.instance);
    identity = identity * Spread + (origins ? origins : NumberOf(&WholeOf(element)));
  }
  return static_cast<int>(identity);
}

Feature* InstanceHolding(const Features& geometry) {
  Features connectors;
  for (Feature* each : geometry)
    if (each) CollectConnectors(*each, connectors);
  Feature* holding = connectors.empty() ? nullptr : connectors.front()->Get(connector::Instance);
  for (const Feature* each : connectors)
    while (!Holds(holding, each->Get(connector::Instance))) holding = holding->Get(product::Carrier);
  return holding;
}

Features ElementsBehind(Feature& geometry) {
  Features connectors, elements;
  CollectConnectors(geometry, connectors);
  std::set<const Feature*> instances;
  std::ranges::copy_if(connectors, std::back_inserter(elements),
                       [&](const Feature* each) { return instances.insert(each->Get(connector::Instance)).second; });
  return elements.empty() ? Features{&geometry} : elements;
}

// Coplanar faces that don't touch are an interrupted plane; the halves of a round wall share no edge that is modelled.
bool ContinueEachOther(Feature& a, Feature& b) {
  const Shape first = *ShapeOf(&a), second = *ShapeOf(&b);
  if (!a.Is(FaceType) || !b.Is(FaceType) || !LieOnOneSurface(first, second)) return false;
  if (ShareAnEdge(a, b) || (a.Get(element::Whole) && a.Get(element::Whole) == b.Get(element::Whole))) return true;
  const auto isOnSecond = [&](const QORMathPoint& point) { return second.Holds(point); };
  return !first.Is(Shape::Kind::Plane) && MakerOf(&a) == MakerOf(&b) &&
         std::ranges::any_of(first.Boundary(), isOnSecond);
}

std::vector<Features> BySurface(const Features& rges) {
  std::vector<Features> surfaces;
  for (Feature* rge : rges) {
    const auto continued = std::ranges::find_if(surfaces, [&](const Features& surface) {
      return std::ranges::any_of(surface, [&](Feature* each) { return AreOnOneSurface(*each, *rge); });
    });
    (continued != surfaces.end() ? *continued : surfaces.emplace_back()).push_back(rge);
  }
  return surfaces;
}

}  // namespace host
