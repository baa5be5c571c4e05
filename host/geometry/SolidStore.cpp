#include "geometry/SolidStore.h"

#include <algorithm>
#include <ranges>

#include "component/Text.h"
#include "geometry/Blueprint.h"
#include "geometry/Extent.h"
#include "geometry/GeometryErrors.h"
#include "geometry/PartOutline.h"
#include "geometry/ThreadDesignation.h"
#include "geometry/UserFeatureStore.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

using namespace solid;
using Kind = Shape::Kind;
using Outline = std::vector<Shape>;  // lines and arcs, counter-clockwise

constexpr std::size_t MostElements = 500'000;  // of one pattern

void Require(bool holds, const Feature& feature, const char* otherwise, const QORUnicodeString& limit = {}) {
  if (!holds) RefuseGeometry(feature, otherwise, limit);
}

double Size(const Feature& feature, const PartKey& key) {
  const double millimetres = MillimetresOf(feature.Get(key));
  Require(millimetres >= Resolution, feature, key.name);
  Require(millimetres <= LargestSize, feature, "TooLarge", Concat(LargestSize));
  return millimetres;
}

double AngleOf(const Feature& feature) {
  const double angle = RealOf(feature.Get(solid::Angle));
  Require(angle > QORFunctionEpsg() && angle < QORPI - QORFunctionEpsg(), feature, solid::Angle.name);
  return angle;
}

// The shape that a face had last, also when it is dropped or split. Nothing when the feature that made it is deleted,
// or makes it no longer: what stood on it goes with it.
std::optional<Shape> SupportOf(const Feature& feature) {
  const Feature* support = feature.Get(Support);
  return support && !support->Get(element::Gone) ? std::optional(support->Get(element::Geometry)) : std::nullopt;
}

QORMathPlane Reversed(const QORMathPlane& plane) {
  return {plane.GetOrigin(), plane.GetSecondDirection(), plane.GetFirstDirection()};
}

Shape Hollow(Shape shape, bool hollow = true) {
  shape.hollow = hollow;
  return shape;
}

Shape Arc(const QORMathPlane& plane, const QORMathPoint2D& centre, double radius, double start, double sweep) {
  const QORMathVector first = plane.To3D(QORMathVector2D(1, 0).Turned(start));
  Shape arc = Shape::Circle({plane.To3D(centre), first, plane.GetNormal() ^ first}, radius);
  arc.sweep = sweep;
  return arc;
}

// From the origin of the plane, or about it with its corners rounded: the sizes are those of the straight sides.
Outline Rectangle(const QORMathPlane& plane, const QORMathPoint2D& first, double length, double width, double radius) {
  const QORMathPoint2D corners[] = {first, first + QORMathVector2D(length, 0), first + QORMathVector2D(length, width),
                                    first + QORMathVector2D(0, width)};
  Outline outline;
  for (int side = 0; side<4; side += width> 0 ? 1 : 2) {
    const double facing = (side - 1) * QORPI / 2;
    const QORMathVector2D out = QORMathVector2D(radius, 0).Turned(facing);
    const QORMathPoint2D& end = corners[(side + 1) % 4];
    outline.push_back(Shape::Line(plane.To3D(corners[side] + out), plane.To3D(end + out)));
    if (radius > 0) outline.push_back(Arc(plane, end, radius, facing, width > 0 ? QORPI / 2 : QORPI));
  }
  return outline;
}

Shape CapOf(const Outline& outline, const QORMathVector& up, bool facesUp) {
  Points corners;
  for (const Shape& piece : outline) {
    corners.push_back(piece.Boundary().front());
    if (piece.Is(Kind::Circle)) corners.push_back(piece.PointOn());
  }
  if (!facesUp) std::reverse(corners.begin() + 1, corners.end());
  const QORMathVector first = corners[1] - corners[0];
  return Shape::Polygon({corners[0], first, (facesUp ? up : -up) ^ first}, corners);
}

