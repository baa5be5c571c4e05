#include "annotation/Constraints.h"

#include "annotation/FeatureDimensioning.h"
#include "command/Selection.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "drafting/DimensionFigure.h"
#include "geometry/SketchConstraints.h"
#include "geometry/SolidStore.h"
#include "parameters/ParameterStore.h"
#include "visual/GraphicProperties.h"

namespace host {
namespace {

constexpr double DistanceFromGeometry = 10;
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

// A distance stands clear of a corner of its smaller face; any other size stands in the middle of what it measures.
QORMathPoint PlaceOfValue(const MeasuredElements& elements) {
  const Shape& last = elements.back().shape;
  const std::optional<DimensionFigure> distance = FigureOf(Measure::Distance, elements);
  if (!distance || !last.Is(Shape::Kind::Plane)) return distance ? distance->middle : elements.front().shape.Centre();
  const QORMathVector outward = last.Boundary().front() - last.Centre();
  return last.Centre() + (distance->from - distance->to) * 0.5 + outward + outward.Normalized() * DistanceFromGeometry;
}

struct Place {
  QORMathPoint point;
  Shape measured;
};

std::optional<Place> MiddleOfSize(Feature& parameter) {
  Feature* const owner = parameter.Father();
  if (const auto thread = owner && owner->Is(ThreadType) ? ThreadOf(owner) : std::nullopt)
    return Place{thread->cylinder.Centre(), thread->cylinder};
  const QORIZEQFeatureDimensioning_var sizes = owner && owner->Is(SketchConstraintType) ? owner->Father() : owner;
  const MeasuredElements elements =
      sizes ? ElementsMeasuredBy(*sizes, QORISpecObject_var(&parameter)) : MeasuredElements();
  return elements.empty() ? std::nullopt : std::optional(Place{PlaceOfValue(elements), elements.front().shape});
}

// The sizes of a hole and its thread that lie on one axis stand a step apart, also when they are seen from the side.
QORMathPoint ClearOfEarlierSizes(const Place& place, Feature& parameter) {
  if (!place.measured.HasAxis() || place.measured.Is(Shape::Kind::Line)) return place.point;
  const Features walls = ThreadedWallsOf(parameter.Father());
  const QORIZEQFeatureDimensioning_var sizes = walls.empty() ? parameter.Father() : MakerOf(walls.front());
  int steps = 0;
  for (const QORISpecObject_var& each : sizes ? sizes->GetParameters() : QORListValQORISpecObject_var()) {
    if (Feature::Of(each) == &parameter) break;
    const std::optional<Place> earlier = MiddleOfSize(*Feature::Of(each));
    steps += earlier && place.measured.Axis().DistanceTo(earlier->point) < DistanceFromGeometry;
  }
  const QORMathPlane& across = place.measured.frame;
  return place.point + (across.GetFirstDirection() + across.GetSecondDirection()) * (steps * DistanceFromGeometry);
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
    const std::optional<Place> place = MiddleOfSize(*Parameter());
    return place ? GiveValue(position, ClearOfEarlierSizes(*place, *Parameter())) : E_FAIL;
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
