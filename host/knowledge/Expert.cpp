// The role of a TTRS picks the column of a table, and its form, with the reference, picks the rows.

#include "knowledge/Expert.h"

#include <bit>

#include "annotation/Datums.h"
#include "annotation/Tolerances.h"
#include "annotation/Traits.h"
#include "component/Registration.h"
#include "constructed/ConstructedStore.h"
#include "geometry/ElementStore.h"
#include "knowledge/ExpertTable.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/RGEStore.h"
#include "ttrs/RespecificationStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

// Works flag by flag and in place. The logical operator reads any nonzero value as set, so merging
// a 2 with a 0 leaves 1, not 2.
void QORZEQExpertTolerances::MergeWith(const QORZEQExpertTolerances& other) {
  std::ranges::transform(flags_, other.flags_, flags_.begin(), std::logical_or());
}

// A flag stays set only where both sets have it, so restricting to a set without flags clears
// everything.
void QORZEQExpertTolerances::RestrictTo(const QORZEQExpertTolerances& other) {
  std::ranges::transform(flags_, other.flags_, flags_.begin(), std::logical_and());
}

// Turns a flag into the code of a tolerance type, counted separately for types with and without a
// reference frame. The same code occurs in both tables, so a code means nothing without
// `withFrame`.
std::optional<QORZEQExpertKind::Tolerance> QORZEQExpertKind::ToleranceOf(int flag) {
  // Indexed by the distance from StraightnessSupport. The codes skip 5 and 19 (index 5 gives 6,
  // index 18 gives 20), so a plain subtraction would not do. Each flag before AngularitySupport
  // needs its entry here, in the order of the flags.
  constexpr int WithoutFrame[] = {0, 1, 2, 3, 4, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 20};
  // Indexed by the distance from AngularitySupport. The codes 27 to 31 stand between the others
  // because they belong to the NotCylPinHole and PatternOfNotCylPinHole columns: the first row has
  // four columns, and its NotCylPinHole flag, AngularitySupport + 3, gives 31.
  constexpr int WithFrame[] = {0,  1,  2,  31, 3,  4,  5,  27, 6,  7,  8,  28, 9,  10, 11, 29,
                               12, 13, 30, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26};
  // This flag has a row of its own in Rows but means the same tolerance as PositionWithDRFPattern.
  // It has to be replaced before the range check and the lookup.
  if (flag == PositionWithDRFHolePattern) flag = PositionWithDRFPattern;
  // Other flags stand for no geometric tolerance. CanBear passes over a row whose flag ends here.
  if (flag < StraightnessSupport || flag > TotalRunoutProfile) return std::nullopt;
  if (flag < AngularitySupport) return Tolerance{false, WithoutFrame[flag - StraightnessSupport]};
  return Tolerance{true, WithFrame[flag - AngularitySupport]};
}

