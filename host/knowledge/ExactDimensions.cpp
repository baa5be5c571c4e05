/*
 * Finds, draws, lists and removes the single exact dimensions by which an annotation tells where
 * its elements lie. AddDimension is the way in for new ones: a trial dimension is drawn in a
 * suitable view, then given up for a like one that exists, or dropped when its value goes without
 * saying. Locate first trades elements for locators, so that a slot is measured from its middle.
 * The annotations' lists of basic dimensions are the shared state: a dimension goes for good only
 * when none of them holds it. Steps that may come to nothing run inside a QORAttempt and last only
 * if kept.
 */
#include "knowledge/ExactDimensions.h"

#include "annotation/DimensionDisplays.h"
#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/RoomOnGeometry.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionOrder.h"
#include "drafting/DimensionText.h"
#include "geometry/ProductStore.h"
#include "knowledge/OtherSizes.h"
#include "knowledge/OutdatedPlaces.h"
#include "model/Attempt.h"
#include "model/Copies.h"
#include "services/Placement.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {

namespace {

// With that normal, best the view of the tolerance; or else wherever the dimension suits.
Feature* ViewFor(Feature& tolerance, Feature& dimension, const Shape& located,
                 const std::optional<QORMathVector>& normal, bool isAlone) {
  const auto search = QORService<QORIZEQViewSearch>();
  if (!search || FAILED(search->SetAnnotation(QORIZEQ_var(&dimension)))) return nullptr;
  search->SetPickData({located.Centre()});
  search->TellPlaceOf(QORIZEQ_var(&tolerance), normal, isAlone);
  QORPlace place;
  if (SUCCEEDED(search->Search())) search->GetPlacement(place);
  return Feature::Of(place.draftingView);
}

// Of the four angles, the nearer one of the two smaller.
int AcuteSector(const Shape& from, const Shape& to) {
  // Tuples compare by angle first, then by how near the middle of the arc lies to the second
  // shape. Lines at 60° give 60, 120, 60 and 120; rounding makes the two of 60 equal despite
  // numeric noise, so the distance decides between them. Sector 0 remains when no sector has an
  // angle.
  std::tuple<double, double, int> best{QORMathInfinite, 0, 0};
  for (int sector = 0; sector < 4; ++sector)
    if (const auto angle = FigureOf(Measure::Angle, {{from}, {to}}, {.sector = sector}))
      best =
          std::min(best, {std::round(angle->value / QORFunctionEpsg()), angle->middle.DistanceTo(to.Centre()), sector});
  return std::get<int>(best);
}

// In a view across its axis, both coordinates of a hole can be read.
std::optional<QORMathVector> NormalToRead(const ExactDimension& wanted, const Shape& located) {
  // The axis of the located element goes before the wanted direction. Without an axis, any normal
  // square to that direction will do, as the share along it then shows in true length.
  if (wanted.type != QORDrwDimAngle && located.HasAxis()) return located.Direction();
  return wanted.along ? std::optional(wanted.along->Orthogonal()) : std::nullopt;
}

void MeasureAlong(const QORMathVector2D& direction, QORDimDefinition& definition) {
  // A direction of (0, 1) counts as vertical and (1, 0) as horizontal; only slanting ones are
  // measured along their own direction. The angle is set in all three cases.
  definition.measuringMode = std::abs(direction.y) < QORFunctionEpsg()   ? QORDrwDimHorizontal
                             : std::abs(direction.x) < QORFunctionEpsg() ? QORDrwDimVertical
                                                                         : QORDrwDimAlongDirection;
  definition.directionAngle = std::atan2(direction.y, direction.x);
}

// Best one that the annotation lists already, or one of the same elements.
Feature* FindSame(const Feature& annotation, const Feature& dimension) {
  // The order matters: what the annotation lists itself comes first, then an exact dimension of
  // the same elements, then one of any type, and last one that merely reads alike but can tell
  // this place too.
  const Features alike = ThoseReadingLike(dimension);
  for (Feature* same : alike)
    if (std::ranges::count(annotation.Items(zeq::BasicDimensions), same)) return same;
  for (const LateType* type : {&zeq::BasicDimensionType, &zeq::AnyDimensionType})
    if (Feature* same = SameDimension(dimension, *type)) return same;
  const auto same = std::ranges::find_if(alike, [&](Feature* each) { return CanTellPlace(annotation, *each); });
  return same == alike.end() ? nullptr : *same;
}

// One that the set has already, be it exact or without limits, or else a new exact one; that also beside limits. Null
// when the elements have none, or it goes without saying.
Feature* FindOrDraw(Feature& annotation, const Features& elements, ExactDimension wanted) {
  // The dimension has to be drawn before anyone can judge whether it is implied or exists already.
  // Every return ahead of KeepIf gives up the trial, also the one that hands back an existing
  // dimension.
  QORAttempt attempt;
  Feature& dimension = zeq::CreateAnnotation(*annotation.Father(), zeq::BasicDimensionType, [&](Feature& each) {
    zeq::SetTypeOfDimension(each, wanted.type == QORDrwDimAngle ? QORZEQAngularDimension : QORZEQLinearDimension);
    // A single element carries its size itself; several need a common TTRS to hang the dimension
    // on.
    each.Set(zeq::Supports, {elements.size() == 1 ? elements.front() : FindOrMakeTTRS(*each.Document(), elements)});
  });
  // The last element is the one being located, so callers pass the datum or start first.
  const Shape located = ShapeFor(*elements.back());
  Feature* view = ViewFor(annotation, dimension, located, NormalToRead(wanted, located), wanted.isAlone);
  if (!view) return nullptr;
  const QORMathPlane plane = view->Get(DraftingPlane);
  // Location and direction are given in space but drawn in the plane of the view, so they can be
  // set only once the view is known.
  if (wanted.valueAt) wanted.definition.location = plane.To2D(*wanted.valueAt);
  if (wanted.along) MeasureAlong(plane.To2D(*wanted.along), wanted.definition);
  if (!zeq::DrawDimension(dimension, *view, wanted.type, wanted.definition)) return nullptr;
  if (!wanted.evenIfImplied && IsImplied(*dimension.Get(zeq::Drawing))) return nullptr;
  if (Feature* same = DimensionLimiting(dimension) ? nullptr : FindSame(annotation, dimension)) return same;
  attempt.KeepIf(S_OK);
  return &dimension;
}

// It takes over the place and the name, and all that hangs on the other one.
Feature& ExactInPlaceOf(Feature& plain) {
  Feature& exact = zeq::CreateAnnotation(*plain.Father(), zeq::BasicDimensionType, [&](Feature& each) {
    // Links are copied, and holders turned to the new dimension, while the old one still exists;
    // removing it first would lose both.
    for (const Key* key : LinkKeysOf(plain)) SetTargets(each, *key, TargetsOf(*plain.Find(*key)));
    const bool isAngle = MeasureOf(*plain.Get(zeq::Drawing)) == Measure::Angle;
    zeq::SetTypeOfDimension(each, isAngle ? QORZEQAngularDimension : QORZEQLinearDimension);
    each.Set(zeq::Depth, plain.Get(zeq::Depth));
    for (Feature* holder : plain.PointedAtBy())
      TurnLinks(*holder, [&](const Key&, Feature& target) { return &target == &plain ? &each : &target; });
  });
  // Read before the removal and set after it, so that the two dimensions never bear the same name
  // at once.
  const QORUnicodeString name = plain.Get(Alias);
  plain.Remove();
  exact.Set(Alias, name);
  zeq::RedrawDimension(exact);
  return exact;
}

}  // namespace

