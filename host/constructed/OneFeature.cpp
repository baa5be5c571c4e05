#include "constructed/OneFeature.h"

#include <algorithm>
#include <functional>
#include <set>

#include "constructed/ConstructedStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Of an RGE that is an axis or median plane: that of which it is one.
Feature* SourceBehind(const Feature* rge) {
  const Feature* element = rge->Get(RGEElement);
  return IntactTTRS(element ? SourceOfMiddle(*element) : nullptr);
}

// The surfaces that a TTRS names, be it by their axis or median plane.
Features SurfacesNamedBy(Feature& ttrs) {
  Features surfaces;
  for (Feature* rge : RGEsOf(ttrs)) {
    Feature* source = SourceBehind(rge);
    std::ranges::copy(source ? SurfacesNamedBy(*source) : Features{rge}, std::back_inserter(surfaces));
  }
  return surfaces;
}

// A body that stands on another one with all of a face has no surface of its own there.
bool StandsOn(const Feature& face, const Feature& other) {
  const Shape shape = *ShapeOf(&face), ground = *ShapeOf(&other);
  return AreFacing(shape, ground) && AreCoplanar(shape, ground) &&
         std::ranges::all_of(shape.Boundary(), [&](const QORMathPoint& corner) { return ground.Holds(corner); });
}

bool MeetAllOver(const Feature& face, const Feature& other) { return StandsOn(face, other) || StandsOn(other, face); }

bool AreOneSurface(Feature* a, Feature* b) {
  if (a == b || BySurface({a, b}).size() == 1) return true;
  const Referent first = Referent::Of(*a), second = Referent::Of(*b);
  return first.instance == second.instance && first.elements.front()->Is(FaceType) &&
         second.elements.front()->Is(FaceType) && MeetAllOver(*first.elements.front(), *second.elements.front());
}

// The members may be RGE: so they are of bores that have left the axis they had in common.
bool IsThere(Feature* member) { return member && !HasLostGeometry(*member); }

auto IsAmong(Features surfaces) {
  return [surfaces = std::move(surfaces)](Feature* surface) {
    return std::ranges::any_of(surfaces, std::bind_front(AreOneSurface, surface));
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

// Null where nothing has used it.
Features NamesOfMiddlesOf(const Feature& surface) {
  Features names;
  for (const Feature* holder : TTRSHolding(surface))
    for (const Feature* geometry : holder->PointedAtBy(constructed::Source))
      if (SourceOfMiddle(*geometry) == holder) names.push_back(FindRGE(*surface.Document(), *geometry));
  return names;
}

Features FacesMeetingAllOf(Feature& face) {
  Features meeting;
  std::set<const Feature*> makers;
  for (const Body& body : BodiesOn(face))
    if (const Feature* maker = MakerOf(body.element); makers.insert(maker).second)
      std::ranges::copy_if(FacesOf(*maker), std::back_inserter(meeting),
                           [&](const Feature* each) { return MeetAllOver(face, *each); });
  return meeting;
}

// A plane that nothing has split is one face.
Features NamesOfPiecesOf(const Feature& surface) {
  const Referent referent = Referent::Of(surface);
  Feature* face = referent.IsLost() ? nullptr : referent.elements.front();
  if (!face || !face->Is(FaceType)) return {};
  const bool isWhole = ShapeOf(face)->Is(Shape::Kind::Plane) && !face->Get(element::Whole);
  Features names = isWhole ? Features() : FacesOnSurfaceOf(*face);
  std::ranges::copy(FacesMeetingAllOf(*face), std::back_inserter(names));
  for (Feature*& piece : names) piece = NameOf(*piece, *surface.Document(), referent.instance);
  return names;
}

// The RGE of its surfaces, by all the names that anything has used for them.
Features NamesOfSurfacesOf(Feature& support) {
  Features names = RGEsOf(support);
  const auto add = [&](const Features& others) {
    for (Feature* name : others)
      if (name && !std::ranges::count(names, name)) names.push_back(name);
  };
  add(SurfacesNamedBy(support));
  for (const Feature* name : Features(names)) add(NamesOfPiecesOf(*name));
  for (const Feature* name : Features(names)) add(NamesOfMiddlesOf(*name));
  return names;
}

}  // namespace

bool IsMiddle(Feature& ttrs) {
  const Features rges = RGEsOf(ttrs);
  return !rges.empty() && std::ranges::all_of(rges, &SourceBehind);
}

bool LiesWithin(Feature* part, Feature* whole) {
  if (part == whole) return part;
  return IsThere(part) && IsThere(whole) &&
         std::ranges::all_of(SurfacesNamedBy(*part), IsAmong(SurfacesNamedBy(*whole)));
}

bool ShareSurface(Feature* a, Feature* b) {
  return IsThere(a) && IsThere(b) && std::ranges::any_of(SurfacesNamedBy(*a), IsAmong(SurfacesNamedBy(*b)));
}

bool AreOneFeature(Feature* a, Feature* b) { return LiesWithin(a, b) && LiesWithin(b, a); }

Features HoldersOfSurfacesOf(Feature& support) {
  Features holders;
  for (const Feature* name : NamesOfSurfacesOf(support))
    std::ranges::copy(TTRSHolding(*name), std::back_inserter(holders));
  return holders;
}

}  // namespace host