namespace host {
namespace {

using namespace QORZEQExpertKind;

// What a TTRS is as a whole; of a pattern, what one member is.
enum Form : unsigned {
  // One bit each, so that a row can admit several forms by a mask. FormOf answers with exactly one
  // of them.
  Point = 1 << 0,
  Line = 1 << 1,
  Circle = 1 << 2,
  Plane = 1 << 3,
  PlainCylinder = 1 << 4,
  Cone = 1 << 5,
  Sphere = 1 << 6,
  Torus = 1 << 7,
  FreeForm = 1 << 8,
  Threaded = 1 << 9,
  OpposedPlanes = 1 << 10,
  // Related planes whose class isn't planar, at whatever angle they stand, even a right one.
  InclinedPlanes = 1 << 11,
  Hole = 1 << 12,  // or a pin, that is no cylinder
  // Related elements that aren't all planes, or a profile with a face whose parts don't continue
  // each other.
  OtherGroup = 1 << 13,
  Step = 1 << 14,    // parallel planes that look the same way, and so have no median plane
  Curves = 1 << 15,  // a group without a face
};
constexpr unsigned Cylinder = PlainCylinder | Threaded;
constexpr unsigned ParallelPlanes = OpposedPlanes | Step;
constexpr unsigned RelatedPlanes = ParallelPlanes | InclinedPlanes;
constexpr unsigned Round = Cylinder | Cone | Sphere | Torus | Circle;
constexpr unsigned Directed = Plane | Cylinder | Cone | Line | ParallelPlanes | Hole;
constexpr unsigned WithDiameter = PlainCylinder | Sphere | Circle;
constexpr unsigned AnyForm = ~0u;
// The geometry of a thread is constructed: it has an axis, but no surface whose form could be measured.
constexpr unsigned WithSurface = ~(Point | Line | Circle | Curves | Threaded);
// Adds the curves back to the faces. Points and threads remain excluded.
constexpr unsigned WithOutline = WithSurface | Line | Circle | Curves;

// In the order in which the kinds of a row are numbered.
enum Column : unsigned {
  Support = 1 << 0,
  Profile = 1 << 1,
  Related = 1 << 2,
  NotCylPinHole = 1 << 3,
  Pattern = 1 << 4,
  PatternOfRelated = 1 << 5,
  PatternOfNotCylPinHole = 1 << 6,
};
// Masks of columns for the tables below. A single role never matches more than one bit of them.
constexpr unsigned Surfaces = Support | Profile;
constexpr unsigned Singles = Surfaces | Related | NotCylPinHole;
constexpr unsigned Patterns = Pattern | PatternOfRelated | PatternOfNotCylPinHole;

// What a feature can be measured from, as points, lines and planes: what gives a direction, and what is also a place to
// lie in or to turn about.
struct Reference {
  // The first datum that gives a direction names the orientation; the first place that is no plane is the centre.
  std::vector<Shape> firstDirections, directions, places;
  bool isComplete = false;  // any angle can be measured to it

