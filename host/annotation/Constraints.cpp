#include "annotation/Constraints.h"

#include "annotation/FeatureDimensioning.h"
#include "command/Selection.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "drafting/DimensionFigure.h"
#include "geometry/PartOutline.h"
#include "geometry/SketchConstraints.h"
#include "geometry/SolidStore.h"
#include "parameters/ParameterStore.h"
#include "visual/GraphicProperties.h"

namespace host {
namespace {

constexpr double DistanceFromGeometry = 10, Clearance = DistanceFromGeometry - Resolution;
constexpr int Green = 0x00FF00;

struct ShownConstraint {
  QORHandle<Feature> constraint;
  QORVisPropertiesValues look{.color = Green, .pickable = 1};
};
using Shown = std::unordered_map<const Feature*, ShownConstraint>;

MeasuredElements ElementsMeasuredBy(QORIZEQFeatureDimensioning& owner, QORISpecObject* parameter) {
  QORSO paths;
  owner.GetDrivenGeometry(parameter, paths);
  MeasuredElements elements;
  for (const QORPathElement_var& path : paths.Paths())
    if (const std::optional<Shape> shape = ShapeOf(Feature::Of(path->GetLeaf()))) elements.push_back({*shape});
  return elements;
}

// Where a value stands, and which way it makes room for earlier ones.
struct Place {
  bool Meets(const Place& earlier) const {
    if (vertex && earlier.vertex && vertex->DistanceTo(*earlier.vertex) < Resolution)
      return std::abs(vertex->DistanceTo(point) - vertex->DistanceTo(earlier.point)) < Clearance;
    const QORMathVector gap = point - earlier.point;
    return (gap - axis * (gap * axis)).Norm() < Clearance;
  }