Shape SideOf(const Shape& piece, const QORMathVector& rise, bool hollow) {
  if (piece.Is(Kind::Circle)) {
    Shape wall = Hollow(Shape::Cylinder(piece.frame, piece.radius, rise.Norm()), hollow);
    wall.sweep = piece.sweep;
    return wall;
  }
  const QORMathPoint from = piece.Boundary()[hollow], to = piece.Boundary()[!hollow];
  return Shape::Polygon({from, to - from, rise}, {from, to, to + rise, from + rise});
}

void AddSides(Blueprint& plan, const Outline& outline, const QORMathVector& rise, bool hollow,
              const Blueprint::Side& low, const Blueprint::Side& high) {
  for (std::size_t each = 0; each < outline.size(); ++each) {
    const std::size_t before = (each + outline.size() - 1) % outline.size();
    const std::string side = Concat("side", each + 1);
    const std::string first = Concat("side", std::min(each, before) + 1);
    const std::string second = Concat("side", std::max(each, before) + 1);
    const QORMathPoint corner = outline[each].Boundary().front();
    plan.AddFace(side, SideOf(outline[each], rise, hollow));
    plan.AddBetween({low, side}, outline[each]);
    plan.AddBetween({high, side}, QORMathTransformation(rise) * outline[each]);
    plan.AddBetween({first, second}, Shape::Line(corner, corner + rise));
    plan.AddBetween({low, first, second}, Shape::Point(corner));
    plan.AddBetween({high, first, second}, Shape::Point(corner + rise));
  }
}

void UpdatePad(Feature& pad) {
  const QORMathPlane place = pad.Get(Place);
  const Outline outline = Rectangle(place, {}, Size(pad, Length), Size(pad, Width), 0);
  const QORMathVector rise = place.GetNormal() * Size(pad, Height);
  Blueprint plan;
  plan.AddBase("bottom", CapOf(outline, rise, false), -rise.Norm());
  plan.AddFace("top", QORMathTransformation(rise) * CapOf(outline, rise, true));
  AddSides(plan, outline, rise, false, "bottom", "top");
  plan.BuildInto(pad);
  NoteSolid(pad);
}

// The plane's normal points out of the material.
QORMathPlane PlaceOnFace(const Feature& feature, const Shape& face) {
  Require(face.Is(Kind::Plane), feature, "NoPlanarFace");
  QORMathPlane place = face.frame;
  place.SetOrigin(place.To3D(feature.Get(Spot)));
  return place;
}

Outline OutlineOfRecess(const Feature& recess, const QORMathPlane& floor) {
  const double length = Size(recess, Length), width = Size(recess, Width);
  if (recess.Is(PocketType)) return Rectangle(floor, {}, length, width, 0);
  if (recess.Get(Variant) == Form::Round) return Rectangle(floor, {-length / 2, 0}, length, 0, width / 2);
  const double radius = recess.Get(Variant) == Form::Rounded ? Size(recess, Radius) : 0;
  return Rectangle(floor, {-length / 2, -width / 2}, length, width, radius);
}

// Beside a face that has shrunk there is nothing to cut.
bool Touches(const Feature& recess, const Shape& face, const QORMathTransformation& move = {}) {
  Points reached;
  for (const Feature* element : MadeBy(recess))
    for (const QORMathPoint& point : element->Get(element::Geometry).Boundary())
      reached.push_back(face.frame.Project(move * point));
  const QORMathPoint middle = Shape::Polygon(face.frame, reached).Centre();
  const double gap = face.WithinOutline(middle).DistanceTo(middle);
  return std::ranges::any_of(reached, [&](const QORMathPoint& point) { return point.DistanceTo(middle) > gap; });
}

void CutInto(const Shape& face, Feature& recess, Blueprint& plan) {
  plan.BuildInto(recess);
  if (!Touches(recess, face)) Blueprint().BuildInto(recess);
}

void UpdateRecess(Feature& recess) {
  const std::optional<Shape> face = SupportOf(recess);
  if (!face) return Blueprint().BuildInto(recess);
  const QORMathPlane place = PlaceOnFace(recess, *face);
  const double depth = Size(recess, Depth);
  const Outline outline = OutlineOfRecess(recess, place.AtDepth(-depth));
  Blueprint plan;
  AddSides(plan, outline, place.GetNormal() * depth, true, "floor", {recess.Get(Support), "mouth"});
  plan.AddBase("floor", CapOf(outline, place.GetNormal(), true), depth);
  CutInto(*face, recess, plan);
}