  // The order of `places` decides: ReferenceTo puts the place of the whole first, then those of
  // pairs, then those of the members. Null if there are only planes or nothing at all. The pointer
  // leads into `places` and lasts no longer than that vector stays unchanged.
  const Shape* Centre() const {
    const auto centre = std::ranges::find_if(places, [](const Shape& place) { return !place.Is(Shape::Kind::Plane); });
    return centre == places.end() ? nullptr : &*centre;
  }
};

// The subject is a point, a line or a plane.
using Relation = bool (*)(const Shape& subject, const Reference& reference);

// Shapes without a distance count as 1 apart, which is no coincidence as long as the default
// tolerance is smaller than that.
bool Coincide(const Shape& a, const Shape& b) {
  return Distance(a, b).value_or(1) <= QORGetDefaultTolerance().distance;
}
// At 30 degrees this holds, at 0 or 90 it doesn't. Shapes that have no angle to each other aren't
// inclined either.
bool AreInclined(const Shape& a, const Shape& b) { return Angle(a, b) && !AreParallel(a, b) && !AreOrthogonal(a, b); }

// Asks only the directions that name the orientation. A plane parallel to the second datum but
// square to the first is therefore square, not parallel.
bool IsParallel(const Shape& subject, const Reference& reference) {
  return std::ranges::any_of(reference.firstDirections, std::bind_front(AreParallel, subject));
}
bool IsSquare(const Shape& subject, const Reference& reference) {
  return std::ranges::any_of(reference.firstDirections, std::bind_front(AreOrthogonal, subject));
}
// Unlike the two above, this asks the directions of every datum: a face square to the first may
// still be inclined to the second. A complete reference admits any subject, even one that is
// parallel to some direction.
bool IsInclined(const Shape& subject, const Reference& reference) {
  return reference.isComplete || std::ranges::any_of(reference.directions, std::bind_front(AreInclined, subject));
}
// Any place will do, planes included, whereas SharesCentre accepts only the first place that is no
// plane.
bool LiesInIt(const Shape& subject, const Reference& reference) {
  return std::ranges::any_of(reference.places, std::bind_front(Coincide, subject));
}
bool SharesCentre(const Shape& subject, const Reference& reference) {
  return reference.Centre() && Coincide(subject, *reference.Centre());
}
// A face turns about an axis that it is square to, wherever along the axis it lies. Anything else
// must have its own middle on the axis. A centre without an axis, such as a point, isn't enough.
bool TurnsAboutIt(const Shape& subject, const Reference& reference) {
  const Shape* axis = reference.Centre();
  if (!axis || !axis->HasAxis()) return false;
  return subject.Is(Shape::Kind::Plane) ? AreOrthogonal(subject, *axis) : Coincide(subject, *axis);
}

// `first` is the flag of the lowest column in `columns`, and the flags of the other columns must
// follow it without a gap. Without a `relation` the reference doesn't matter.
struct Row {
  Flag first;
  unsigned columns;
  unsigned forms;
  Relation relation = nullptr;
};

// Rows are judged independently, so one TTRS may match several. A kind whose flag doesn't follow
// those of its row needs a separate row, as the hole patterns show. Adding a column to a row
// shifts the flags of the higher columns in it.
constexpr Row Rows[] = {
    {DatumSupport, Singles | Pattern | PatternOfRelated, AnyForm},
    {StraightnessSupport, Surfaces | Related, Plane | PlainCylinder | Cone | Line | OpposedPlanes | InclinedPlanes},
    {AxisStraightnessSupport, Surfaces, Cylinder},
    {FlatnessSupport, Surfaces | Related, Plane | OpposedPlanes},
    {CircularitySupport, Surfaces, Round & ~Threaded},
    {CylindricitySupport, Surfaces, PlainCylinder},
    {ProfileOfALineSupport, Surfaces, WithOutline},
    {ProfileOfASurfaceSupport, Surfaces, WithSurface},
    {PositionPattern, Patterns, ~FreeForm},

    {AngularitySupport, Singles, Directed, IsInclined},
    {PerpendicularitySupport, Singles, Directed, IsSquare},
    {ParallelismSupport, Singles, Directed, IsParallel},
    {PositionWithDRFSupport, Singles | Patterns, ~FreeForm},
    {PositionWithDRFHolePattern, PatternOfNotCylPinHole, ~FreeForm},
    {ConcentricitySupport, Surfaces, Round, SharesCentre},
    {SymetrySupport, Surfaces | Related, Cylinder | OpposedPlanes, LiesInIt},
    {ProfileOfALineWithDRFSupport, Surfaces, WithOutline},
    {ProfileOfASurfaceWithDRFSupport, Surfaces, WithSurface},
    {CircularRunoutSupport, Surfaces, Plane | Cylinder | Cone | Torus | Sphere, TurnsAboutIt},
    {TotalRunoutSupport, Surfaces, Plane | Cylinder, TurnsAboutIt},

    {DiameterSupport, Support | Pattern, WithDiameter},
    {RadiusSupport, Support | Pattern, WithDiameter},
    {ThreadDiameterSupport, Support | Pattern, Threaded},
    {LinearSizeRelated, Related, ParallelPlanes | OtherGroup},
    {LinearSizeOriented, Related, ParallelPlanes | OtherGroup},
    {LinearSizePattern, PatternOfRelated, ParallelPlanes},
    {LinearSize1stHolePattern, PatternOfNotCylPinHole, Hole},
    {LinearSize2ndHolePattern, PatternOfNotCylPinHole, Hole},
    {AngularSizeSupport, Support, Cone},
    {AngularSizeRelated, Related, InclinedPlanes},
    {AngularSizeOriented, Related, InclinedPlanes},
    {AngularSizePattern, PatternOfRelated, InclinedPlanes},
    {TorusSmallDiameterSupport, Support, Torus},
    {TorusSmallRadiusSupport, Support, Torus},
    {TorusHighDiameterSupport, Support, Torus},
    {TorusHighRadiusSupport, Support, Torus},

    {RoughnessSupport, Surfaces, WithSurface},
    {TextSupport, Singles | Pattern, AnyForm},
    {TextHolePattern, PatternOfNotCylPinHole, AnyForm},
    {FlagNoteSupport, Singles | Pattern, AnyForm},
    {FlagNoteHolePattern, PatternOfNotCylPinHole, AnyForm},
};

struct GeometricType {
  QORIZEQUsedKinds::Type code;
  unsigned columns;
  unsigned forms;
};

// No two entries share both a column and a form, so their order doesn't decide. A new entry should
// keep it so, because GeometricTypeOf takes the first that fits.
constexpr GeometricType GeometricTypes[] = {
    {QORIZEQUsedKinds::Plane, Surfaces, Plane},
    {QORIZEQUsedKinds::Cylinder, Surfaces, PlainCylinder},
    {QORIZEQUsedKinds::Cone, Surfaces, Cone},
    {QORIZEQUsedKinds::Sphere, Surfaces, Sphere},
    {QORIZEQUsedKinds::Torus, Surfaces, Torus},
    {QORIZEQUsedKinds::Thread, Surfaces, Threaded},
    {QORIZEQUsedKinds::Line, Surfaces, Line},
    {QORIZEQUsedKinds::Circle, Surfaces, Circle},
    {QORIZEQUsedKinds::Point, Surfaces, Point},
    {QORIZEQUsedKinds::ParallelPlanes, Related, ParallelPlanes},
    {QORIZEQUsedKinds::InclinedPlanes, Related, InclinedPlanes},
    {QORIZEQUsedKinds::NotCylPinHole, Singles & ~Support, Hole},
    {QORIZEQUsedKinds::Pattern, Pattern, AnyForm},
    {QORIZEQUsedKinds::PatternOfRelated, PatternOfRelated, AnyForm},
    {QORIZEQUsedKinds::HolePattern, PatternOfNotCylPinHole, AnyForm},
    {QORIZEQUsedKinds::Profile, Surfaces, FreeForm | OtherGroup | Curves},
    {QORIZEQUsedKinds::Related, Related, AnyForm & ~(RelatedPlanes | Hole)},
};

// Counts the columns of the row below the given one. In a row with Support, Profile and Related,
// Related is 4, the mask is 3, two bits remain, and the flag is `first` + 2. The row must have the
// column: otherwise the result is a flag that belongs to something else.
int FlagAt(const Row& row, unsigned column) { return row.first + std::popcount(row.columns & (column - 1)); }

// Roles not named here count as Profile. NotCylPinHole never comes from a role; Subject::ColumnIn
// chooses it by the form.
Column ColumnOfRole(const Feature& ttrs) {
  switch (ttrs.Get(ttrs::Role)) {
    case QORRoleSupport: return Support;
    case QORRoleRelated: return Related;
    case QORRolePattern: return Pattern;
    case QORRolePatternOfRelated: return PatternOfRelated;
    case QORRolePatternOfOtherPinHoles: return PatternOfNotCylPinHole;
    default: return Profile;
  }
}

Form FormOfShape(const Shape& shape) {
  switch (shape.kind) {
    case Shape::Kind::Point: return Point;
    case Shape::Kind::Line: return Line;
    case Shape::Kind::Circle: return Circle;
    case Shape::Kind::Plane: return Plane;
    case Shape::Kind::Cylinder: return PlainCylinder;
    case Shape::Kind::Cone: return Cone;
    case Shape::Kind::Sphere: return Sphere;
    case Shape::Kind::Torus: return Torus;
    default: return FreeForm;
  }
}

// The order of the tests matters. An unknown class outweighs the canonicity, and canonicity
// outweighs the shape, since a thread or a slot couldn't be told from its shapes alone. Declared
// numbers come before the shapes of the elements.
Form FormOf(Feature& ttrs) {
  const int canonicity = ttrs.Get(ttrs::Canonicity);
  if (ttrs.Get(ttrs::Class) == QORClassUnknown) return FreeForm;
  if (canonicity == QORCanonicityThread) return Threaded;
  if (canonicity == QORCanonicityOtherPinHole || canonicity == QORCanonicityCylindricalTabSlot ||
      HasTwoWidths(canonicity))
    return Hole;
  if (const auto declared = ShapeByNumbers(ttrs)) return FormOfShape(*declared);

  const std::vector<Shape> shapes = ShapesOf(ttrs);
  // Needs at least one shape, and refers into `shapes`, which must stay as it is until the end.
  const Shape& first = shapes.front();
  const Column column = ColumnOfRole(ttrs);
  if (column == Related) {
    if (!std::ranges::all_of(shapes, [](const Shape& each) { return each.Is(Shape::Kind::Plane); })) return OtherGroup;
    // Planes of planar class are parallel. Of these only a tab or slot has faces that oppose each
    // other; the rest are steps.
    if (ttrs.Get(ttrs::Class) != QORClassPlanar) return InclinedPlanes;
    return canonicity == QORCanonicityTabSlot ? OpposedPlanes : Step;
  }
  // Pieces of one interrupted face or axis: of the same kind and in the same place. A profile made
  // of such pieces has the form of a single one.
  const auto continues = [&](const Shape& each) { return each.kind == first.kind && Coincide(each, first); };
  const auto isThread = [](const Feature* each) { return each->Get(ttrs::Canonicity) == QORCanonicityThread; };
  if (column != Profile || std::ranges::all_of(shapes, continues))
    return std::ranges::all_of(ttrs.Items(TTRSComponents), isThread) ? Threaded : FormOfShape(first);
  // The highest dimension in a mixed profile decides. Points alone give Point, a line among points
  // gives Curves, and one face among them gives OtherGroup.
  const int dimension = std::ranges::max(shapes, {}, &Shape::Dimension).Dimension();
  return dimension == 0 ? Point : dimension == 1 ? Curves : OtherGroup;
}

// What fixes the geometry in space: its plane, else its axis, else its centre.
Shape MiddleOf(const QORRGEObject& geometry) {
  if (geometry.kind == QORRGEObject::Planar) return Shape::Disc(geometry.plane, 1);
  return geometry.HasLine() ? Shape::Line(geometry.line.GetPoint(0), geometry.line.GetPoint(1))
                            : Shape::Point(geometry.point);
}

// Two axes share the plane in which both lie. Two faces share no place: nothing turns about the line in which they
// meet.
std::vector<Shape> PlacesSharedBy(const Features& members, const QORRGEObject& geometry) {
  // A complex geometry fixes everything together, but offers no single point, line or plane to lie
  // in.
  if (geometry.kind == QORRGEObject::Complex) return {};
  if (geometry.kind != QORRGEObject::Prismatic) return {MiddleOf(geometry)};
  const auto hasAxis = [](const Feature* each) { return each->Get(ttrs::Class) == QORClassCylindrical; };
  return std::ranges::all_of(members, hasAxis) ? std::vector{Shape::Disc(geometry.plane, 1)} : std::vector<Shape>();
}

// The surfaces of one datum, and the datums of one box, have a place only together. The boxes of a frame, a surface and
// its direction, or the widths of a hole follow each other: each counts by itself, and any two together.
Reference ReferenceTo(Feature& ttrs) {
  // Gathers what the whole offers, then calls itself for each member and adds what that one
  // offers.
  const QORRGEObject geometry = ReferenceOf(ttrs);
  const Features members = ttrs.Get(ttrs::Composite) ? ttrs.Get(TTRSComponents) : Features();
  const bool isSequence = ttrs.Get(ttrs::Kind) == QORKindDerived;

  Reference reference{.places = PlacesSharedBy(members, geometry),
                      .isComplete = geometry.kind == QORRGEObject::Complex};
  // Two members need no such step, since their pair is the whole. For boxes A, B and C, this adds
  // the places of A with B, A with C and B with C. Members after the third aren't paired.
  if (isSequence && members.size() > 2)
    for (const auto& [one, other] : {std::pair{0, 1}, {0, 2}, {1, 2}})
      std::ranges::copy(
          PlacesSharedBy({members[one], members[other]}, ReferenceOf(*members[one]).With(ReferenceOf(*members[other]))),
          std::back_inserter(reference.places));
  std::ranges::remove_copy_if(reference.places, std::back_inserter(reference.directions), &Shape::IsPointLike);
  // Excludes the other two sequences, a hole with two widths and a surface with its direction. In
  // those no member ranks first in naming the orientation.
  const bool isFrame = isSequence && !HasTwoWidths(ttrs.Get(ttrs::Canonicity)) && zeq::WithoutDirection(&ttrs) == &ttrs;
  for (Feature* member : members) {
    const Reference own = ReferenceTo(*member);
    // The first member that has a direction wins, not simply the first member: if the first datum
    // is a sphere, the second names the orientation.
    if (isFrame && reference.firstDirections.empty()) reference.firstDirections = own.firstDirections;
    std::ranges::copy(own.directions, std::back_inserter(reference.directions));
    // Surfaces of one datum pass on their directions but not their places, as they have a place
    // only together.
    if (isSequence) std::ranges::copy(own.places, std::back_inserter(reference.places));
  }
  // Outside a frame, or if no member gave a direction, all directions count equally.
  if (reference.firstDirections.empty()) reference.firstDirections = reference.directions;
  return reference;
}

// Reference planes and constructed geometry have a shape, but no material.
bool IsImaginary(Feature& ttrs) {
  // One such element is enough, even if the others belong to real faces.
  return std::ranges::any_of(RGEsOf(ttrs), [](Feature* rge) {
    const Feature* element = Referent::Of(*rge).elements.front();
    return element->Is(WireType) || element->Is(WireframeType) || element->Is(ConstructedType);
  });
}

// Leaves the kinds alone if the TTRS holds no user feature. Several features must be equal to get
// the pattern tolerance, but text and flag notes are allowed regardless.
void AddFeatureKinds(Feature& ttrs, QORZEQExpertTolerances& kinds) {
  const std::size_t features = CountUserFeaturesIn(ttrs);
  if (features == 0) return;
  const bool isOneSurface = ColumnOfRole(ttrs) == Support;
  kinds[isOneSurface ? TextSupportFeature : TextProfileFeature] = 1;
  kinds[isOneSurface ? FlagNoteSupportFeature : FlagNoteProfileFeature] = 1;
  if (features == 1 || AreItsUserFeaturesEqual(ttrs)) kinds[features == 1 ? UDFTolerance : UDFPatternTolerance] = 1;
}

// A TTRS and its reference, as the rows ask for them.
class Subject {
public:
  // The role comes from the TTRS itself, form and middle from a typical member, so a pattern of
  // bores is judged as one bore in a pattern column. A reference of unknown class is treated like
  // none.
  Subject(Feature& ttrs, Feature* reference)
      : ttrs_(ttrs),
        role_(ColumnOfRole(ttrs)),
        form_(FormOf(*TypicalMemberOf(&ttrs))),
        middle_(MiddleOf(ReferenceOf(*TypicalMemberOf(&ttrs)))) {
    if (reference && reference->Get(ttrs::Class) != QORClassUnknown) reference_ = ReferenceTo(*reference);
  }

