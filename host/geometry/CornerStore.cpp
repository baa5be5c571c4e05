/*
 * Works out fillets and chamfers along a straight or round edge between two faces. A Corner reads
 * the edge, its faces and whether they form an inner corner; the update functions then find the
 * two ends of the section and the new face. Corner::Build hands that face, the body between the
 * ends and the two new edges to a Blueprint. Index 0 or 1 means the same side in `faces`,
 * `normals` and the ends throughout.
 */
#include <algorithm>
#include <ranges>

#include "geometry/Blueprint.h"
#include "geometry/SolidBuilding.h"

namespace host {
namespace {

using namespace solid;
using Kind = Shape::Kind;

// The section through an edge that a fillet or a chamfer takes off, or fills.
struct Corner {
  explicit Corner(const Feature& feature) : edge(*SupportOf(feature)), point(edge.PointOn()) {
    faces = FacesAtEdge(*feature.Get(Support));
    Require(faces.size() == 2, feature, "NoEdge");
    const Shape second = faces[1]->Get(element::Geometry);
    normals = {faces[0]->Get(element::Geometry).OutwardAt(point), second.OutwardAt(point)};
    // With parallel normals Into has no direction to give, and opposite ones would make
    // UpdateFillet divide by 0.
    Require(!normals[0].IsParallel(normals[1]), feature, "NoSharpEdge");
    // Looks whether the second face lies in front of the first. A wall that rises from a floor
    // does, so the corner is concave; the side of a box lies behind its top.
    concave = (second.Nearest(second.Centre() + (point - edge.Centre())) - point) * normals[0] > 0;
  }

  // The direction from the edge into one of its faces.
  QORMathVector Into(int face) const {
    const QORMathVector &own = normals[face], &other = normals[1 - face];
    // At the edge of a box, with normals up and to the right, the way into the top is to the left,
    // hence the -1.
    return (other - own * (own * other)).Normalized() * (concave ? 1 : -1);
  }

  // The line or circle that runs beside the edge through that point of the section.
  Shape Beside(const QORMathPoint& through) const {
    if (edge.Is(Kind::Line)) return QORMathTransformation(through - point) * edge;
    Shape circle = edge;
    circle.frame = edge.frame.AtDepth(edge.frame.DepthOf(through));
    circle.radius = edge.Axis().DistanceTo(through);
    return circle;
  }

  // The prism or ring between the edge and the ends of its section.
  Shape Between(const Points& ends) const {
    // The edge has to stay in the middle: HoldsAtEdge takes the first and the last corner for the
    // ends of the slope.
    const Points section{ends[0], point, ends[1]};
    return edge.Is(Kind::Line) ? Prism(section) : Ring(section);
  }

  Shape Prism(Points section) const {
    for (QORMathPoint& each : section) each = edge.frame.Project(each);
    Shape prism = Shape::Polygon(edge.frame, std::move(section));
    prism.length = edge.length;
    return prism;
  }

  // A flat face that ends at the edge of a ring goes on within the ring's radius; round the mouth of a hole or the foot
  // of a shaft, outside.
  Shape Ring(const Points& section) const {
    const auto place = [&](const QORMathPoint& each) { return edge.frame.DepthOf(each); };
    const auto radius = [&](const QORMathPoint& each) { return edge.Axis().DistanceTo(each); };
    const auto [low, high] = std::ranges::minmax(section | std::views::transform(place));
    const auto [inner, outer] = std::ranges::minmax(section | std::views::transform(radius));
    // At the mouth of a hole of radius 10, with ends at 10 and 12, this gives a full cylinder of
    // radius 12. At the end of a shaft, with ends at 10 and 8, it gives radius 8 and 10 as second
    // radius, which a Body takes as its rim.
    const bool goesOnOutside = radius(point) - inner < outer - radius(point);
    Shape ring = Shape::Cylinder(edge.frame.AtDepth(low), goesOnOutside ? outer : inner, high - low);
    ring.secondRadius = goesOnOutside ? 0 : outer;
    return ring;
  }

  void Build(Feature& feature, const char* name, Shape face, Modelling madeAs, const Points& ends) const {
    Blueprint plan;
    if (edge.Is(Kind::Circle)) face.sweep = edge.sweep;
    // Hollow marks a body that is cut out: a convex edge loses material, a concave one is filled.
    plan.AddCorner(name, std::move(face), madeAs, Hollow(Between(ends), !concave));
    for (const int side : {0, 1}) plan.AddBetween({name, {faces[side], ""}}, Beside(ends[side]));
    plan.BuildInto(feature);
  }

