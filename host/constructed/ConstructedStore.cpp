/*
 * Builds points, axes, planes, circles, cylinders, threads and curves on the shapes of a TTRS.
 * Construct tests the inputs, then Make creates the feature, fills in its links, updates it, and
 * gives it a TTRS of its own that is tied to the source. Update goes from MembersOf through
 * Compute to a Built; an empty one marks the geometry as dropped. CollectOrigins follows the input
 * links backwards to find circular or impossible constructions. LeaveOwnTTRS and ReleaseSupport
 * clear away TTRSs when geometry is deleted or no longer used.
 */
#include "constructed/ConstructedStore.h"

#include <algorithm>
#include <set>

#include "annotation/AnnotationStore.h"
#include "annotation/CaptureContents.h"
#include "geometry/Chain.h"
#include "geometry/ProductStore.h"
#include "geometry/ThreadStore.h"
#include "parameters/ParameterStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/RespecificationStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using namespace constructed;
using Kind = Shape::Kind;

constexpr Attribute<QORConePlaneType> PlacedBy{"Type", QORNoConePlane};
constexpr Attribute<int> Direction{"Direction", 1};  // of the offset, along the axis of the cone
constexpr Attribute<double> Place{"Place"};          // on that axis, as it was computed last
// Lengths are stored in metres: SetLength is given metres, and MillimetresOf converts them back
// before they meet a shape.
constexpr PartKey Offset{"Offset"};
constexpr PartKey UpDiameter{"UpDiameter"};
constexpr PartKey DownDiameter{"DownDiameter"};
constexpr PartKey Diameter{"Diameter"};
constexpr PartKey Turn{"Angle"};
constexpr double RightAngle = QORPI / 2;
constexpr LinkKey FirstReference{"FirstReference"};
constexpr LinkKey SecondReference{"SecondReference"};

// Only the first element is read, so the wall must be a single surface. The cylinder is moved by
// the placement of the instance, so two instances can share a thread feature and still differ in
// cylinder.
std::optional<Thread> ThreadOn(Feature* wall) {
  if (!wall || HasLostGeometry(*wall) || MembersOf(wall).size() != 1) return std::nullopt;
  const Referent referent = Referent::Of(*RGEsOf(*wall).front());
  std::optional<Thread> thread = ThreadOf(referent.elements.front());
  if (thread) thread->cylinder = PlacementOf(referent.instance) * thread->cylinder;
  return thread;
}

// The whole face behind the first element of a TTRS, and its instance.
std::pair<Feature*, Feature*> WholeFaceOf(Feature* ttrs) {
  if (!ttrs || HasLostGeometry(*ttrs)) return {};
  const Referent referent = Referent::Of(*RGEsOf(*ttrs).front());
  return {&WholeOf(*referent.elements.front()), referent.instance};
}

// Also records the thread feature in Follows, through which ThreadGeometryOn finds this geometry
// again. Without a thread, Follows and DeclaredPitch keep their former values.
Built ThreadCylinder(Feature& geometry) {
  const std::optional<Thread> thread = ThreadOn(geometry.Get(Source));
  if (!thread) return std::nullopt;
  geometry.Set(Follows, thread->feature);
  geometry.Set(DeclaredPitch, thread->pitch);
  return thread->cylinder;
}

// Each of the two planes faces away from the other.
Built PieceOfThread(QORConstructionCode code, const Built& thread) {
  if (!thread) return std::nullopt;
  if (code == QORThreadLine) return Shape::Line(thread->Origin(), thread->Axis().GetPoint(thread->length));
  const QORMathPlane start(thread->Origin(), -thread->Direction());
  return Shape::Disc(code == QORThreadEndPlane ? thread->frame.AtDepth(thread->length) : start, thread->radius);
}

Built CurveAlong(Feature* chain) {
  return chain && !HasLostGeometry(*chain) ? ChainOf(ShapesOf(*chain)) : std::nullopt;
}