  QORMathPoint point;
  QORMathVector aside;                      // none: it stays
  QORMathVector axis = {};                  // of what is round: also seen along that it stands clear
  std::optional<QORMathPoint> vertex = {};  // of an angle, whose arcs must not lie on each other
};

QORMathVector AslantOf(const Shape& round) {
  return (round.frame.GetFirstDirection() + round.frame.GetSecondDirection()).Normalized();
}

Place PlaceOnAxis(const Shape& round, const QORMathPoint& point) {
  return {point, AslantOf(round) * std::sqrt(2), round.Direction()};
}

bool IsPin(const Shape& shape) { return !shape.hollow && IsRound(shape); }

// Off the outline of a pin or shaft, and off a chamfer. What is round has it aslant, so far out that it is so from
// every side.
Place PlaceOffSurface(const Shape& surface) {
  const bool isFlat = surface.Is(Shape::Kind::Plane);
  const QORMathPoint point =
      isFlat ? surface.Centre() : surface.Nearest(surface.Centre() + AslantOf(surface) * surface.radius);
  const QORMathVector outward = surface.OutwardAt(point);
  const QORMathPoint place = point + outward * DistanceFromGeometry;
  if (isFlat) return {place, outward};
  const QORMathPoint middle = surface.Axis().Project(place);
  return {middle + (place - middle) * std::sqrt(2), outward, surface.Direction()};
}

// From the centre of the face, that furthest out in its part. That of a round face lies aslant, so that it is one from
// every side.
QORMathVector CornerOf(const Shape& face, const QORMathPoint& middleOfPart) {
  if (face.corners.empty()) return (face.frame.GetFirstDirection() + face.frame.GetSecondDirection()) * face.radius;
  const auto nearness = [&](const QORMathPoint& corner) { return -std::round(corner.DistanceTo(middleOfPart)); };
  return std::ranges::min(face.Boundary(), {}, nearness) - face.Centre();
}

// A distance stands clear of a corner of its smaller face, from whichever side that is seen.
Place PlaceBesideFace(const Shape& face, const DimensionFigure& distance, const QORMathPoint& middleOfPart) {
  const QORMathVector corner = CornerOf(face, middleOfPart);
  QORMathPoint place = face.Centre() + (distance.from - distance.to) * 0.5 + corner;
  for (const QORMathVector& side : {face.frame.GetFirstDirection(), face.frame.GetSecondDirection()})
    place = place + side * std::copysign(DistanceFromGeometry, corner * side);
  return {place};
}

// In the angle between the directions of the two lines, on the side where the first one lies.
Place PlaceInAngle(const Shape& first, const Shape& last, const QORMathPoint& vertex) {
  const QORMathVector toFirst = first.Centre() - vertex;
  const QORMathVector middle = (first.Direction() + last.Direction()).Normalized();
  const QORMathVector aside = toFirst * first.Direction() < -QORFunctionEpsg() ? -middle : middle;
  return {vertex + aside * std::max(toFirst.Norm(), DistanceFromGeometry), aside, {}, vertex};
}

// Where the cone opens.
Place PlaceInCone(const Shape& cone) {
  const QORMathPoint rim = cone.Axis().GetPoint(cone.secondRadius > cone.radius ? cone.length : 0);
  const QORMathVector aside = (rim - cone.Apex()).Normalized();
  return {rim + aside * DistanceFromGeometry, aside, {}, cone.Apex()};
}

Place PlaceOfValue(const MeasuredElements& elements, const QORMathPoint& middleOfPart) {
  const Shape &first = elements.front().shape, &last = elements.back().shape;
  const auto angle = elements.size() == 2 ? FigureOf(Measure::Angle, elements) : std::nullopt;
  const auto distance = angle ? std::nullopt : FigureOf(Measure::Distance, elements);
  if (distance && last.Is(Shape::Kind::Plane)) return PlaceBesideFace(last, *distance, middleOfPart);
  if (angle && first.Is(Shape::Kind::Line) && last.Is(Shape::Kind::Line))
    return PlaceInAngle(first, last, *angle->vertex);
  constexpr std::size_t CountOfChamfer = 3;
  if (!distance && (IsPin(first) || elements.size() == CountOfChamfer)) return PlaceOffSurface(first);
  const QORMathPoint middle = distance ? distance->middle : first.Centre();
  if (first.Is(Shape::Kind::Line)) return {middle, first.Direction()};
  return first.HasAxis() ? PlaceOnAxis(first, middle) : Place{middle};
}

std::optional<Place> PreferredPlaceOf(Feature& parameter) {
  Feature* const owner = parameter.Father();
  if (const auto thread = owner && owner->Is(ThreadType) ? ThreadOf(owner) : std::nullopt)
    return IsPin(thread->cylinder) ? PlaceOffSurface(thread->cylinder)
                                   : PlaceOnAxis(thread->cylinder, thread->cylinder.Centre());
  const QORIZEQFeatureDimensioning_var sizes = owner && owner->Is(SketchConstraintType) ? owner->Father() : owner;
  const MeasuredElements elements =
      sizes ? ElementsMeasuredBy(*sizes, QORISpecObject_var(&parameter)) : MeasuredElements();
  if (elements.empty()) return std::nullopt;
  if (const Shape& first = elements.front().shape;
      elements.size() == 1 && first.Is(Shape::Kind::Cone) && QuantityOf(parameter) == Quantity::Angle)
    return PlaceInCone(first);
  const std::optional<Shape> part = ShapeAround(*owner);
  return PlaceOfValue(elements, part ? part->Centre() : elements.back().shape.Centre());
}

// The feature, or the sketch, whose sizes are shown together.
Feature* HolderOfSizes(Feature& parameter) {
  Feature* const owner = parameter.Father();
  if (owner && owner->Is(SketchConstraintType)) return owner->Father();
  const Features walls = ThreadedWallsOf(owner);
  return walls.empty() ? owner : MakerOf(walls.front());
}

std::optional<Place> PlaceClearOf(const std::vector<Place>& taken, Feature& parameter) {
  std::optional<Place> place = PreferredPlaceOf(parameter);
  const auto meets = [&](const Place& earlier) { return place->Meets(earlier); };
  while (place && place->aside.Norm() > 0 && std::ranges::any_of(taken, meets))
    place->point = place->point + place->aside * DistanceFromGeometry;
  return place;
}

std::optional<QORMathPoint> PointOfValue(Feature& parameter) {
  std::vector<Place> taken;
  const QORIZEQFeatureDimensioning_var sizes = HolderOfSizes(parameter);
  for (const QORISpecObject_var& each : sizes ? sizes->GetParameters() : QORListValQORISpecObject_var()) {
    if (Feature::Of(each) == &parameter) break;
    if (const std::optional<Place> place = PlaceClearOf(taken, *Feature::Of(each))) taken.push_back(*place);
  }
  const std::optional<Place> place = PlaceClearOf(taken, parameter);
  return place ? std::optional(place->point) : std::nullopt;
}

}  // namespace

Feature* ConstraintOf(Feature& parameter) {
  Feature* const owner = parameter.Is(ParameterType) ? parameter.Father() : nullptr;
  if (!owner || owner->Is(SketchConstraintType)) return owner;
  const bool isSize = QuantityOf(parameter) == Quantity::Length || QuantityOf(parameter) == Quantity::Angle;
  const bool isDesignation = owner->Is(ThreadType) && owner->Get(solid::Standard) == &parameter;
  return owner->Is(SolidType) && (isSize || isDesignation) ? &parameter : nullptr;
}

Features ShownConstraints() {
  Features constraints;
  for (const auto& [key, shown] : InSession<Shown>())
    if (!shown.constraint->IsNull()) constraints.push_back(shown.constraint);
  std::ranges::sort(constraints, {}, &Feature::Number);
  return constraints;
}

class ConstraintView : public FeatureView, public QORIDimCst, public QORIVisProperties {
public:
  static bool Answers(QORBaseUnknown* object) {
    Feature* const feature = Feature::Of(object);
    return feature && (feature->Is(SketchConstraintType) || ConstraintOf(*feature) == feature);
  }

