#include "ttrs/SeenFace.h"

#include <algorithm>
#include <map>
#include <set>

#include "component/Session.h"
#include "geometry/ProductStore.h"
#include "geometry/SeenPlace.h"
#include "model/Settling.h"
#include "model/Watcher.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Those of its connectors in products too.
Features RGEsOn(const Feature& geometry) {
  Features rges;
  for (const Feature::Pointer& pointer : geometry.Pointers(RGEElement.name))
    if (pointer.key == &RGEElement)
      rges.push_back(pointer.from);
    else if (pointer.key == &connector::Element)
      std::ranges::copy(RGEsOn(*pointer.from), std::back_inserter(rges));
  return rges;
}

// A face hears from the bodies that it has noted. Of a new one it is told here.
class BodyIndex : Watcher {
public:
  const Bodies& On(Feature& face) {
    const auto [found, isNew] = faces_.try_emplace(&face);
    const Feature* part = isNew && face.Is(FaceType) && ShapeOf(&face) ? face.Ancestor(PartType) : nullptr;
    if (!part) return found->second;
    std::ranges::copy_if(Of(*part), std::back_inserter(found->second),
                         [&](const Body& each) { return each.Meets(face); });
    return found->second;
  }

private:
  const Bodies& Of(const Feature& part) {
    const auto [found, isNew] = parts_.try_emplace(&part);
    if (isNew)
      for (Feature* face : AllFacesOf(part))
        if (const auto body = Body::Of(*face)) found->second.push_back(*body);
    return found->second;
  }

  void Changed(Feature& feature) override {
    if (!feature.Is(FaceType)) return;
    Forget();
    changed_.insert(&feature);
    AfterUpdate([] { InSession<BodyIndex>().TellFaces(); });
  }
  void Settled() override {}
  void Closing() override {
    Forget();
    std::erase_if(changed_, [](const Feature* each) { return each->IsNull(); });
  }

  void Forget() {
    parts_.clear();
    faces_.clear();
  }

  void TellFaces() {
    std::map<const Feature*, Bodies> changed;
    for (Feature* face : std::exchange(changed_, {}))
      if (const Feature* part = face->Ancestor(PartType))
        if (const auto body = Body::Of(*face)) changed[part].push_back(*body);
    for (const auto& [part, bodies] : changed)
      for (Feature* face : AllFacesOf(*part)) TellFace(*face, bodies);
  }

  // What holds on its edges and corners asks which side of the face is seen there.
  static void TellFace(Feature& face, const Bodies& changed) {
    Feature& whole = WholeOf(face);
    Features rges = RGEsOn(face);
    if (&whole != &face) std::ranges::copy(RGEsOn(whole), std::back_inserter(rges));
    for (const Feature* edge : whole.PointedAtBy(element::Faces))
      std::ranges::copy(RGEsOn(*edge), std::back_inserter(rges));
    if (rges.empty()) return;
    for (const Body& body : changed)
      if (body.Meets(face))
        for (Feature* rge : rges)
          if (std::ranges::count(rge->Items(BodiesOnFace), body.element) == 0) rge->SetUpToDate(false);
  }

  std::map<const Feature*, Bodies> parts_, faces_;
  std::set<Feature*> changed_;
};

}  // namespace

void FollowBodies(Feature& rge) {
  Features elements;
  for (Feature* element : Referent::Of(rge).elements)
    std::ranges::transform(BodiesAt(*element), std::back_inserter(elements), &Body::element);
  rge.Set(BodiesOnFace, elements);
}

const Bodies& BodiesOn(Feature& face) { return InSession<BodyIndex>().On(face); }

Bodies BodiesAt(Feature& element) {
  Bodies bodies = BodiesOn(element);
  for (Feature* face : element.Items(element::Faces)) std::ranges::copy(BodiesOn(*face), std::back_inserter(bodies));
  return bodies;
}

QORMathPoint SeenNear(Feature& face, const QORMathPoint& point, const QORMathPlane& view) {
  const Bodies& bodies = BodiesOn(face);
  return bodies.empty() ? point : SeenNear(*ShapeOf(&face), bodies, point, view);
}

QORMathPoint SeenClearly(Feature& face, const QORMathPoint& point, const QORMathPlane& view) {
  const Bodies& bodies = BodiesOn(face);
  return bodies.empty() ? point : SeenClearly(*ShapeOf(&face), bodies, point, view);
}

QORMathPoint OffOutline(Feature& face, const QORMathPoint& point) {
  return face.Is(FaceType) ? OffOutline(*ShapeOf(&face), BodiesOn(face), point) : point;
}

Shape FaceSeenAt(Feature& face, const QORMathPoint& point) {
  Shape shape = face.Get(element::Geometry);
  const QORMathPlane& own = shape.frame;
  // An edge on the rim of a body may run on beside that: it doesn't count that the face ends there too.
  const Shape endless = Shape::Disc(own, QORMathInfinite);
  if (shape.Is(Shape::Kind::Plane) && CoverAt(endless, BodiesOn(face), point))
    shape.frame = {own.GetOrigin(), own.GetSecondDirection(), own.GetFirstDirection()};
  return shape;
}

}  // namespace host