// Adds the constructed geometry from which the TTRS comes, however indirectly.
void CollectOrigins(Feature* ttrs, std::set<Feature*>& origins) {
  for (Feature* rge : ttrs ? RGEsOf(*ttrs) : Features()) {
    Feature* element = rge->Get(RGEElement);
    // The insertion fails for an element that was collected before, which ends the walk there and
    // keeps a cycle from running forever. Follows leads from a piece to its thread.
    for (; element && element->Is(ConstructedType) && origins.insert(element).second; element = element->Get(Follows))
      for (const LinkKey* input : {&Source, &FirstReference, &SecondReference, &ReferencedTTRS})
        CollectOrigins(element->Get(*input), origins);
  }
}

bool IsFlat(const Shape& shape) { return shape.Is(Kind::Plane) || shape.Is(Kind::Circle); }

// Where a reference of the plane crosses the axis of the cone. It must lie across it, and not come from the plane.
std::optional<double> PlaceOfReference(Feature& plane, const LinkKey& key, const Shape& cone) {
  Feature* reference = plane.Get(key);
  std::set<Feature*> origins;
  CollectOrigins(reference, origins);
  const Members members = MembersOf(reference);
  // A null reference has no members, so the size test stops before its document is read. A
  // reference that comes from this plane would make the place depend on itself.
  if (origins.contains(&plane) || members.size() != 1 || reference->Document() != plane.Document()) return std::nullopt;
  const Shape& flat = members.front();
  const bool isAcross = IsFlat(flat) && flat.Direction().IsParallel(cone.Direction());
  return isAcross ? std::optional(cone.Axis().GetParameter(flat.Origin())) : std::nullopt;
}

// Until it has the references that its type asks for, the plane keeps its place on the cone.
std::optional<double> PlaceOnCone(Feature& plane, const Shape& cone) {
  if (plane.Get(PlacedBy) == QORCircleDiameter) {
    const double place = cone.PlaceOfRadius(MillimetresOf(plane.Get(Diameter)) / 2);
    return place >= -Resolution && place <= cone.length + Resolution ? std::optional(place) : std::nullopt;
  }
  const bool isBetween = plane.Get(PlacedBy) == QORBetweenTwoPlanes;
  const auto first = PlaceOfReference(plane, FirstReference, cone);
  const auto second = PlaceOfReference(plane, SecondReference, cone);
  // A reference that is set but unusable makes the plane fail; one that is not set yet leads on to
  // the stored Place.
  if ((plane.Get(FirstReference) && !first) || (isBetween && plane.Get(SecondReference) && !second))
    return std::nullopt;
  if (!first || (isBetween && !second)) return plane.Get(Place);
  // References at 10 and 30 put the plane at 20. By offset, a first reference at 10, a Direction
  // of -1 and an Offset of 4 mm put it at 6.
  return isBetween ? (*first + *second) / 2 : *first + plane.Get(Direction) * MillimetresOf(plane.Get(Offset));
}

Built ConePlane(Feature& plane, const Members& members) {
  if (!Construction(QORConePlane, members)) return std::nullopt;
  const Shape& cone = members.front();
  // Radii of 10 and 6 mm give 0.020 and 0.012 m. Both are set before the place is sought, so they
  // follow the cone even if the plane fails.
  SetLength(plane, UpDiameter, 2 * std::max(cone.radius, cone.secondRadius) * MetresPerMillimetre);
  SetLength(plane, DownDiameter, 2 * std::min(cone.radius, cone.secondRadius) * MetresPerMillimetre);
  const std::optional<double> place = PlaceOnCone(plane, cone);
  if (!place) return std::nullopt;
  plane.Set(Place, *place);
  return PlaneAcross(cone, *place);
}

Built ConeCircle(const Members& members, const Built& plane) {
  return plane && Construction(QORConePlane, members) ? Intersection(members.front(), *plane) : std::nullopt;
}

Built ReferenceCylinder(const Members& members, Feature* reference) {
  const std::optional<QORMathLine> axis = CommonAxis(MembersOf(reference));
  return axis ? CylinderAbout(*axis, members) : std::nullopt;
}