bool CanCarryDimension(Feature* element) { return element && !HasLostGeometry(*element); }

// A composite element is represented by the line in its middle if it has one, otherwise by the
// first of its shapes, as a simple element is.
Shape ShapeFor(Feature& element) {
  const Built middle = element.Get(ttrs::Composite) ? Construction(QORCylinderLine, MembersOf(&element)) : std::nullopt;
  return middle ? *middle : ShapesOf(element).front();
}

Feature* Constructed(Feature& set, QORConstructionCode code, Feature& support, Feature* reference) {
  // Geometry that exists already is reused as it is. Only what is made here gets the mark, so
  // geometry made for other ends doesn't pass for a helper of dimensions.
  Feature* geometry = FindConstructed(code, support, reference);
  if (!geometry && (geometry = Construct(set, code, support, reference)))
    geometry->Set(constructed::ForDimensions, true);
  return geometry ? geometry->Items(constructed::OwnTTRS).front() : nullptr;
}

Feature* ConstructedOn(const Features& elements, QORConstructionCode code, Feature& annotation) {
  // The attempt also covers the common TTRS, so neither it nor the geometry stays behind when no
  // dimension can hold on the result.
  QORAttempt attempt;
  Feature* support = FindOrMakeTTRS(*annotation.Document(), elements);
  Feature* geometry = support ? Constructed(*annotation.Father(), code, *support) : nullptr;
  return SUCCEEDED(attempt.KeepIf(OkIf(CanCarryDimension(geometry)))) ? geometry : nullptr;
}

