#include "drafting/PartEdges.h"

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "geometry/PartOutline.h"

namespace host {
namespace {

using Edges = std::vector<Segment2D>;

void AddPolygon(const Points& corners, const QORMathPlane& plane, Edges& edges) {
  for (std::size_t each = 0; each < corners.size(); ++each)
    edges.push_back({plane.To2D(corners[each]), plane.To2D(corners[(each + 1) % corners.size()])});
}

// What is round and seen from the side: its outline, and its ends.
void AddSilhouette(const Shape& face, const QORMathPlane& plane, Edges& edges) {
  const QORMathVector2D along = plane.To2D(face.Direction());
  if (!face.Direction().IsOrthogonal(plane.GetNormal())) return;
  const auto onRim = [&](double place, double side) {
    return plane.To2D(face.Axis().GetPoint(place)) + along.Turned(QORPI / 2) * (side * face.RadiusAt(place));
  };
  for (const double place : {0.0, face.length}) edges.push_back({onRim(place, -1), onRim(place, 1)});
  for (const double side : {-1, 1}) edges.push_back({onRim(0, side), onRim(face.length, side)});
}

}  // namespace

Edges EdgesAlong(const Feature& dimension) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  Edges edges;
  for (const Feature* end : EndsOf(dimension)) {
    Feature* element = end->Get(dimend::Element);
    for (const Shape& face : element ? FacesAround(*element) : std::vector<Shape>())
      if (!face.corners.empty())
        AddPolygon(face.corners, plane, edges);
      else if (face.Is(Shape::Kind::Cylinder) || face.Is(Shape::Kind::Cone))
        AddSilhouette(face, plane, edges);
  }
  const QORMathVector2D across = AlongLineOf(dimension).Turned(QORPI / 2);
  std::erase_if(edges, [&](const Segment2D& edge) {
    return QORIsNoLength(edge.Length()) || !QORIsNoLength((edge.to - edge.from) * across);
  });
  return edges;
}

}  // namespace host
