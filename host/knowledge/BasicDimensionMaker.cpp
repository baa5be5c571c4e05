#include "knowledge/BasicDimensionMaker.h"

#include "annotation/Datums.h"
#include "annotation/DimensionStore.h"
#include "annotation/Set.h"
#include "annotation/Tolerances.h"
#include "annotation/Traits.h"
#include "constructed/ConstructedStore.h"
#include "knowledge/ExactDimensions.h"
#include "knowledge/PitchCircle.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

Features DatumSupportsOf(const Feature& annotation) {
  const Feature* frame = annotation.Is(zeq::ReferenceFrameType) ? &annotation : annotation.Get(zeq::ReferenceFrame);
  Features supports;
  if (!frame) return supports;
  for (const Feature* label : zeq::BoxLabelsOf(*frame))
    if (const Feature* datum = label->Get(zeq::NamedDatum)) supports.push_back(zeq::MainSupportOf(*datum));
  std::erase_if(supports, std::not_fn(CanCarryDimension));
  return supports;
}

// What says where a member lies: of a slot the axis of one end, of a rectangular hole both its median planes.
Features LocatedPartsOf(Feature* member) {
  const Features components = member->Get(TTRSComponents);
  const QORTTRSCanonicity canonicity = member->Get(ttrs::Canonicity);
  if (canonicity == QORCanonicityCylindricalTabSlot) return {components.front()};
  if (!HasTwoWidths(canonicity)) return {member};
  Features widths;
  for (Feature* component : components) {
    if (component->Get(ttrs::Canonicity) == QORCanonicityCylindricalTabSlot) return LocatedPartsOf(component);
    if (component->Get(ttrs::Canonicity) == QORCanonicityTabSlot) widths.push_back(component);
  }
  return widths;
}

// Those of a pattern, or bores that differ in size and don't share one axis.
std::vector<Features> LocatedMembersOf(Feature* support) {
  const bool isGroup = TypicalMemberOf(support) != support ||
                       (zeq::HoldsFeaturesOfSize(*support) && !HasTwoWidths(support->Get(ttrs::Canonicity)) &&
                        support->Get(ttrs::Class) != QORClassCylindrical);
  std::vector<Features> members;
  for (Feature* member : isGroup ? support->Get(TTRSComponents) : Features{support})
    if (CanCarryDimension(member)) members.push_back(LocatedPartsOf(member));
  return members;
}

void CollectSurfaces(Feature* support, Features& surfaces) {
  const bool isSurface =
      !support->Get(ttrs::Composite) || support->Get(ttrs::Canonicity) == QORCanonicityInterruptedPlane;
  if (isSurface && CanCarryDimension(support)) return surfaces.push_back(support);
  for (Feature* component : support->Get(TTRSComponents)) CollectSurfaces(component, surfaces);
}

// A size that a dimension states already, with a tolerance of its own, isn't exact.
void AddSize(Feature& annotation, Feature* surface, QORDrwDimType type) {
  const auto isDimension = [](const Feature* each) { return each->Is(zeq::AnyDimensionType); };
  if (std::ranges::none_of(surface->PointedAtBy(zeq::Supports), isDimension))
    AddDimension(annotation, {surface}, {.type = type});
}

// A profile holds each surface by itself. A wall that faces one which has its place already is measured from that: the
// width of the pocket. Rounded corners have their place from the walls that they join, and equal ones one radius.
void DimensionProfile(Feature& annotation, const Features& datums) {
  Features surfaces;
  CollectSurfaces(zeq::MainSupportOf(annotation), surfaces);
  for (auto surface = surfaces.begin(); surface != surfaces.end(); ++surface) {
    const Shape shape = ShapeFor(**surface);
    const QORTTRSCanonicity canonicity = (*surface)->Get(ttrs::Canonicity);
    const auto settles = [&](Feature* other) {
      const Shape known = ShapeFor(*other);
      return canonicity == QORCanonicityFillet
                 ? other->Get(ttrs::Canonicity) == canonicity && QORIsNoLength(known.radius - shape.radius)
                 : known.Is(Shape::Kind::Plane) && shape.Is(Shape::Kind::Plane) && AreParallel(known, shape);
    };
    const auto other = std::find_if(surfaces.begin(), surface, settles);
    if (canonicity == QORCanonicityFillet) {
      if (other == surface) AddSize(annotation, *surface, QORDrwDimRadius);
    } else if (other != surface) {
      Locate(annotation, *other, *surface, false);
    } else {
      LocateFromDatums(annotation, datums, *surface, false);
      LocateTrace(annotation, datums, *surface, false);
      if (canonicity == QORCanonicityCylindricalPinHole) AddSize(annotation, *surface, QORDrwDimDiameter);
    }
  }
}