// Codes that need more than the members of the source have their own case. ConePlane and
// ThreadCylinder also write to the geometry, so this is not a mere query.
Built Compute(Feature& geometry) {
  const Members members = MembersOf(geometry.Get(Source));
  switch (const QORConstructionCode code = geometry.Get(Code)) {
    case QORConePlane: return ConePlane(geometry, members);
    case QORPlaneLinePlane: return PlaneThroughLine(members, RealOf(geometry.Get(Turn)));
    case QORConePlaneCircle: return ConeCircle(members, ShapeOf(geometry.Get(Follows)));
    case QORReferenceCylinder: return ReferenceCylinder(members, geometry.Get(ReferencedTTRS));
    case QORThreadCylinder: return ThreadCylinder(geometry);
    case QORThreadStartPlane:
    case QORThreadEndPlane:
    case QORThreadLine: return PieceOfThread(code, ShapeOf(geometry.Get(Follows)));
    case QORChainCurve: return CurveAlong(geometry.Get(Source));
    default: return Construction(code, members);
  }
}

// Whether the one input will do when the others are found again.
bool SuitsByItself(const LinkKey& input, QORConstructionCode code, const Members& members) {
  // Inputs are told apart by the address of their key, so pass the key itself, not a copy.
  if (&input == &ReferencedTTRS) return CommonAxis(members).has_value();
  if (&input != &Source) return members.size() == 1 && IsFlat(members.front());
  const auto canLieRound = [](const Shape& each) { return each.IsPointLike() || each.HasAxis(); };
  return code == QORReferenceCylinder ? std::ranges::all_of(members, canLieRound)
                                      : Construction(code, members).has_value();
}

// The geometry has all its inputs and still can't be built, or has one input that rules it out whatever takes the place
// of the lost ones.
bool IsImpossible(const Feature& geometry) {
  if (!geometry.Get(element::Dropped)) return false;
  const Feature* followed = Feature::Of(geometry.Get(Follows), ConstructedType);
  // A lost input, or followed geometry that is itself dropped, leaves the case open. A plane on a
  // good cone with a lost first reference is not impossible, unless its second reference, say, has
  // two members.
  bool isComplete = !followed || !followed->Get(element::Dropped), isRuledOut = false;
  for (const LinkKey* key : {&Source, &FirstReference, &SecondReference, &ReferencedTTRS}) {
    Feature* input = geometry.Get(*key);
    if (input && HasLostGeometry(*input))
      isComplete = false;
    else if (input && !SuitsByItself(*key, geometry.Get(Code), MembersOf(input)))
      isRuledOut = true;
  }
  return isComplete || isRuledOut;
}

// The curve along a chain of edges is always made for the dimension that measures it.
bool IsForDimensions(const Feature& geometry) {
  // ReleaseSupport deletes such geometry together with its last use.
  return geometry.Get(ForDimensions) || geometry.Get(Code) == QORChainCurve;
}

bool AreEndsOfOneSlot(const Feature* ttrs) {
  return ttrs && ttrs->Get(ttrs::Canonicity) == QORCanonicityCylindricalTabSlot;
}

void Untie(Feature& ttrs) {
  ttrs.Set(LinkedTTRS, nullptr);
  ttrs.Set(ttrs::LinkState, QORLinkNone);
}

// The own TTRS of deleted geometry stays while something stands on it: such an annotation has lost its geometry, and
// can be repaired like any other.
void LeaveOwnTTRS(Feature& geometry) {
  for (Feature* own : geometry.Get(OwnTTRS)) {
    // Comes before ReleaseTTRS, so that the deleted geometry no longer points at the TTRS by then.
    geometry.Erase(OwnTTRS, own);
    Untie(*own);
    for (Feature* associated : own->PointedAtBy(LinkedTTRS)) {
      Untie(*associated);
      ReleaseTTRS(*associated);
    }
    ReleaseTTRS(*own);
  }
}

const LateType PointType{{.name = "ZEQPoint", .base = &ConstructedType}};
const LateType LineType{{.name = "ZEQLine", .base = &ConstructedType}};
const LateType PlaneType{{.name = "ZEQPlane",
                          .base = &ConstructedType,
                          .keys = {&PlacedBy, &Direction, &Place, &Offset, &UpDiameter, &DownDiameter, &Diameter, &Turn,
                                   &FirstReference, &SecondReference}}};
