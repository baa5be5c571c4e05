#include "constructed/ConstructedStore.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using namespace constructed;

constexpr double Resolution = QORGetDefaultTolerance().distance;
constexpr int TiedToGeometry = 1;
// The thread feature for a thread, and the thread for its pieces.
constexpr LinkKey Follows{"Follows"};
constexpr Attribute<bool> AtTheEnd{"AtTheEnd"};

void Become(Feature& geometry, const std::optional<Shape>& shape) {
  if (shape) geometry.Set(element::Geometry, *shape);
  geometry.Set(element::Dropped, !shape);
}

std::optional<Thread> ThreadOn(Feature* wall) {
  if (!wall || HasLostGeometry(*wall) || wall->Get(ttrs::Composite)) return std::nullopt;
  const Referent referent = Referent::Of(*RGEsOf(*wall).front());
  std::optional<Thread> thread = ThreadOf(referent.elements.front());
  if (thread) thread->cylinder = PlacementOf(referent.instance) * thread->cylinder;
  return thread;
}

void UpdateThread(Feature& geometry) {
  const std::optional<Thread> thread = ThreadOn(geometry.Get(Source));
  Become(geometry, thread ? std::optional(thread->cylinder) : std::nullopt);
}

// Each of the two faces away from the other.
void UpdateLimit(Feature& plane) {
  const std::optional<Shape> thread = ShapeOf(plane.Get(Follows));
  if (!thread) return Become(plane, std::nullopt);
  const QORMathPlane start(thread->Origin(), -thread->Direction());
  Become(plane, Shape::Disc(plane.Get(AtTheEnd) ? thread->frame.AtDepth(thread->length) : start, thread->radius));
}

void UpdateAxis(Feature& line) {
  const std::optional<Shape> thread = ShapeOf(line.Get(Follows));
  Become(line, thread ? std::optional(Shape::Line(thread->Origin(), thread->Axis().GetPoint(thread->length))) : thread);
}

std::optional<Shape> CurveAlong(Feature* chain) {
  if (!chain || HasLostGeometry(*chain)) return std::nullopt;
  const std::vector<Shape> edges = ShapesOf(*chain);
  if (edges.size() == 1 && edges.front().Dimension() == 1) return edges.front();

  const QORMathLine line = edges.front().Axis();
  std::vector<std::pair<double, double>> stretches;
  for (const Shape& edge : edges) {
    if (!edge.Is(Shape::Kind::Line) || !AreCoaxial(edge, edges.front())) return std::nullopt;
    stretches.push_back(std::minmax({line.GetParameter(edge.Boundary()[0]), line.GetParameter(edge.Boundary()[1])}));
  }
  std::ranges::sort(stretches);
  const auto leaveAGap = [](const auto& a, const auto& b) { return std::abs(b.first - a.second) > Resolution; };
  if (std::ranges::adjacent_find(stretches, leaveAGap) != stretches.end()) return std::nullopt;
  return Shape::Line(line.GetPoint(stretches.front().first), line.GetPoint(stretches.back().second));
}

void UpdateCurve(Feature& curve) { Become(curve, CurveAlong(curve.Get(Source))); }

const LateType ThreadGeometryType{{.name = "ZEQThread", .base = &ConstructedType, .update = UpdateThread}};
const LateType LimitType{{.name = "ZEQPlane", .base = &ConstructedType, .keys = {&AtTheEnd}, .update = UpdateLimit}};
const LateType AxisType{{.name = "ZEQLine", .base = &ConstructedType, .update = UpdateAxis}};
const LateType CurveType{{.name = "ZEQCurve", .base = &ConstructedType, .update = UpdateCurve}};

Feature& Begin(Feature& father, const ChildrenKey& list, const LateType& type, const char* name, Feature* follows) {
  Feature& geometry = Feature::Create(*father.Document(), type);
  geometry.NameAfter(name);
  geometry.Set(Follows, follows);
  father.Append(list, &geometry);
  return geometry;
}

// Computes it, and gives it its own TTRS.
Feature& Complete(Feature& geometry, Feature& source) {
  geometry.Set(Source, &source);
  geometry.Update();
  Feature& own = *FindOrMakeTTRS(*geometry.Document(), {&geometry});
  own.Set(LinkedTTRS, &source);
  own.Set(ttrs::LinkState, TiedToGeometry);
  geometry.Append(OwnTTRS, &own);
  return geometry;
}

}  // namespace

const LateType ConstructedType{
    {.name = "QORConstructedGeometry",
     .base = &ShapedType,
     .keys = {&Source, &Follows, &OwnTTRS, &Pieces, &DeclaredCanonicity, &element::Dropped}}};

Feature* ThreadGeometryOn(Feature& wall) {
  const std::optional<Thread> thread = ThreadOn(&wall);
  const Features made = thread ? thread->feature->PointedAtBy(Follows) : Features();
  const auto found = std::ranges::find(made, &wall, [](const Feature* each) { return each->Get(Source); });
  return found == made.end() ? nullptr : *found;
}

Feature* ConstructThread(Feature& set, Feature& wall) {
  const std::optional<Thread> thread = ThreadOn(&wall);
  if (!thread) return nullptr;
  Feature& geometry = Begin(set, zeq::Geometry, ThreadGeometryType, "Thread", thread->feature);
  geometry.Set(DeclaredCanonicity, QORCanonicityThread);
  Complete(geometry, wall);
  for (const bool atTheEnd : {false, true}) {
    Feature& limit = Begin(geometry, Pieces, LimitType, atTheEnd ? "ThreadEnd" : "ThreadStart", &geometry);
    limit.Set(AtTheEnd, atTheEnd);
    Complete(limit, wall);
  }
  Complete(Begin(geometry, Pieces, AxisType, "ThreadAxis", &geometry), wall);
  return &geometry;
}

Feature* ConstructCurve(Feature& set, Feature& chain) {
  return CurveAlong(&chain) ? &Complete(Begin(set, zeq::Geometry, CurveType, "Curve", nullptr), chain) : nullptr;
}

}  // namespace host