Feature* LocatorOf(Feature& set, Feature* support) {
  if (!support->Get(ttrs::Composite)) {
    const Referent wall = WallOfHoleWith(*support);
    // Without such a wall, the surface is its own locator.
    if (wall.IsLost()) return support;
    Features pieces;
    for (Feature* piece : wall.elements) pieces.push_back(&ElementIn(wall.instance, *piece));
    return FindOrMakeTTRS(*support->Document(), pieces);
  }
  // Tried in the order of Middles; the first whose geometry can carry a dimension wins. Null when
  // none can, which callers have to check.
  for (const QORConstructionCode code : Middles)
    if (Feature* locator = Constructed(set, code, *support); CanCarryDimension(locator)) return locator;
  return nullptr;
}

// Supports without a locator are left out, so the result can be shorter than the input and its
// places don't match by index.
Features LocatorsOf(Feature& set, const Features& supports) {
  Features locators;
  for (Feature* support : supports)
    if (Feature* locator = LocatorOf(set, support)) locators.push_back(locator);
  return locators;
}

// Only an angle is implied at a quarter turn: a distance that happens to read 1.57 still has to be
// told.
bool IsImplied(const Feature& drawing) {
  return ReadsAs(drawing, 0) || (MeasureOf(drawing) == Measure::Angle && ReadsAs(drawing, QORPI / 2));
}

bool IsListed(const Feature& annotation, const Features& elements, Measure measure) {
  return std::ranges::any_of(annotation.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
    Feature* support = zeq::MainSupportOf(*dimension);
    const Feature* drawing = dimension->Get(zeq::Drawing);
    // One element must be the support itself, while several must be its components in whatever
    // order: a dimension from A to B also counts as one from B to A.
    return support && drawing && MeasureOf(*drawing) == measure &&
           (elements.size() == 1 ? support == elements.front()
                                 : std::ranges::is_permutation(support->Items(TTRSComponents), elements));
  });
}

bool IsShared(const Feature& dimension) { return dimension.PointedAtBy(zeq::BasicDimensions).size() > 1; }

// A size of the element alone doesn't count, because there the element is the support and not one
// of its components.
std::ptrdiff_t CountListedTo(const Feature& annotation, Feature* element) {
  return std::ranges::count_if(annotation.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
    const Feature* support = zeq::MainSupportOf(*dimension);
    return support && std::ranges::count(support->Items(TTRSComponents), element) > 0;
  });
}