  // A hole that is no cylinder uses its own column where the row has one, and otherwise keeps that
  // of its role. With the role Profile it gets NotCylPinHole in the angularity row, but Profile in
  // the row for the profile of a surface. Patterns keep their column.
  Column ColumnIn(const Row& row) const {
    return form_ == Hole && !(role_ & Patterns) && row.columns & NotCylPinHole ? NotCylPinHole : role_;
  }
  // Two faces that have moved apart are related, and bores that have become unequal are no pattern any more: what was
  // said of all of them still holds.
  Column ColumnOutlived(const Row& row) const {
    // The present column comes first, so the fallbacks apply only where the row has no place for
    // it. If none applies, the unsuitable column is returned and HasPlaceIn refuses it.
    const Column column = ColumnIn(row);
    if (row.columns & column) return column;
    if (column == Related && row.columns & Profile) return Profile;
    const bool areSeveral =
        row.columns & Pattern && (zeq::HoldsFeaturesOfSize(ttrs_) || CountStretches(ttrs_).left > 1);
    return areSeveral ? Pattern : column;
  }
  bool HasPlaceIn(const Row& row, Column column) const { return row.columns & column && row.forms & form_; }
  // Without a reference nothing is ruled out: parallel, square and inclined are then all possible.
  bool CanRefer(Relation relation) const { return !relation || !reference_ || relation(middle_, *reference_); }