Shape Wall(const QORMathPlane& base, double radius, double endRadius, double length) {
  return std::abs(radius - endRadius) < Resolution ? Shape::Cylinder(base, radius, length)
                                                   : Shape::Cone(base, radius, endRadius, length);
}

void AddTurnedBody(Blueprint& plan, const Feature& shaft, double radius) {
  const QORMathPlane bottom = shaft.Get(Place), top = bottom.AtDepth(Size(shaft, Height));
  const double topRadius = shaft.Get(Variant) == Form::Cone ? MillimetresOf(shaft.Get(TopDiameter)) / 2 : radius;
  Require(topRadius >= 0, shaft, "NegativeTopDiameter");
  plan.AddFace("wall", Wall(bottom, radius, topRadius, Size(shaft, Height)));
  plan.AddFace("bottom", Shape::Disc(Reversed(bottom), radius));
  plan.AddBetween({"wall", "bottom"}, Shape::Circle(bottom, radius));
  if (topRadius < Resolution) return;
  plan.AddFace("top", Shape::Disc(top, topRadius));
  plan.AddBetween({"wall", "top"}, Shape::Circle(top, topRadius));
}

void UpdateShaft(Feature& shaft) {
  const double radius = Size(shaft, Diameter) / 2;
  Blueprint plan;
  if (shaft.Get(Variant) == Form::Sphere)
    plan.AddFace("wall", Shape::Sphere(shaft.Get(Place).GetOrigin(), radius));
  else if (shaft.Get(Variant) == Form::Torus)
    plan.AddFace("wall", Shape::Torus(shaft.Get(Place), radius, Size(shaft, TubeDiameter) / 2));
  else
    AddTurnedBody(plan, shaft, radius);
  plan.BuildInto(shaft);
  NoteSolid(shaft);
}

// Of a hole: the outline of its part, so that it hears of every solid that it may go through.
constexpr LinkKey PartAround{"PartAround"};

// How far the material reaches below the mouth of a hole. From a boss it goes on into what that stands on.
double MaterialBelow(Feature& hole, const QORMathPlane& mouth) {
  hole.Set(PartAround, OutlineAround(hole));
  const QORMathLine axis(mouth.GetOrigin(), mouth.GetNormal());
  std::vector<Extent> solids;
  const auto isHit = [&](const Shape& face) { return QORIsNoLength(axis.DistanceTo(face.SeenAlong(axis))); };
  for (const std::vector<Shape>& faces : SolidsAround(hole))
    if (std::ranges::any_of(faces, isHit)) solids.push_back(ExtentAlong(faces, axis));
  std::ranges::sort(solids, {}, &Extent::from);
  double end = std::max(ExtentAlong(FaceShapesOf(*MakerOf(hole.Get(Support))), axis).to, 0.0);
  for (const Extent& each : solids)
    if (each.from < end + Resolution) end = std::max(end, each.to);
  return end;
}

// Adds the sink or counterbore, and gives the depth at which the wall begins.
double AddHead(Blueprint& plan, const Feature& hole, const QORMathPlane& mouth, double radius) {
  const Blueprint::Side face(hole.Get(Support), "mouth");
  if (!hole.Get(HeadDiameter)) {
    plan.AddBetween({"wall", face}, Shape::Circle(mouth, radius));
    return 0;
  }
  const double headRadius = Size(hole, HeadDiameter) / 2;
  Require(headRadius > radius + Resolution, hole, "HeadWithinHole");
  const bool sunk = hole.Get(Variant) == Form::Sunk;
  const char* head = sunk ? "sink" : "counter";
  const double depth = sunk ? (headRadius - radius) / std::tan(AngleOf(hole) / 2) : Size(hole, HeadDepth);
  plan.AddFace(head, Hollow(Wall(mouth, headRadius, sunk ? radius : headRadius, depth)));
  plan.AddBetween({head, face}, Shape::Circle(mouth, headRadius));
  plan.AddBetween({"wall", sunk ? head : "seat"}, Shape::Circle(mouth.AtDepth(depth), radius));
  if (sunk) return depth;
  plan.AddFace("seat", Shape::Disc(Reversed(mouth.AtDepth(depth)), headRadius, radius));
  plan.AddBetween({head, "seat"}, Shape::Circle(mouth.AtDepth(depth), headRadius));
  return depth;
}