QORMathPoint CentreOf(const Features& parts) { return ShapeFor(*parts.front()).Centre(); }

const Features& NearestTo(const QORMathPoint& centre, std::span<const Features> members) {
  return *std::ranges::min_element(
      members, {}, [&](const Features& each) { return std::round(CentreOf(each).DistanceTo(centre) / Resolution); });
}

// The fourth corner of a rectangle goes without saying when three are known.
bool ClosesRectangle(std::span<const Features> known, const QORMathPoint& beside, const QORMathPoint& centre) {
  return std::ranges::any_of(known, [&](const Features& each) {
    const QORMathVector across = CentreOf(each) - beside;
    const auto isOpposite = [&](const Features& other) {
      return QORIsNoLength(CentreOf(other).DistanceTo(centre + across));
    };
    return !QORIsNoLength(across.Norm()) && across.IsOrthogonal(centre - beside) &&
           std::ranges::any_of(known, isOpposite);
  });
}

// The first member is located from the datums. Each further one has its radius and its angle about the axis of a datum;
// without one, and in cartesian coordinates, it is measured from the nearest before it.
void DimensionMembers(Feature& annotation, const Features& datums, const std::vector<Features>& members,
                      bool cartesian) {
  if (members.empty()) return;
  for (Feature* part : members.front()) {
    LocateFromDatums(annotation, datums, part, cartesian);
    LocateTrace(annotation, datums, part, cartesian);
  }
  const auto centre = std::ranges::find_if(datums, [&](Feature* datum) {
    return !cartesian && CommonAxis(MembersOf(datum)) && AreParallel(ShapeFor(*datum), ShapeFor(*members[0][0]));
  });
  for (std::size_t each = 1; each < members.size(); ++each) {
    const Features& present = members[each];
    if (centre != datums.end()) {
      for (Feature* part : present) Locate(annotation, *centre, part, false);
      if (DimensionPitch(annotation, *centre, members[each - 1].front(), present.front())) continue;
    }
    const auto known = std::span(members).first(each);
    const Features& nearest = NearestTo(CentreOf(present), known);
    if (ClosesRectangle(known, CentreOf(nearest), CentreOf(present))) continue;
    for (std::size_t part = 0; part < std::min(nearest.size(), present.size()); ++part)
      Locate(annotation, nearest[part], present[part], true);
  }
}

void DimensionFeatures(Feature& annotation, const Features& datums, bool cartesian) {
  const std::vector<Features> members = LocatedMembersOf(zeq::MainSupportOf(annotation));
  Features single;
  for (const Features& parts : members)
    if (parts.size() == 1) single.push_back(parts.front());
  const bool lieOnCircle = !cartesian && single.size() == members.size() && DimensionCircle(annotation, datums, single);
  if (!lieOnCircle) DimensionMembers(annotation, datums, members, cartesian);
}

bool IsProfile(const Feature& annotation) {
  const QORToleranceSymbol symbol = zeq::CharacteristicOf(annotation).symbol;
  return symbol == QORSymbolLineProfile || symbol == QORSymbolSurfaceProfile;
}

}  // namespace

class BasicDimensionMaker : public QORIXOVBasicDimensionMaker {
public:
  HRESULT CreateBasicDimensions(QORIZEQ* object, bool cartesian) override {
    const QORIZEQSetServices_var set = Ask(object, &QORIZEQ::GetSet);
    if (!set || FAILED(set->PrepareBasicDimensions(object))) return E_FAIL;
    Feature& annotation = *Feature::Of(object);
    const Features datums = DatumSupportsOf(annotation);
    if (annotation.Is(zeq::ReferenceFrameType))
      for (Feature* datum : datums) LocateFromDatums(annotation, datums, datum, cartesian);
    else if (IsProfile(annotation))
      DimensionProfile(annotation, datums);
    else
      DimensionFeatures(annotation, datums, cartesian);
    annotation.Announce(Change::Modified);
    return S_OK;
  }
};
QOR_SERVICE(BasicDimensionMaker, QORIXOVBasicDimensionMaker)

}  // namespace host