const LateType CircleType{{.name = "ZEQCircle", .base = &ConstructedType}};
const LateType CylinderType{{.name = "ZEQCylinder", .base = &ConstructedType, .keys = {&ReferencedTTRS}}};
const LateType ThreadGeometryType{{.name = "ZEQThread", .base = &ConstructedType, .keys = {&DeclaredPitch}}};
const LateType CurveType{{.name = "ZEQCurve", .base = &ConstructedType}};

// The late type of constructed geometry, and the stem of its name.
std::pair<const LateType*, const char*> SortOf(QORConstructionCode code) {
  switch (code) {
    case QORThreadCylinder: return {&ThreadGeometryType, "Thread"};
    case QORThreadStartPlane: return {&PlaneType, "ThreadStart"};
    case QORThreadEndPlane: return {&PlaneType, "ThreadEnd"};
    case QORThreadLine: return {&LineType, "ThreadAxis"};
    case QORChainCurve: return {&CurveType, "Curve"};
    case QORConePlaneCircle:
    case QORIntersectionCircle: return {&CircleType, "Circle"};
    case QORElementsCylinder:
    case QORReferenceCylinder: return {&CylinderType, "Cylinder"};
    default:
      // The tests rely on the numbering of the enumeration: 7 gives an axis and 15 a plane. A code
      // above 11 that is not a plane needs its own case above, as QORThreadLine with 25 has.
      if (code <= QORTorusPoint) return {&PointType, "Point"};
      if (code <= QORPlanePlaneLine) return {&LineType, "Axis"};
      return {&PlaneType, "Plane"};
  }
}

// An axis stays an axis when its bore is replaced by a cone or counts as one, and a centre a centre.
QORConstructionCode KindredCode(QORConstructionCode code, const Members& members) {
  if (code > QORPlanePlaneLine || Construction(code, members)) return code;
  // When the bore under code 7 becomes a cone, 1 to 5 are passed over as points, and 8 can take
  // its place. If no code fits, the old one stays and Compute fails with it.
  for (int each = QORConePoint; each <= QORPlanePlaneLine; ++each)
    if (const auto other = QORConstructionCode(each);
        SortOf(other).first == SortOf(code).first && Construction(other, members))
      return other;
  return code;
}

Features OriginsOf(const Feature& geometry) {
  Features origins;
  for (const LinkKey* input : {&Source, &ReferencedTTRS})
    for (const Feature* rge : geometry.Get(*input) ? RGEsOf(*geometry.Get(*input)) : Features())
      origins.push_back(rge->Get(RGEElement));
  return origins;
}

void Update(Feature& geometry) {
  geometry.Set(Code, KindredCode(geometry.Get(Code), MembersOf(geometry.Get(Source))));
  const Built shape = Compute(geometry);
  geometry.Set(element::BuiltOn, IdentityOf(OriginsOf(geometry)));
  // On failure the former shape stays stored, and only Dropped tells that it no longer holds.
  // IsImpossible starts from that flag.
  if (shape) geometry.Set(element::Geometry, *shape);
  geometry.Set(element::Dropped, !shape);
}

// The inputs that only some constructions have. The plane of a cone begins in its middle.
void Define(Feature& geometry, Feature* with) {
  switch (geometry.Get(Code)) {
    case QORConePlane: {
      const Shape cone = MembersOf(geometry.Get(Source)).front();
      geometry.Set(PlacedBy, QORCircleDiameter);
      // Radii of 10 and 6 mm give a diameter of 16, so PlaceOnCone looks for radius 8, halfway
      // along.
      SetLength(geometry, Diameter, (cone.radius + cone.secondRadius) * MetresPerMillimetre);
      SetLength(geometry, Offset, 0);
      break;
    }
    case QORPlaneLinePlane: SetAngle(geometry, Turn, RightAngle); break;
    case QORReferenceCylinder: geometry.Set(ReferencedTTRS, with); break;
    case QORThreadCylinder: geometry.Set(DeclaredCanonicity, QORCanonicityThread); break;
    case QORConePlaneCircle:
    case QORThreadStartPlane:
    case QORThreadEndPlane:
    case QORThreadLine: geometry.Set(Follows, with); break;
    default: break;
  }
}