void UpdateHole(Feature& hole) {
  const std::optional<Shape> face = SupportOf(hole);
  if (!face) return Blueprint().BuildInto(hole);
  const QORMathPlane place = PlaceOnFace(hole, *face);
  const QORMathPlane mouth(place.GetOrigin(), place.GetFirstDirection(), -place.GetSecondDirection());
  const double wanted = MillimetresOf(hole.Get(Depth)), thickness = MaterialBelow(hole, mouth);
  const bool isBlind = wanted != 0 && (wanted < thickness - Resolution || thickness < Resolution);
  const double radius = Size(hole, Diameter) / 2;
  const double depth = isBlind ? Size(hole, Depth) : thickness;
  const double endRadius = radius - (hole.Get(Variant) == Form::Tapered ? depth * std::tan(AngleOf(hole) / 2) : 0);
  Require(endRadius >= Resolution, hole, "ClosedTaper");

  Blueprint plan;
  const double start = AddHead(plan, hole, mouth, radius);
  Require(depth > start + Resolution, hole, start > 0 ? "HoleWithinHead" : Depth.name, Concat(start));
  plan.AddFace("wall", Hollow(Wall(mouth.AtDepth(start), radius, endRadius, depth - start)));
  if (isBlind) plan.AddFace("floor", Shape::Disc(place.AtDepth(-depth), endRadius));
  plan.AddBetween({"wall", isBlind ? "floor" : "exit"}, Shape::Circle(mouth.AtDepth(depth), endRadius));
  CutInto(*face, hole, plan);
}

// Of a thread, as it was built last: tells whether its designation has changed, or its sizes.
constexpr Attribute<QORUnicodeString> BuiltAs{"BuiltAs"};

// A new designation changes the sizes, and new sizes change the designation. One of another standard stands by itself.
void MatchDesignation(Feature& thread) {
  const std::string designation = TextOf(thread.Get(Standard)).Utf8();
  const std::optional<NamedThread> named = NamedThread::Named(designation);
  const std::string known = thread.Get(BuiltAs).Utf8();
  NamedThread present = named.value_or(NamedThread());
  present.diameter = MillimetresOf(thread.Get(Diameter));
  present.pitch = MillimetresOf(thread.Get(Pitch));
  if (named && !known.empty() && known != designation) {
    SetLength(thread, Diameter, named->diameter * MetresPerMillimetre);
    SetLength(thread, Pitch, named->pitch * MetresPerMillimetre);
  } else if (named && present.Designation() != named->Designation()) {
    SetText(thread, Standard, present.Designation());
  }
  thread.Set(BuiltAs, TextOf(thread.Get(Standard)));
}

void UpdateThread(Feature& thread) {
  for (const PartKey* key : {&Diameter, &Pitch, &Depth}) Size(thread, *key);
  MatchDesignation(thread);
  const Features made = thread.Get(Support) ? MadeBy(*thread.Get(Support)) : Features();
  const Feature* wall = made.empty() ? nullptr : ElementNamed(*thread.Get(Support), "wall");
  if (made.empty()) return;
  Require(wall && wall->Get(element::Geometry).Is(Kind::Cylinder), thread, "NoCylinder");
  const QORUnicodeString designation = TextOf(thread.Get(Standard));
  Require(NamesPossibleClass(designation.Utf8(), wall->Get(element::Geometry).hollow), thread, "ThreadClass",
          designation);
}

// A round pattern turns about the middle of the face that its original stands on, else about Z.
QORMathTransformation MoveToMember(const Feature& pattern, int steps) {
  if (!pattern.Get(solid::Angle)) return QORMathTransformation(pattern.Get(Step) * steps);
  const std::optional<Shape> face = SupportOf(*pattern.Get(Support));
  const QORMathLine axis = face ? QORMathLine(face->Centre(), face->Direction()) : QORMathLine(QORMathO, QORMathK);
  return {axis, RealOf(pattern.Get(solid::Angle)) * steps};
}