std::optional<DimensionFigure> ListedFigure(const Feature& dimension, Measure measure) {
  const Feature* drawing = Feature::Of(dimension.Get(zeq::Drawing), DimensionDrawingType);
  return drawing && MeasureOf(*drawing) == measure ? FigureOf(*drawing) : std::nullopt;
}

// A direct distance between axes suits both manners.
PlacesManner MannerOfPlaces(const Feature& annotation) {
  const auto isPlaneThroughAxis = [](const Feature* end) {
    const Feature* element = end->Get(dimend::Element);
    return element->Is(ConstructedType) && element->Get(constructed::Code) == QORElementsPlane;
  };
  const auto isPlane = [](const MeasuredElement& each) { return each.shape.Is(Shape::Kind::Plane); };
  // A diameter, or an angle to a constructed plane, settles the manner at once, whereas a distance
  // only proposes coordinates until the list ends. A list of a distance followed by a diameter
  // thus yields PlacesAboutAxis.
  PlacesManner manner = PlacesUntold;
  for (const Feature* dimension : annotation.Items(zeq::BasicDimensions)) {
    if (ListedFigure(*dimension, Measure::Diameter)) return PlacesAboutAxis;
    const Feature* drawing = dimension->Get(zeq::Drawing);
    if (ListedFigure(*dimension, Measure::Angle) && std::ranges::any_of(EndsOf(*drawing), isPlaneThroughAxis))
      return PlacesAboutAxis;
    if (ListedFigure(*dimension, Measure::Distance) &&
        (MannerOf(*drawing).direction || std::ranges::any_of(*MeasuredElementsOf(EndsOf(*drawing)), isPlane)))
      manner = PlacesByCoordinates;
  }
  return manner;
}

bool AddDimension(Feature& annotation, const Features& elements, const ExactDimension& wanted) {
  Feature* dimension = FindOrDraw(annotation, elements, wanted);
  // What was found may be a plain dimension, which is made exact first. One listed already isn't
  // appended twice, yet the answer is still true.
  if (dimension && !dimension->Is(zeq::BasicDimensionType)) dimension = &ExactInPlaceOf(*dimension);
  if (dimension && !std::ranges::count(annotation.Items(zeq::BasicDimensions), dimension))
    annotation.Append(zeq::BasicDimensions, dimension);
  return dimension != nullptr;
}

void UnlistDimensions(Feature& annotation, const std::function<bool(const Feature&)>& isVoid) {
  // Dimensions without a main support stay listed and isVoid is never asked about them, so it may
  // rely on the support.
  for (Feature* dimension : annotation.Get(zeq::BasicDimensions))
    if (zeq::MainSupportOf(*dimension) && isVoid(*dimension)) annotation.Erase(zeq::BasicDimensions, dimension);
}

void RemoveUnlisted(const Features& dimensions) {
  for (Feature* dimension : dimensions) {
    // Fetched before the removal, as it can't be reached from the dimension afterwards, and
    // released only when that no longer holds it.
    Feature* support = zeq::MainSupportOf(*dimension);
    if (!support || !dimension->PointedAtBy(zeq::BasicDimensions).empty()) continue;
    dimension->Remove();
    ReleaseSupport(*support);
  }
}

void DropDimensions(Feature& annotation, const std::function<bool(const Feature&)>& isVoid) {
  // Noted before unlisting, since the annotation names the dropped ones no longer. Those still
  // listed somewhere are passed over by RemoveUnlisted.
  const Features former = annotation.Get(zeq::BasicDimensions);
  UnlistDimensions(annotation, isVoid);
  RemoveUnlisted(former);
}