// The order matters: Define reads Source, Update reads what Define has set, and the TTRS is made
// from geometry that has been computed. BuildOn comes last because it ties what OwnTTRS holds.
Feature& Make(Feature& father, const ChildrenKey& list, QORConstructionCode code, Feature& source, Feature* with) {
  const auto [type, name] = SortOf(code);
  Feature& geometry = Feature::Create(*father.Document(), *type);
  geometry.NameAfter(name);
  geometry.Set(Code, code);
  geometry.Set(Source, &source);
  Define(geometry, with);
  father.Append(list, &geometry);
  geometry.Update();
  geometry.Append(OwnTTRS, FindOrMakeTTRS(*geometry.Document(), {&geometry}));
  BuildOn(geometry, source);
  return geometry;
}

}  // namespace

const LateType ConstructedType{{.name = "QORConstructedGeometry",
                                .base = &ShapedType,
                                .keys = {&Code, &Source, &Follows, &ForDimensions, &OwnTTRS, &Pieces,
                                         &DeclaredCanonicity, &element::Dropped, &element::BuiltOn, &zeq::Hidden},
                                .update = Update,
                                .removing = LeaveOwnTTRS}};

// One member stands for one surface, however many RGEs lie on it, and callers count on that when
// they test for a size of 1. A null or lost TTRS gives an empty list, so they need not check for
// it first.
Members MembersOf(Feature* ttrs) {
  if (!ttrs || HasLostGeometry(*ttrs)) return {};
  if (const auto declared = ShapeByNumbers(*ttrs)) return {*declared};
  Members members;
  // Members of components are listed one after the other, nested ones included. Pieces are joined
  // only within a component, not across two.
  if (ttrs->Get(ttrs::Composite)) {
    for (Feature* component : ttrs->Items(TTRSComponents))
      std::ranges::copy(MembersOf(component), std::back_inserter(members));
    return members;
  }
  for (const Features& surface : BySurface(RGEsOf(*ttrs))) {
    std::vector<Shape> pieces;
    for (Feature* rge : surface) std::ranges::copy(ShapesOf(*rge), std::back_inserter(pieces));
    members.push_back(Joined(pieces));
  }
  return members;
}

bool CanConstruct(QORConstructionCode code, Feature& ttrs, Feature* with) {
  if (with && with->Document() != ttrs.Document()) return false;
  switch (code) {
    case QORThreadCylinder: return ThreadOn(&ttrs).has_value();
    case QORChainCurve: return CurveAlong(&ttrs).has_value();
    case QORReferenceCylinder: return with && with->Is(TTRSType) && ReferenceCylinder(MembersOf(&ttrs), with);
    case QORConePlaneCircle:
      // Without a plane this only asks whether the members allow such a circle, so it can be true
      // where Construct, which insists on the plane, returns null.
      if (with) return ConeCircle(MembersOf(&ttrs), ShapeOf(with)).has_value();
      [[fallthrough]];
    default: return Construction(code, MembersOf(&ttrs)).has_value();
  }
}

Feature* FindConstructed(QORConstructionCode code, Feature& ttrs, Feature* reference) {
  const Features existing = ttrs.PointedAtBy(Source);
  const auto found = std::ranges::find_if(existing, [&](const Feature* each) {
    // A plane that has been turned away from its initial 90 degrees is not offered for reuse. The
    // reference must match too, even when it is null.
    const bool isTurned =
        code == QORPlaneLinePlane && std::abs(RealOf(each->Get(Turn)) - RightAngle) > QORFunctionEpsg();
    return each->Get(Code) == code && each->Get(ReferencedTTRS) == reference && !isTurned;
  });
  return found == existing.end() ? nullptr : *found;
}

Feature* Construct(Feature& set, QORConstructionCode code, Feature& ttrs, Feature* with) {
  if (!CanConstruct(code, ttrs, with) || (code == QORConePlaneCircle && !with)) return nullptr;
  if (code == QORThreadCylinder && ThreadGeometryOn(ttrs)) return nullptr;
  Feature& geometry = Make(set, zeq::Geometry, code, ttrs, with);
  // The pieces take their shapes from the thread through Follows, so they are made after Make has
  // computed it.
  if (code == QORThreadCylinder)
    for (const QORConstructionCode piece : {QORThreadStartPlane, QORThreadEndPlane, QORThreadLine})
      Make(geometry, Pieces, piece, ttrs, &geometry);
  zeq::JoinCaptureInWork(geometry);
  return &geometry;
}