void UpdatePattern(Feature& pattern) {
  const Feature* made = pattern.Get(Support);
  if (!made) return Blueprint().BuildInto(pattern);
  const double count = RealOf(pattern.Get(Count));
  const Features originals = MadeBy(*made);
  const std::size_t most = MostElements / std::max<std::size_t>(originals.size(), 1);
  Require(count >= 1 && count <= most, pattern, Count.name, Concat(most));
  const bool isRecess = made->Is(HoleType) || made->Is(PocketType) || made->Is(SlotType);
  const std::optional<Shape> face = isRecess ? SupportOf(*made) : std::nullopt;
  Blueprint plan;
  for (int member = 2; member <= count; ++member) {
    const QORMathTransformation move = MoveToMember(pattern, member - 1);
    if (face && !Touches(*made, *face, move)) continue;
    for (Feature* original : originals)
      if (!original->Get(element::Whole)) plan.AddCopy(*original, Concat(member, "/"), move);
  }
  plan.BuildInto(pattern);
  NoteSolid(pattern);
}

// The section through an edge that a fillet or a chamfer takes off, or fills.
struct Corner {
  explicit Corner(const Feature& feature) : edge(*SupportOf(feature)), point(edge.PointOn()) {
    faces = FacesAtEdge(*feature.Get(Support));
    Require(faces.size() == 2, feature, "NoEdge");
    const Shape second = faces[1]->Get(element::Geometry);
    normals = {faces[0]->Get(element::Geometry).OutwardAt(point), second.OutwardAt(point)};
    Require(!normals[0].IsParallel(normals[1]), feature, "NoSharpEdge");
    concave = (second.Nearest(second.Centre() + (point - edge.Centre())) - point) * normals[0] > 0;
  }