  HRESULT GetParameter(QORIVbeParm** parameter) override { return Give(parameter, Parameter()); }

  HRESULT GetPosition(QORMathPoint* position) override {
    const std::optional<QORMathPoint> point = PointOfValue(*Parameter());
    return point ? GiveValue(position, *point) : E_FAIL;
  }

  // One that is hidden forgets its look.
  void SetShown(bool shown) override {
    if (shown)
      InSession<Shown>().try_emplace(&Self(), ShownConstraint{&Self()});
    else
      InSession<Shown>().erase(&Self());
  }

  HRESULT GetProperties(QORVisPropertiesValues& values, Property) override {
    return Look() ? GiveValue(&values, *Look()) : E_FAIL;
  }
  HRESULT SetProperties(const QORVisPropertiesValues& values, Property) override {
    if (Look() && values.color) Look()->color = values.color;
    if (Look() && values.pickable) Look()->pickable = values.pickable;
    return OkIf(Look());
  }

private:
  Feature* Parameter() const { return Self().Is(SketchConstraintType) ? Self().Get(constraint::Value) : &Self(); }
  QORVisPropertiesValues* Look() const {
    Shown& shown = InSession<Shown>();
    return shown.contains(&Self()) ? &shown.at(&Self()).look : nullptr;
  }
};
QOR_EXTENSION(ConstraintView, "QORVbeParm QORSketchConstraint", QORIDimCst, QORIVisProperties)

class ConstraintProviderView : public QORIDimProvider {
public:
  HRESULT GetConstraint(QORIVbeParm* parameter, QORIDimCst** constraint) override {
    return Give(constraint, Feature::Of(parameter) ? ConstraintOf(*Feature::Of(parameter)) : nullptr);
  }
};
QOR_EXTENSION(ConstraintProviderView, "QORPartContainer", QORIDimProvider)

}  // namespace host