// The former source is read before it is overwritten. When geometry moves from A to B, an own TTRS
// linked to A or to nothing goes to B, while one linked to C stays there.
void BuildOn(Feature& geometry, Feature& ttrs) {
  const Feature* former = geometry.Get(Source);
  geometry.Set(Source, &ttrs);
  for (Feature* own : geometry.Items(OwnTTRS)) {
    const bool isAssociatedElsewhere = own->Get(LinkedTTRS) && own->Get(LinkedTTRS) != former;
    if (isAssociatedElsewhere) continue;
    own->Set(LinkedTTRS, &ttrs);
    own->Set(ttrs::LinkState, QORLinkTied);
  }
  for (Feature* piece : geometry.Items(Pieces)) BuildOn(*piece, ttrs);
}

void ReleaseSupport(Feature& ttrs) {
  Features used = ttrs.Get(TTRSComponents);
  Feature* geometry = Feature::Of(ttrs.Father(), ConstructedType);
  // Geometry made for dimensions goes only when nothing else points at its TTRS. Its inputs are
  // noted before Remove, so that the recursion can release them too, such as the chain under a
  // curve.
  if (geometry && IsForDimensions(*geometry) && ttrs.PointedAtBy() == Features{geometry}) {
    for (const LinkKey* input : {&Source, &ReferencedTTRS})
      if (Feature* support = geometry->Get(*input)) used.push_back(support);
    geometry->Remove();
  }
  ReleaseTTRS(ttrs);
  // The TTRS is still in use, so its supports must stay.
  if (!ttrs.IsNull()) return;
  for (Feature* each : used) ReleaseSupport(*each);
}

bool ComesFrom(Feature& ttrs, Feature& geometry) {
  std::set<Feature*> origins;
  CollectOrigins(&ttrs, origins);
  // The second test finds a piece through its thread. A null Follows matches nothing, because
  // CollectOrigins inserts no null.
  return origins.contains(&geometry) || origins.contains(geometry.Get(Follows));
}

bool HoldsImpossibleGeometry(Feature& ttrs) {
  std::set<Feature*> origins;
  CollectOrigins(&ttrs, origins);
  return std::ranges::any_of(origins, [](const Feature* each) { return IsImpossible(*each); });
}

// Gives the TTRS whose middle the geometry is, or null. For the axis of a thread that is the
// thread's own TTRS, although Source names the wall.
Feature* SourceOfMiddle(const Feature& geometry) {
  if (!geometry.Is(ConstructedType)) return nullptr;
  Feature* source = geometry.Get(Source);
  switch (geometry.Get(Code)) {
    case QORThreadLine: return geometry.Get(Follows) ? geometry.Get(Follows)->Items(OwnTTRS).front() : nullptr;
    case QORChainCurve:
    case QORMedianPlane: return source;
    case QORCirclePoint:
    case QORSpherePoint:
    case QORTorusPoint:
    case QORCylinderLine:
    case QORConeLine:
    case QORTorusLine:
    // An axis common to two bores is the middle of neither, so several members give null unless
    // they are the ends of one slot.
    case QORRevoluteLine: return MembersOf(source).size() == 1 || AreEndsOfOneSlot(source) ? source : nullptr;
    default: return nullptr;
  }
}

Feature* ThreadGeometryOn(Feature& wall) {
  const std::optional<Thread> thread = ThreadOn(&wall);
  if (!thread) return nullptr;
  const auto face = WholeFaceOf(&wall);
  // Instances of a part can share a thread feature, so the face and its instance must both match.
  // Pieces do not turn up here, since they follow the thread geometry and not the feature.
  for (Feature* made : thread->feature->PointedAtBy(Follows))
    if (made->Document() == wall.Document() && WholeFaceOf(made->Get(Source)) == face) return made;
  return nullptr;
}

}  // namespace host