  // From the edge into one of its faces.
  QORMathVector Into(int face) const {
    const QORMathVector &own = normals[face], &other = normals[1 - face];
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

  // What lies between the edge and the ends of its section.
  Shape Between(const Points& ends) const {
    const Points section{ends[0], point, ends[1]};
    return edge.Is(Kind::Line) ? Prism(section) : Ring(section);
  }

  Shape Prism(Points section) const {
    for (QORMathPoint& each : section) each = edge.frame.Project(each);
    Shape prism = Shape::Polygon(edge.frame, std::move(section));
    prism.length = edge.length;
    return prism;
  }

  // The flat face that ends there goes on within its radius; round the mouth of a hole or the foot of a shaft, outside.
  Shape Ring(const Points& section) const {
    const auto place = [&](const QORMathPoint& each) { return edge.frame.DepthOf(each); };
    const auto radius = [&](const QORMathPoint& each) { return edge.Axis().DistanceTo(each); };
    const auto [low, high] = std::ranges::minmax(section | std::views::transform(place));
    const auto [inner, outer] = std::ranges::minmax(section | std::views::transform(radius));
    const bool goesOnOutside = radius(point) - inner < outer - radius(point);
    Shape ring = Shape::Cylinder(edge.frame.AtDepth(low), goesOnOutside ? outer : inner, high - low);
    ring.secondRadius = goesOnOutside ? 0 : outer;
    return ring;
  }

  void Build(Feature& feature, const char* name, Shape face, Modelling madeAs, const Points& ends) const {
    Blueprint plan;
    if (edge.Is(Kind::Circle)) face.sweep = edge.sweep;
    plan.AddCorner(name, std::move(face), madeAs, Hollow(Between(ends), !concave));
    for (const int side : {0, 1}) plan.AddBetween({name, {faces[side], ""}}, Beside(ends[side]));
    plan.BuildInto(feature);
  }

  Shape edge;
  QORMathPoint point;
  Features faces;
  std::array<QORMathVector, 2> normals;
  bool concave;
};

void UpdateFillet(Feature& fillet) {
  if (!SupportOf(fillet)) return Blueprint().BuildInto(fillet);
  const Corner corner(fillet);
  const double radius = Size(fillet, Radius), out = corner.concave ? -radius : radius;
  const QORMathVector from = corner.normals[0] * out, to = corner.normals[1] * out;
  const QORMathPoint centre = corner.point - (from + to) * (1 / (1 + corner.normals[0] * corner.normals[1]));
  const Shape spine = corner.Beside(centre);

  Shape round = Shape::Torus(spine.frame, spine.radius, radius);
  if (spine.Is(Kind::Line)) {
    const QORMathVector first = (from ^ to) * spine.Direction() > 0 ? from : to;
    round = Shape::Cylinder({spine.Origin(), first, spine.Direction() ^ first}, radius, spine.length);
    round.sweep = from.GetAngleTo(to);
  }
  corner.Build(fillet, "round", Hollow(round, corner.concave), Modelling::Fillet, {centre + from, centre + to});
}

Shape FlatBetween(const Shape& a, const Shape& b, const QORMathVector& outward, const QORMathPoint& near) {
  if (a.Is(Kind::Line)) {
    if (((b.Origin() - a.Origin()) ^ a.Direction()) * outward > 0) return FlatBetween(b, a, outward, near);
    return Shape::Polygon({a.Origin(), a.Direction(), b.Origin() - a.Origin()},
                          {a.Origin(), a.Boundary()[1], b.Boundary()[1], b.Origin()});
  }
  const double height = a.frame.DepthOf(b.Origin());
  if (height < 0) return FlatBetween(b, a, outward, near);
  const Shape cone = Wall(a.frame, a.radius, b.radius, height);
  return Hollow(cone, cone.OutwardAt(near) * outward < 0);
}

void UpdateChamfer(Feature& chamfer) {
  if (!SupportOf(chamfer)) return Blueprint().BuildInto(chamfer);
  const Corner corner(chamfer);
  const double length = Size(chamfer, Length), angle = AngleOf(chamfer);
  const double opposite = QORPI - angle - corner.Into(0).GetAngleTo(corner.Into(1));
  Require(opposite > QORFunctionEpsg(), chamfer, "SecondFaceMissed");
  const Points ends{corner.point + corner.Into(0) * length,
                    corner.point + corner.Into(1) * (length * std::sin(angle) / std::sin(opposite))};
  const Shape flat =
      FlatBetween(corner.Beside(ends[0]), corner.Beside(ends[1]), corner.normals[0] + corner.normals[1], corner.point);
  corner.Build(chamfer, "flat", flat, Modelling::Chamfer, ends);
}

void UpdateSingleFace(Feature& feature) {
  const QORMathPlane place = feature.Get(Place);
  Shape face = CapOf(Rectangle(place, {}, Size(feature, Length), Size(feature, Width), 0), place.GetNormal(), true);
  if (feature.Get(Variant) == Form::Free) face.kind = Kind::FreeForm;
  Blueprint plan;
  plan.AddFace("face", face, feature.Get(Variant) == Form::Swept ? Modelling::Sweep : Modelling::Plain);
  plan.BuildInto(feature);
}

Feature* ThreadOn(const Feature& carrier) {
  const Features users = carrier.PointedAtBy(Support);
  const auto found = std::ranges::find_if(users, [](const Feature* user) { return user->Is(ThreadType); });
  return found == users.end() ? nullptr : *found;
}

// The whole wall that the element is or belongs to, or that of the feature.
Feature* WallOf(Feature& elementOrFeature) {
  if (elementOrFeature.Is(ThreadType))
    return elementOrFeature.Get(Support) ? WallOf(*elementOrFeature.Get(Support)) : nullptr;
  if (elementOrFeature.Is(SolidType)) return ElementNamed(elementOrFeature, "wall");
  Feature* whole = elementOrFeature.Get(element::Whole) ? elementOrFeature.Get(element::Whole) : &elementOrFeature;
  return whole->Is(FaceType) && Split(whole->Name().Utf8(), "/").back() == "wall" ? whole : nullptr;
}

}  // namespace

const LateType SolidType{
    {.name = "QORSolidFeature",
     .base = &MakerType,
     .keys = {&Variant, &Place, &Support, &Spot, &Step, &Length, &Width, &Height, &Depth, &Diameter, &TopDiameter,
              &TubeDiameter, &HeadDiameter, &HeadDepth, &Radius, &solid::Angle, &Pitch, &Standard, &Count}}};
