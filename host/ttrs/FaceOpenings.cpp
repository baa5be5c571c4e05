/*
 * Finds what is cut into a planar face or stands on it, and keeps the answers for the session, by
 * part and by face. FollowOpenings makes the openings inputs of an RGE, which then hears when they
 * change. An opening that is new to a face can't be heard that way, so OpeningIndex watches the
 * faces and sets the RGEs concerned out of date itself. A change to a face empties both caches at
 * once, while the telling waits until after the update.
 */
#include "ttrs/FaceOpenings.h"

#include <algorithm>
#include <map>
#include <set>

#include "component/Session.h"
#include "geometry/Openings.h"
#include "geometry/ProductStore.h"
#include "model/Settling.h"
#include "model/Watcher.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Those of its connectors in products too.
Features RGEsOn(const Feature& geometry) {
  Features rges;
  // The lookup goes by name alone, so the key has to tell an RGE from a connector.
  for (const Feature::Pointer& pointer : geometry.Pointers(RGEElement.name))
    if (pointer.key == &RGEElement)
      rges.push_back(pointer.from);
    else if (pointer.key == &connector::Element)
      std::ranges::copy(RGEsOn(*pointer.from), std::back_inserter(rges));
  return rges;
}

// A face hears from the openings that it has. Of a new one it is told here.
class OpeningIndex : Watcher {
public:
  struct Openings {
    Features elements;
    std::vector<Shape> shapes;
  };

  // The entry is made before anything is computed, so a face that isn't planar keeps its empty
  // result and isn't examined again until Forget. The reference that is returned ends there too.
  const Openings& In(const Feature& face) {
    const auto [found, isNew] = faces_.try_emplace(&face);
    const std::optional<Shape> shape = isNew && face.Is(FaceType) ? ShapeOf(&face) : std::nullopt;
    const Feature* part = shape && shape->Is(Shape::Kind::Plane) ? face.Ancestor(PartType) : nullptr;
    if (!part) return found->second;
    for (Feature* element : Of(*part))
      if (const auto opening = OpeningIn(*shape, *element)) {
        found->second.elements.push_back(element);
        found->second.shapes.push_back(*opening);
      }
    return found->second;
  }

private:
  const Features& Of(const Feature& part) {
    const auto [found, isNew] = parts_.try_emplace(&part);
    if (isNew) found->second = OpeningsOfPart(part);
    return found->second;
  }

  void Changed(Feature& feature) override {
    if (!feature.Is(FaceType)) return;
    Forget();
    changed_.insert(&feature);
    // Several changes in one update each ask for this; the first call takes all the faces and the
    // later ones find none.
    AfterUpdate([] { InSession<OpeningIndex>().TellFaces(); });
  }
  void Settled() override {}
  void Closing() override {
    Forget();
    // TellFaces dereferences what stays here, so what has become null must go.
    std::erase_if(changed_, [](const Feature* each) { return each->IsNull(); });
  }

  void Forget() {
    parts_.clear();
    faces_.clear();
  }

  void TellFaces() {
    std::map<const Feature*, Features> changed;
    for (Feature* face : std::exchange(changed_, {}))
      if (const Feature* part = face->Ancestor(PartType); part && IsOpening(*face)) changed[part].push_back(face);
    for (const auto& [part, openings] : changed)
      for (Feature* face : AllFacesOf(*part)) TellFace(*face, openings);
  }

  static void TellFace(Feature& face, const Features& openings) {
    Features rges = RGEsOn(face);
    // An RGE may name the whole face instead of this piece of it.
    if (&WholeOf(face) != &face) std::ranges::copy(RGEsOn(WholeOf(face)), std::back_inserter(rges));
    if (rges.empty()) return;
    const Shape shape = *ShapeOf(&face);
    // An RGE that already lists the opening hears from it as an input; only one that lacks it is
    // set out of date.
    for (Feature* opening : openings)
      if (OpeningIn(shape, *opening))
        for (Feature* rge : rges)
          if (std::ranges::count(rge->Items(FaceOpenings), opening) == 0) rge->SetUpToDate(false);
  }

  std::map<const Feature*, Features> parts_;
  std::map<const Feature*, Openings> faces_;
  std::set<Feature*> changed_;
};

}  // namespace

void FollowOpenings(Feature& rge) {
  Features openings;
  for (const Feature* face : Referent::Of(rge).elements)
    std::ranges::copy(InSession<OpeningIndex>().In(*face).elements, std::back_inserter(openings));
  // The list is replaced as a whole, so openings that no longer apply drop out of the inputs.
  rge.Set(FaceOpenings, openings);
}

const std::vector<Shape>& OpeningsIn(const Feature& face) { return InSession<OpeningIndex>().In(face).shapes; }

QORMathPoint BesideOpenings(const Feature& face, const QORMathPoint& point) {
  const std::vector<Shape>& openings = OpeningsIn(face);
  // In finds openings only for a face with a shape, so ShapeOf can be dereferenced once there are
  // some.
  return openings.empty() ? point : BesideOpenings(*ShapeOf(&face), openings, point);
}

Shape FaceSeenAt(const Feature& face, const QORMathPoint& point) {
  const Shape shape = face.Get(element::Geometry);
  for (const Shape& opening : OpeningsIn(face))
    if (AreFacing(opening, shape) && opening.Holds(point)) return opening;
  return shape;
}

}  // namespace host
