#include "constructed/OneFeature.h"

#include <algorithm>

#include "constructed/ConstructedStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The surfaces that a TTRS names, be it by their axis or median plane.
Features SurfacesNamedBy(Feature& ttrs) {
  Features surfaces;
  for (Feature* rge : RGEsOf(ttrs)) {
    const Feature* element = rge->Get(RGEElement);
    Feature* source = IntactTTRS(element ? SourceOfMiddle(*element) : nullptr);
    std::ranges::copy(source ? SurfacesNamedBy(*source) : Features{rge}, std::back_inserter(surfaces));
  }
  return surfaces;
}

auto IsAmong(Features surfaces) {
  return [surfaces = std::move(surfaces)](Feature* surface) {
    return std::ranges::any_of(surfaces, [&](Feature* other) {
      return surface == other || BySurface({surface, other}).size() == 1;
    });
  };
}

// Null where nothing stands on the face in that instance, or in the part itself.
Feature* NameOf(Feature& face, const QORDocument& document, const Feature* instance) {
  if (!instance) return FindRGE(document, face);
  for (const Feature* connector : face.PointedAtBy(connector::Element))
    if (connector->Get(connector::Instance) == instance && connector->Document() == &document)
      return FindRGE(document, *connector);
  return nullptr;
}

// The RGE of its surfaces, by all the names that anything has used for them. A plane that nothing has split is one
// face.
Features NamesOfSurfacesOf(Feature& support) {
  Features names = RGEsOf(support);
  for (const Feature* rge : RGEsOf(support)) {
    const Referent referent = Referent::Of(*rge);
    Feature* face = referent.IsLost() ? nullptr : referent.elements.front();
    if (!face || !face->Is(FaceType)) continue;
    if (ShapeOf(face)->Is(Shape::Kind::Plane) && !face->Get(element::Whole)) continue;
    for (Feature* piece : FacesOnSurfaceOf(*face))
      if (Feature* name = NameOf(*piece, *support.Document(), referent.instance);
          name && !std::ranges::count(names, name))
        names.push_back(name);
  }
  return names;
}

}  // namespace

bool LiesWithin(Feature* part, Feature* whole) {
  if (part == whole) return part;
  return IntactTTRS(part) && IntactTTRS(whole) &&
         std::ranges::all_of(SurfacesNamedBy(*part), IsAmong(SurfacesNamedBy(*whole)));
}

bool ShareSurface(Feature* a, Feature* b) {
  return IntactTTRS(a) && IntactTTRS(b) && std::ranges::any_of(SurfacesNamedBy(*a), IsAmong(SurfacesNamedBy(*b)));
}

bool AreOneFeature(Feature* a, Feature* b) { return LiesWithin(a, b) && LiesWithin(b, a); }

std::size_t CountSurfacesOf(const Feature& support) {
  if (!support.Get(ttrs::Composite)) return 1;
  std::size_t count = 0;
  for (const Feature* component : support.Items(TTRSComponents)) count += CountSurfacesOf(*component);
  return count;
}

Features HoldersOfSurfacesOf(Feature& support) {
  Features holders;
  for (const Feature* name : NamesOfSurfacesOf(support))
    std::ranges::copy(TTRSHolding(*name), std::back_inserter(holders));
  return holders;
}

}  // namespace host