  // Whether the reference gives an angle to measure, of whatever size; a point gives none.
  bool HasAngle() const {
    // Milder than IsInclined, for a tolerance that exists already: if the angle has become 90
    // degrees, it can still be measured.
    const auto gives = [this](const Shape& direction) { return Angle(middle_, direction).has_value(); };
    return !reference_ || std::ranges::any_of(reference_->directions, gives);
  }

private:
  Feature& ttrs_;
  const Column role_;
  const Form form_;
  const Shape middle_;
  std::optional<Reference> reference_;  // none where no kind depends on it
};

}  // namespace

// Each row sets at most one flag. The steps after the loop handle kinds that the rows can't
// express or must give up again, so they have to follow it.
QORZEQExpertTolerances KindsFor(Feature& ttrs, Feature* reference) {
  const Subject subject(ttrs, reference);
  QORZEQExpertTolerances kinds;
  for (const Row& row : Rows)
    if (const Column column = subject.ColumnIn(row); subject.HasPlaceIn(row, column) && subject.CanRefer(row.relation))
      kinds[FlagAt(row, column)] = 1;
  const int canonicity = ttrs.Get(ttrs::Canonicity);
  kinds[LinearSizeCylTabSlot] = canonicity == QORCanonicityCylindricalTabSlot;
  const Feature* only = OnlyWidthOf(ttrs);
  // Relies on the flag of the second width following that of the first. If only one width is left,
  // only its flag is set. Testing HasTwoWidths first keeps other TTRSs from being asked for
  // components that they may not have.
  for (const int index : {0, 1})
    kinds[LinearSize1stNotCylPinHole + index] =
        HasTwoWidths(canonicity) && (!only || only == ttrs.Items(TTRSComponents)[index]);
  // The rows go by form and have allowed roughness for a constructed plane too, so it is taken
  // back here.
  if (IsImaginary(ttrs)) kinds[RoughnessSupport] = kinds[RoughnessProfile] = 0;
  AddFeatureKinds(ttrs, kinds);
  return kinds;
}

// Judges a tolerance that exists already, and more leniently than KindsFor proposes new ones:
// outlived columns and any measurable angle are accepted.
bool CanBear(Feature& ttrs, const Feature& tolerance) {
  const zeq::Characteristic& characteristic = zeq::CharacteristicOf(tolerance);
  const Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  const Subject subject(ttrs, frame ? IntactTTRS(zeq::MainSupportOf(*frame)) : nullptr);
  const bool suitsWhole = std::ranges::any_of(Rows, [&](const Row& row) {
    const Column column = subject.ColumnOutlived(row);
    const std::optional<Tolerance> made =
        subject.HasPlaceIn(row, column) ? ToleranceOf(FlagAt(row, column)) : std::nullopt;
    // The frame must agree as well as the code, because code 0, for one, stands in both tables of
    // ToleranceOf.
    return made && made->withFrame == tolerance.Is(zeq::ToleranceWithDRFType) &&
           std::ranges::count(characteristic.codes, made->code) &&
           (row.relation == IsInclined ? subject.HasAngle() : subject.CanRefer(row.relation));
  });
  const auto bears = [&](Feature* member) { return CanBear(*member, tolerance); };
  // If the whole doesn't suit, the tolerance may still hold for each feature of size by itself.
  return suitsWhole || (zeq::HoldsFeaturesOfSize(ttrs) && std::ranges::all_of(ttrs.Items(TTRSComponents), bears));
}

// Goes by the role alone, without ColumnIn, which is why the entry for NotCylPinHole lists Profile
// and Related too. A combination without an entry, such as a Hole with the role Support, gives
// AllTypes.
QORIZEQUsedKinds::Type GeometricTypeOf(Feature& ttrs) {
  const Form form = FormOf(*TypicalMemberOf(&ttrs));
  for (const GeometricType& type : GeometricTypes)
    if (type.columns & ColumnOfRole(ttrs) && type.forms & form) return type.code;
  return QORIZEQUsedKinds::AllTypes;
}

// Answers for a type without any TTRS at hand, so relations to a reference aren't tested and every
// flag that could apply is set.
QORZEQExpertTolerances KindsOfType(int code) {
  QORZEQExpertTolerances kinds;
  for (const GeometricType& type : GeometricTypes)
    for (const Row& row : Rows) {
      // Follows ColumnIn: a hole uses its own column, not Profile or Related, although its entry
      // lists them for GeometricTypeOf.
      const unsigned columns = type.forms == Hole ? NotCylPinHole : type.columns;
      // Doubling visits each column bit once, from 1 to 64.
      for (unsigned column = Support; column <= PatternOfNotCylPinHole; column *= 2)
        if (type.code == code && row.forms & type.forms && row.columns & columns & column)
          kinds[FlagAt(row, column)] = 1;
    }
  for (const Flag size : {LinearSizeCylTabSlot, LinearSize1stNotCylPinHole, LinearSize2ndNotCylPinHole})
    kinds[size] = code == QORIZEQUsedKinds::NotCylPinHole;
  // Counts on the text and flag note kinds for features being numbered in one run between these
  // two.
  for (int note = TextSupportFeature; note <= FlagNoteProfileFeature; ++note)
    kinds[note] = code == QORIZEQUsedKinds::Feature;
  // No entry of the table speaks for these, so they are set for whatever code is given.
  kinds[UDFTolerance] = kinds[UDFPatternTolerance] = kinds[ChamferDim] = 1;
  return kinds;
}

namespace {

// One chamfered element is enough. This looks at how the geometry was modelled, not at the role or
// form.
QORZEQExpertTolerances DerivedKindsFor(Feature& ttrs) {
  QORZEQExpertTolerances kinds;
  kinds[ChamferDim] = std::ranges::any_of(RGEsOf(ttrs), [](Feature* rge) {
    return Referent::Of(*rge).elements.front()->Get(element::MadeAs) == Modelling::Chamfer;
  });
  return kinds;
}

}  // namespace

// Inputs are set first, then one of the evaluations runs, then the result is fetched. Both
// evaluations share one result, so the later replaces the earlier, and a changed input shows only
// after evaluating again.
class Expert : public QORIZEQExpert {
public:
  HRESULT SetTTRS(QORITTRS* ttrs) override { return Keep(ttrs_, ttrs); }
  HRESULT SetReferenceTTRS(QORITTRS* reference) override { return Keep(reference_, reference); }
  HRESULT SetDerivedTTRS(QORITTRS* ttrs) override { return Keep(derived_, ttrs); }

  HRESULT Evaluate() override {
    // Cleared first, so that a failed evaluation doesn't leave the previous result to be fetched.
    proposed_.reset();
    if (Feature* ttrs = IntactTTRS(ttrs_)) proposed_ = KindsFor(*ttrs, Feature::Of(reference_, TTRSType));
    return OkIf(proposed_.has_value());
  }

  HRESULT EvaluateDerived() override {
    proposed_.reset();
    if (Feature* ttrs = IntactTTRS(derived_)) proposed_ = DerivedKindsFor(*ttrs);
    return OkIf(proposed_.has_value());
  }

  // Fails until an evaluation has succeeded, and again after one that has failed.
  HRESULT GetProposedKinds(QORZEQExpertTolerances& kinds) override {
    return proposed_ ? GiveValue(&kinds, *proposed_) : E_FAIL;
  }

private:
  // Takes any input without checking it; whether it is usable shows in the evaluation.
  static HRESULT Keep(QORITTRS_var& input, QORITTRS* ttrs) {
    input = ttrs;
    return S_OK;
  }

  QORITTRS_var ttrs_, reference_, derived_;
  std::optional<QORZEQExpertTolerances> proposed_;
};
QOR_SERVICE(Expert, QORIZEQExpert)

}  // namespace host