  // Must be declared before `point`, which is initialized from it.
  Shape edge;
  QORMathPoint point;
  Features faces;
  std::array<QORMathVector, 2> normals;
  bool concave;
};

void UpdateFillet(Feature& fillet) {
  // Without an edge an empty plan is built, which marks the elements as gone but keeps them for
  // their links.
  if (!SupportOf(fillet)) return Blueprint().BuildInto(fillet);
  const Corner corner(fillet);
  const double radius = Size(fillet, Radius), out = corner.concave ? -radius : radius;
  const QORMathVector from = corner.normals[0] * out, to = corner.normals[1] * out;
  // The factor puts the centre at one radius from both faces, whatever their angle. For a right
  // angle it is 1; for normals with a product of 0.5 it is 2/3.
  const QORMathPoint centre = corner.point - (from + to) * (1 / (1 + corner.normals[0] * corner.normals[1]));
  const Shape spine = corner.Beside(centre);

  Shape round = Shape::Torus(spine.frame, spine.radius, radius);
  // At the mouth of a hole of radius 10, a fillet of 2 has its spine at 12, so the round looks
  // towards the axis.
  round.facesAxis = corner.edge.radius < spine.radius;
  if (spine.Is(Kind::Line)) {
    // The sweep starts at the first direction, so that has to be the normal from which the turn
    // about the spine leads to the other.
    const QORMathVector first = (from ^ to) * spine.Direction() > 0 ? from : to;
    round = Shape::Cylinder({spine.Origin(), first, spine.Direction() ^ first}, radius, spine.length);
    round.sweep = from.GetAngleTo(to);
  }
  corner.Build(fillet, "round", Hollow(round, corner.concave), Modelling::Fillet, {centre + from, centre + to});
}

Shape FlatBetween(const Shape& a, const Shape& b, const QORMathVector& outward, const QORMathPoint& near) {
  if (a.Is(Kind::Line)) {
    // Swaps the lines when the normal of the polygon would point inwards. The swap reverses the
    // sign, so it happens once at most.
    if (((b.Origin() - a.Origin()) ^ a.Direction()) * outward > 0) return FlatBetween(b, a, outward, near);
    return Shape::Polygon({a.Origin(), a.Direction(), b.Origin() - a.Origin()},
                          {a.Origin(), a.Boundary()[1], b.Boundary()[1], b.Origin()});
  }
  const double height = a.frame.DepthOf(b.Origin());
  // The cone is built from the lower circle up, so that its height isn't negative.
  if (height < 0) return FlatBetween(b, a, outward, near);
  const Shape cone = Wall(a.frame, a.radius, b.radius, height);
  return Hollow(cone, cone.OutwardAt(near) * outward < 0);
}

void UpdateChamfer(Feature& chamfer) {
  if (!SupportOf(chamfer)) return Blueprint().BuildInto(chamfer);
  const Corner corner(chamfer);
  const double length = Size(chamfer, Length), angle = AngleOf(chamfer);
  // The third angle of the section, by which the law of sines gives the second length. At a right
  // angle, 30 degrees and length 2 leave 60 degrees and about 1.15. If nothing is left, the slope
  // doesn't reach the second face.
  const double opposite = QORPI - angle - corner.Into(0).GetAngleTo(corner.Into(1));
  Require(opposite > QORFunctionEpsg(), chamfer, "SecondFaceMissed");
  const Points ends{corner.point + corner.Into(0) * length,
                    corner.point + corner.Into(1) * (length * std::sin(angle) / std::sin(opposite))};
  const Shape flat =
      FlatBetween(corner.Beside(ends[0]), corner.Beside(ends[1]), corner.normals[0] + corner.normals[1], corner.point);
  corner.Build(chamfer, "flat", flat, Modelling::Chamfer, ends);
}

}  // namespace

const LateType FilletType{{.name = "Fillet", .base = &SolidType, .update = UpdateFillet}};
const LateType ChamferType{{.name = "Chamfer", .base = &SolidType, .update = UpdateChamfer}};

Features FacesAtEdge(const Feature& edge) {
  Features faces = edge.Get(element::Faces);
  // At a round edge a flat second face comes first, so that the length of a chamfer is measured on
  // it whatever the order of the links.
  if (faces.size() == 2 && edge.Get(element::Geometry).Is(Kind::Circle) &&
      faces[1]->Get(element::Geometry).Is(Kind::Plane))
    std::swap(faces[0], faces[1]);
  return faces;
}

}  // namespace host