void PlaceDimensions(std::span<Feature* const> dimensions) {
  const auto lengthOf = [](const Feature* drawing) { return std::round(MeasuredValueOf(*drawing) / Resolution); };
  Features drawings;
  for (const Feature* each : dimensions) drawings.push_back(each->Get(zeq::Drawing));
  // Of equal ones the later first: a chain between holes lies inside the distance that leads to it.
  std::ranges::reverse(drawings);
  // Lengths are rounded to the resolution so that equal ones tie, and the stable sort then keeps
  // the reversed order: 20a, 10, 20b becomes 10, 20b, 20a.
  std::ranges::stable_sort(drawings, {}, lengthOf);

  PlaceInOrder(drawings);
  for (Feature* each : drawings) {
    zeq::ClearLines(*each);
    RememberFigure(*each);
  }
}

bool AreAtAngle(const Shape& one, const Shape& other) {
  // A temporary line along the axis stands in for a cone, so this test constructs nothing in the
  // model.
  const auto lie = [](const Shape& shape) {
    return shape.Is(Shape::Kind::Cone) ? Shape::Line(shape.Origin(), shape.Axis().GetPoint(shape.length)) : shape;
  };
  return FigureOf(Measure::Angle, {{lie(one)}, {lie(other)}}).has_value();
}

// An element at 30° to the datum is askew; at 0° or 90° it isn't.
bool AreAskew(Feature* datum, Feature* located) {
  const Shape one = ShapeFor(*datum), other = ShapeFor(*located);
  return Angle(one, other) && !AreParallel(one, other) && !AreOrthogonal(one, other);
}

void AddAngle(Feature& annotation, Feature* from, Feature* to) {
  // How a cone lies is told by its axis. An angle with the cone itself would be that of its wall.
  for (Feature** each : {&from, &to})
    if (ShapeFor(**each).Is(Shape::Kind::Cone)) *each = Constructed(*annotation.Father(), QORConeLine, **each);
  // Checked after the exchange above, because the support of a cone may allow no axis.
  if (!CanCarryDimension(from) || !CanCarryDimension(to)) return;
  const Shape first = ShapeFor(*from), second = ShapeFor(*to);
  if (AreAtAngle(first, second) && !IsListed(annotation, {from, to}, Measure::Angle))
    AddDimension(annotation, {from, to}, {QORDrwDimAngle, {.angleSector = AcuteSector(first, second)}});
}

// Planes, and axes that pass each other, have a distance in one direction only.
void AddDistance(Feature& annotation, Feature* from, Feature* to, const QORMathVector& direction, bool isAlone) {
  const Shape first = ShapeFor(*from), second = ShapeFor(*to);
  ExactDimension distance{.type = QORDrwDimDistance, .isAlone = isAlone};
  // Between parallel axes offset by 30 and 40, the direct distance would be 50; with the direction
  // along the first offset, the dimension reads 30. A plane, or shapes at an angle, leave no such
  // choice.
  if (!first.Is(Shape::Kind::Plane) && !second.Is(Shape::Kind::Plane) && !AreAtAngle(first, second))
    distance.along = direction;
  AddDimension(annotation, {from, to}, distance);
}

// Geometry that was constructed for no dimension goes again.
void Locate(Feature& annotation, Feature* from, Feature* to) {
  QORAttempt attempt;
  const std::size_t before = annotation.Items(zeq::BasicDimensions).size();
  Feature* start = LocatorOf(*annotation.Father(), from);
  Feature* end = LocatorOf(*annotation.Father(), to);
  // Both ends can lead to the same locator, and then there is nothing to measure. Leaving here
  // also gives up any geometry made for the two.
  if (!start || !end || start == end) return;
  AddAngle(annotation, start, end);
  if (!IsListed(annotation, {start, end}, Measure::Distance))
    AddDimension(annotation, {start, end}, {QORDrwDimDistance});
  for (Feature* each : {start, end}) ReleaseSupport(*each);
  // Judged by the length of the list, since either the angle or the distance alone is reason
  // enough to keep the changes.
  attempt.KeepIf(OkIf(annotation.Items(zeq::BasicDimensions).size() > before));
}

}  // namespace host
