#include "annotation/Constraints.h"

#include "annotation/FeatureDimensioning.h"
#include "command/Selection.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "drafting/DimensionFigure.h"
#include "drafting/SizePlace.h"
#include "geometry/PartOutline.h"
#include "geometry/SketchConstraints.h"
#include "geometry/SolidStore.h"
#include "geometry/ThreadStore.h"
#include "parameters/ParameterStore.h"
#include "visual/GraphicProperties.h"

namespace host {
namespace {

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

QORMathVector AslantOf(const Shape& round) {
  return (round.frame.GetFirstDirection() + round.frame.GetSecondDirection()).Normalized();
}

// The value of a round face or a chamfer stands off the surface. Off a round face it stands aslant, so far out that it
// is clear of the outline from every side: in the centre of a hole, the lines of all concentric sizes would run through
// the value.
QORMathPoint PlaceOffSurface(const Shape& surface) {
  const bool isFlat = surface.Is(Shape::Kind::Plane);
  const QORMathPoint point =
      isFlat ? surface.Centre() : surface.Nearest(surface.Centre() + AslantOf(surface) * surface.radius);
  const QORMathVector outward = surface.OutwardAt(point) * (surface.hollow ? -1 : 1);
  const QORMathPoint place = point + outward * DistanceFromGeometry;
  if (isFlat) return place;
  const QORMathPoint middle = surface.Axis().Project(place);
  return middle + (place - middle) * std::sqrt(2);
}

// The way from the centre of the face to its corner that is furthest out in the part. A round face has no corners:
// there the way leads to a corner of the square around the face.
QORMathVector CornerOf(const Shape& face, const QORMathPoint& middleOfPart) {
  if (face.corners.empty()) return (face.frame.GetFirstDirection() + face.frame.GetSecondDirection()) * face.radius;
  const auto nearness = [&](const QORMathPoint& corner) { return -std::round(corner.DistanceTo(middleOfPart)); };
  return std::ranges::min(face.Boundary(), {}, nearness) - face.Centre();
}

// The value of a distance stands beside a corner of the face, and is clear of the face from every side.
QORMathPoint PlaceBesideFace(const Shape& face, const DimensionFigure& distance, const QORMathPoint& middleOfPart) {
  const QORMathVector corner = CornerOf(face, middleOfPart);
  QORMathPoint place = face.Centre() + (distance.from - distance.to) * 0.5 + corner;
  for (const QORMathVector& side : {face.frame.GetFirstDirection(), face.frame.GetSecondDirection()})
    place = place + side * std::copysign(DistanceFromGeometry, corner * side);
  return place;
}

// The value of an angle stands between the directions of its two lines, on the side where the first line lies.
QORMathPoint PlaceInAngle(const Shape& first, const Shape& last, const QORMathPoint& vertex) {
  const QORMathVector toFirst = first.Centre() - vertex;
  const QORMathVector middle = (first.Direction() + last.Direction()).Normalized();
  const QORMathVector aside = toFirst * first.Direction() < -QORFunctionEpsg() ? -middle : middle;
  return vertex + aside * std::max(toFirst.Norm(), DistanceFromGeometry);
}

// The value of a cone's angle stands where the cone opens.
QORMathPoint PlaceInCone(const Shape& cone) {
  const QORMathPoint rim = cone.Axis().GetPoint(cone.secondRadius > cone.radius ? cone.length : 0);
  return rim + (rim - cone.Apex()).Normalized() * DistanceFromGeometry;
}

QORMathPoint PlaceOfValue(const MeasuredElements& elements, const QORMathPoint& middleOfPart) {
  const Shape &first = elements.front().shape, &last = elements.back().shape;
  const auto angle = elements.size() == 2 ? FigureOf(Measure::Angle, elements) : std::nullopt;
  const auto distance = angle ? std::nullopt : FigureOf(Measure::Distance, elements);
  if (distance && last.Is(Shape::Kind::Plane)) return PlaceBesideFace(last, *distance, middleOfPart);
  if (angle && first.Is(Shape::Kind::Line) && last.Is(Shape::Kind::Line))
    return PlaceInAngle(first, last, *angle->vertex);
  constexpr std::size_t CountOfChamfer = 3;
  const bool isApart = distance && !QORIsNoLength(distance->value);
  if ((IsRound(first) && !isApart) || elements.size() == CountOfChamfer) return PlaceOffSurface(first);
  return distance ? distance->middle : first.Centre();
}

std::optional<QORMathPoint> PlaceOfValue(Feature& parameter) {
  Feature* const owner = parameter.Father();
  if (const auto thread = owner && owner->Is(ThreadType) ? ThreadOf(owner) : std::nullopt)
    return PlaceOffSurface(thread->cylinder);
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
    const std::optional<QORMathPoint> place = PlaceOfValue(*Parameter());
    return place ? GiveValue(position, *place) : E_FAIL;
  }

  // A constraint that is hidden forgets its look.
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
