#include "knowledge/ThreadOnWall.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "geometry/ThreadStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The threaded wall on which that piece of a thread is constructed.
Feature* WallBehind(const Referent& geometry, QORConstructionCode piece) {
  if (geometry.IsLost() || geometry.elements.front()->Get(constructed::Code) != piece) return nullptr;
  const Features walls = RGEsOf(*geometry.elements.front()->Get(constructed::Source));
  const Referent wall = Referent::Of(*walls.front());
  return !wall.IsLost() && ThreadOf(wall.elements.front()) ? wall.elements.front() : nullptr;
}

// The hole or the shaft has become shorter than its thread.
bool IsEndOfThreadInNoWall(const Feature* end) {
  constexpr double Beside = 10 * Resolution;
  Feature* wall = WallBehind(Referent::Behind(end->Get(dimend::Element)), QORThreadEndPlane);
  if (!wall) return false;
  const Shape thread = ThreadOf(wall)->cylinder;
  const QORMathPoint last = thread.Axis().GetPoint(thread.length - Beside);
  const auto hasMaterial = [&](const QORMathVector& way, double off) {
    return HaveMaterialAt(BodiesAround(*wall), last + way * (ShapeOf(wall)->radius + off));
  };
  const QORMathVector first = thread.frame.GetFirstDirection(), second = thread.frame.GetSecondDirection();
  const QORMathVector ways[]{first, second, -first, -second};
  return std::ranges::none_of(
      ways, [&](const QORMathVector& way) { return hasMaterial(way, Beside) != hasMaterial(way, -Beside); });
}

// By how many pitches a wall may be narrower than its thread. A hole is drilled to the core, which is deepest on a pipe
// thread; a shaft may be turned to the middle of the flanks, for a thread that is rolled.
struct Allowance {
  double least, most;
};
constexpr Allowance OfHole{0.1, 2}, OfShaft{-0.1, 0.75};

bool IsThreadOffItsWall(const Feature* rge) {
  Feature* wall = WallBehind(Referent::Of(*rge), QORThreadCylinder);
  if (!wall || !ShapeOf(wall)->Is(Shape::Kind::Cylinder)) return false;
  const Thread thread = *ThreadOf(wall);
  const auto [least, most] = thread.internal ? OfHole : OfShaft;
  const double narrower = (thread.diameter - 2 * ShapeOf(wall)->radius) / thread.pitch;
  return narrower < least || narrower > most;
}

}  // namespace

bool IsOfImpossibleThread(const Feature& dimension, const Feature& drawing) {
  if (std::ranges::any_of(EndsOf(drawing), &IsEndOfThreadInNoWall)) return true;
  Feature* support = drawing.Find(dim::Designation) ? zeq::MainSupportOf(dimension) : nullptr;
  return support && std::ranges::any_of(RGEsOf(*support), &IsThreadOffItsWall);
}

}  // namespace host
