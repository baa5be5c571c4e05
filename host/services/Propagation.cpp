#include "services/Propagation.h"

#include <algorithm>
#include <array>

#include "annotation/AnnotationStore.h"
#include "command/Selection.h"
#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "geometry/ThreadStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Document.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using enum QORIXOVPropagation::Kind;

Feature* ElementAt(const QORPathElement& path) { return ElementFor(Feature::Of(path.GetLeaf())); }

QORIXOVPropagation::Kind KindOf(Feature* element) {
  const std::optional<Shape> shape = ShapeOf(element);
  if (!shape) return None;
  if (element->Get(DeclaredCanonicity) == QORCanonicityThread) return QORIXOVPropagation::Thread;
  if (!element->Is(FaceType) || shape->Is(Shape::Kind::FreeForm)) return None;
  if (ThreadOf(element)) return QORIXOVPropagation::Thread;
  return shape->Is(Shape::Kind::Cylinder) ? Cylinder : shape->Is(Shape::Kind::Sphere) ? Sphere : OtherSurface;
}

bool AreInOnePattern(Feature& a, Feature& b) { return &OriginalOf(WholeOf(a)) == &OriginalOf(WholeOf(b)); }

bool IsInPattern(Feature& element) {
  const Feature& whole = WholeOf(element);
  return whole.Get(element::Original) || !whole.PointedAtBy(element::Original).empty();
}

bool AreAlike(Feature& a, Feature& b) {
  if (KindOf(&a) != KindOf(&b)) return false;
  if (AreInOnePattern(a, b)) return true;
  if (KindOf(&a) == OtherSurface || a.Get(DeclaredPitch) != b.Get(DeclaredPitch)) return false;
  const Shape first = WholeOf(a).Get(element::Geometry), second = WholeOf(b).Get(element::Geometry);
  const std::optional<host::Thread> thread = ThreadOf(&a), other = ThreadOf(&b);
  if (thread && other && (thread->diameter != other->diameter || thread->pitch != other->pitch)) return false;
  return first.hollow == second.hollow && first.IsClosed() == second.IsClosed() &&
         std::abs(first.radius - second.radius) <= QORGetDefaultTolerance().distance;
}

// Whether both begin in one plane, as the holes in a face and the pins on a face do. A hole right through begins at
// either end.
bool BeginInOnePlane(const Shape& a, const Shape& b) {
  const double begin = a.Axis().GetParameter(b.Origin());
  if (a.Direction() * b.Direction() > 0) return QORIsNoLength(begin);
  return QORIsNoLength(begin - a.length) && QORIsNoLength(a.length - b.length);
}

// Whether both lie round a solid like set screws round a hub, or jets round a nozzle: their axes meet in the axis of
// the round solid, as far from both and as steep. In two sides of a block such a meeting is chance.
bool LieRoundSolid(const Shape& a, const Shape& b, const QORDocument& part) {
  const QORMathVector apart = b.Centre() - a.Centre();
  return std::ranges::any_of(std::array{1, -1}, [&](int side) {
    const QORMathVector way = a.Direction() - b.Direction() * side;
    const double distance = apart * way / (way * way);
    if (QORIsNoLength(distance) || !QORIsNoLength((apart - way * distance).Norm())) return false;
    const QORMathPoint middle = a.Centre() + a.Direction() * distance;
    return std::ranges::any_of(part.FeaturesOfType(FaceType), [&](const Feature* face) {
      const std::optional<Shape> wall = ShapeOf(face);
      return wall && wall->IsRoundWall() && !wall->hollow && wall->Direction().IsOrthogonal(way) &&
             QORIsNoLength(wall->Axis().DistanceTo(middle));
    });
  });
}

// Whether two elements that are alike are of one pattern. Patterns in two faces stay apart, and so do the ends of a
// slot that has a pattern.
bool BelongTogether(Feature& a, Feature& b) {
  if (AreInOnePattern(a, b)) return true;
  const Shape first = WholeOf(a).Get(element::Geometry), second = WholeOf(b).Get(element::Geometry);
  const bool areSingle = !IsInPattern(a) && !IsInPattern(b);
  if (first.HasAxis() && !AreParallel(first, second)) return areSingle && LieRoundSolid(first, second, *a.Document());
  return areSingle || (first.IsClosed() && BeginInOnePlane(first, second));
}

// All elements of the part that may be like this one.
Features PeersOf(Feature& element) {
  if (element.Is(FaceType)) return element.Document()->FeaturesOfType(FaceType);
  return element.Document()->FeaturesOfType(element.Type());
}

// Each member brings in the elements that belong with it, so the pattern is the same whichever member is picked.
Features PatternOf(Feature& element) {
  Features members{&element}, others = PeersOf(element);
  std::erase_if(others, [&](Feature* each) { return each == &element || !AreAlike(*each, element); });
  for (std::size_t each = 0; each < members.size(); ++each) {
    const auto joining =
        std::ranges::stable_partition(others, [&](Feature* other) { return !BelongTogether(*members[each], *other); });
    members.insert(members.end(), joining.begin(), joining.end());
    others.erase(joining.begin(), joining.end());
  }
  return members;
}

Features Propagated(Feature* element, QORIXOVPropagation::Mode mode) {
  if (mode == QORIXOVPropagation::UserFeature) return Occurrence::Of(element).Faces();
  if (KindOf(element) == None) return {};
  return mode == QORIXOVPropagation::Pattern ? PatternOf(*element) : FacesOnSurfaceOf(*element);
}

}  // namespace

class Propagation : public QORIXOVPropagation {
public:
  Kind GetPropagationKind(const QORPathElement& path) override { return KindOf(ElementAt(path)); }

  HRESULT Propagate(const QORPathElement& path, Mode mode, QORSO& paths) override {
    const Features elements = Propagated(ElementAt(path), mode);
    for (Feature* element : elements) paths.AddElement(QORPathOf(element, &path));
    return OkIf(!elements.empty());
  }

  bool AreAlike(const QORPathElement& a, const QORPathElement& b) override {
    Feature *first = ElementAt(a), *second = ElementAt(b);
    return KindOf(first) != None && KindOf(second) != None && host::AreAlike(*first, *second);
  }
};
QOR_SERVICE(Propagation, QORIXOVPropagation)

}  // namespace host
