#include "services/Propagation.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "command/Selection.h"
#include "component/Registration.h"
#include "geometry/ProductStore.h"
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

bool AreEqual(Feature& a, Feature& b) {
  if (KindOf(&a) != KindOf(&b) || a.Get(DeclaredPitch) != b.Get(DeclaredPitch)) return false;
  const Shape first = WholeOf(a).Get(element::Geometry), second = WholeOf(b).Get(element::Geometry);
  const std::optional<host::Thread> thread = ThreadOf(&a), other = ThreadOf(&b);
  if (thread && other && (thread->diameter != other->diameter || thread->pitch != other->pitch)) return false;
  return first.hollow == second.hollow && first.IsClosed() == second.IsClosed() &&
         std::abs(first.radius - second.radius) <= QORGetDefaultTolerance().distance &&
         (!first.HasAxis() || AreParallel(first, second));
}

// Where the others of its sort are found.
Features PeersOf(Feature& element) {
  if (element.Is(FaceType)) return element.Document()->FeaturesOfType(FaceType);
  return element.Document()->FeaturesOfType(element.Type());
}

Features PatternOf(Feature& element) {
  Features members;
  if (element.Is(FaceType)) {
    members.push_back(&OriginalOf(WholeOf(element)));
    for (std::size_t each = 0; each < members.size(); ++each)
      std::ranges::copy(members[each]->PointedAtBy(element::Original), std::back_inserter(members));
  }
  if (members.size() < 2 && KindOf(&element) != OtherSurface) {
    members = PeersOf(element);
    std::erase_if(members, [&](Feature* each) { return !AreEqual(*each, element); });
  }
  Features pickable;
  for (Feature* member : members) std::ranges::copy(AsItIsNow(member), std::back_inserter(pickable));
  return pickable;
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
};
QOR_SERVICE(Propagation, QORIXOVPropagation)

}  // namespace host
