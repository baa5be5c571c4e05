#include "ttrs/RGEStore.h"

#include <algorithm>

#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Coplanar faces that don't touch are an interrupted plane; the halves of a round wall share no edge that is modelled.
bool ContinueEachOther(Feature* a, Feature* b) {
  const Shape first = *ShapeOf(a), second = *ShapeOf(b);
  if (!a->Is(FaceType) || !b->Is(FaceType) || !LieOnOneSurface(first, second)) return false;
  if (ShareAnEdge(*a, *b) || (a->Get(element::Whole) && a->Get(element::Whole) == b->Get(element::Whole))) return true;
  return !first.Is(Shape::Kind::Plane) && MakerOf(a) == MakerOf(b);
}

bool AreOnOneSurface(const Feature& a, const Feature& b) {
  const Referent first = Referent::Of(a), second = Referent::Of(b);
  return first.instance == second.instance && ContinueEachOther(first.elements.front(), second.elements.front());
}

// In the own axes of the face.
constexpr Attribute<std::vector<QORMathPoint2D>> LargestOutline{"LargestOutline"};

void NoteOutline(Feature& rge) {
  if (!HasLargestOutline(rge)) return;
  const Shape face = Referent::Of(rge).Shapes().front();
  std::vector<QORMathPoint2D> outline;
  for (const QORMathPoint& corner : face.corners) outline.push_back(face.frame.To2D(corner));
  rge.Set(LargestOutline, outline);
}

}  // namespace

const LateType RGEType{
    {.name = "QORRGE", .keys = {&RGEElement, &LargestOutline}, .update = NoteOutline, .incidental = true}};

// Outlines are convex.
bool HasLargestOutline(const Feature& rge) {
  const std::vector<Shape> shapes = Referent::Of(rge).Shapes();
  return shapes.size() == 1 && std::ranges::all_of(rge.Get(LargestOutline), [&](const QORMathPoint2D& corner) {
           return shapes.front().Holds(shapes.front().frame.To3D(corner));
         });
}

Referent Referent::Of(const Feature& rge) { return Behind(rge.Get(RGEElement)); }

Referent Referent::Behind(Feature* geometry) {
  Referent referent;
  if (geometry && geometry->Is(ConnectorType)) {
    referent.instance = geometry->Get(connector::Instance);
    geometry = referent.instance ? geometry->Get(connector::Element) : nullptr;
  }
  referent.elements = AsItIsNow(geometry);
  return referent;
}

std::vector<Shape> Referent::Shapes() const {
  const QORMathTransformation placement = PlacementOf(instance);
  std::vector<Shape> shapes;
  for (Feature* element : elements) shapes.push_back(placement * *ShapeOf(element));
  return shapes;
}

std::vector<Features> BySurface(const Features& rges) {
  std::vector<Features> surfaces;
  for (Feature* rge : rges) {
    const auto continued = std::ranges::find_if(surfaces, [&](const Features& surface) {
      return std::ranges::any_of(surface, [&](Feature* each) { return AreOnOneSurface(*each, *rge); });
    });
    (continued != surfaces.end() ? *continued : surfaces.emplace_back()).push_back(rge);
  }
  return surfaces;
}

}  // namespace host