const LateType PadType{{.name = "Pad", .base = &SolidType, .update = UpdatePad}};
const LateType PocketType{{.name = "Pocket", .base = &SolidType, .update = UpdateRecess}};
const LateType SlotType{{.name = "Slot", .base = &SolidType, .update = UpdateRecess}};
const LateType ShaftType{{.name = "Shaft", .base = &SolidType, .update = UpdateShaft}};
const LateType HoleType{{.name = "Hole", .base = &SolidType, .keys = {&PartAround}, .update = UpdateHole}};
const LateType ThreadType{{.name = "Thread", .base = &SolidType, .keys = {&BuiltAs}, .update = UpdateThread}};
const LateType ThreadResultType{{.name = "ThreadResult", .base = &ThreadType}};
const LateType PatternType{{.name = "Pattern", .base = &SolidType, .update = UpdatePattern}};
const LateType FilletType{{.name = "Fillet", .base = &SolidType, .update = UpdateFillet}};
const LateType ChamferType{{.name = "Chamfer", .base = &SolidType, .update = UpdateChamfer}};
const LateType SingleFaceType{{.name = "SingleFace", .base = &SolidType, .update = UpdateSingleFace}};

Feature* ElementNamed(const Feature& maker, const QORUnicodeString& name) {
  const auto elements = maker.Items(maker::Elements);
  const auto found = std::ranges::find(elements, name, &Feature::Name);
  return found == elements.end() || (*found)->Get(element::Gone) ? nullptr : *found;
}

bool AddsMaterial(const Feature& feature) {
  const Feature* original = feature.Is(PatternType) ? feature.Get(Support) : nullptr;
  return feature.Is(PadType) || feature.Is(ShaftType) || (original && AddsMaterial(*original));
}

std::vector<Shape> FaceShapesOf(const Feature& solid) {
  std::vector<Shape> faces;
  for (const Feature* element : MadeBy(solid))
    if (element->Is(FaceType)) faces.push_back(element->Get(element::Geometry));
  return faces;
}

bool IsSideOfSlot(Feature& face) {
  return MakerOf(&OriginalOf(face))->Is(SlotType) && face.Name().Utf8().starts_with(MemberPrefixOf(face) + "side");
}

Features FacesAtEdge(const Feature& edge) {
  Features faces = edge.Get(element::Faces);
  if (faces.size() == 2 && edge.Get(element::Geometry).Is(Kind::Circle) &&
      faces[1]->Get(element::Geometry).Is(Kind::Plane))
    std::swap(faces[0], faces[1]);
  return faces;
}

Features ThreadedWallsOf(Feature* feature) {
  if (!ThreadOf(feature)) return {};
  Features walls{WallOf(*feature)};
  for (std::size_t each = 0; each < walls.size(); ++each)
    std::ranges::copy(walls[each]->PointedAtBy(element::Original), std::back_inserter(walls));
  for (Feature*& wall : walls)
    if (!ShapeOf(wall)) wall = PiecesOf(*wall).empty() ? nullptr : PiecesOf(*wall).front();
  std::erase(walls, nullptr);
  return walls;
}

std::optional<Thread> ThreadOf(Feature* elementOrFeature) {
  Feature* wall = elementOrFeature ? WallOf(*elementOrFeature) : nullptr;
  Feature* thread = wall ? ThreadOn(*MakerOf(&OriginalOf(*wall))) : nullptr;
  if (!thread) return std::nullopt;

  // A thread runs from the mouth of a hole, and from the top of a shaft.
  const Shape face = wall->Get(element::Geometry);
  const QORMathPlane start = face.hollow ? face.frame : Reversed(face.frame.AtDepth(face.length));
  const double diameter = MillimetresOf(thread->Get(Diameter)), pitch = MillimetresOf(thread->Get(Pitch));
  const QORUnicodeString given = TextOf(thread->Get(Standard));
  return Thread{
      thread,      given.IsEmpty() ? NamedThread{diameter, pitch}.Designation() : given,
      diameter,    pitch,
      face.hollow, Hollow(Shape::Cylinder(start, diameter / 2, MillimetresOf(thread->Get(Depth))), face.hollow)};
}

}  // namespace host
