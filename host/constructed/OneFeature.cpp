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

// Each instance of a part has threads of its own, which were constructed in the product.
bool AreOneThread(const Feature& a, const Feature& b) {
  return IsOfThread(a) && IsOfThread(b) && a.Get(constructed::Code) == b.Get(constructed::Code) &&
         AreOneFeature(a.Get(constructed::Source), b.Get(constructed::Source), Scope::Part);
}

bool AreOneSurface(Feature* a, Feature* b, Scope scope) {
  if (a == b) return true;
  const Referent first = Referent::Of(*a), second = Referent::Of(*b);
  if (scope == Scope::Instance && first.instance != second.instance) return false;
  Feature &element = *first.elements.front(), &other = *second.elements.front();
  if (&element == &other || (scope == Scope::Part && AreOneThread(element, other))) return true;
  return element.Is(FaceType) && other.Is(FaceType) && element.Document() == other.Document() &&
         (ContinueEachOther(element, other) || MeetAllOver(element, other));
}

// The members may be RGE: so they are of bores that have left the axis they had in common.
bool IsThere(Feature* member) { return member && !HasLostGeometry(*member); }

auto IsAmong(Features surfaces, Scope scope) {
  return [surfaces = std::move(surfaces), scope](Feature* surface) {
    return std::ranges::any_of(surfaces, [&](Feature* each) { return AreOneSurface(surface, each, scope); });
  };
}

// What reaches from one instance to another is no feature of their part.
bool LieInOneInstance(const Features& surfaces) {
  const auto instanceOf = [](const Feature* surface) { return InstanceHolding({surface->Get(RGEElement)}); };
  return std::ranges::all_of(surfaces,
                             [&](const Feature* each) { return instanceOf(each) == instanceOf(surfaces.front()); });
}

Features AppearancesOfThread(const Feature& geometry) {
  Feature* source = IntactTTRS(geometry.Get(constructed::Source));
  Features threads;
  for (const Feature* holder : source ? HoldersOfSurfacesOf(*source, Scope::Part) : Features())
    std::ranges::copy_if(holder->PointedAtBy(constructed::Source), std::back_inserter(threads),
                         [&](const Feature* each) { return AreOneThread(*each, geometry); });
  return threads;
}

// The element in that instance, or in all that the document has of its part; itself without an instance.
Features Appearances(Feature& element, const QORDocument& document, const Feature* instance, Scope scope) {
  if (!instance)
    return scope == Scope::Part && element.Is(ConstructedType) ? AppearancesOfThread(element) : Features{&element};
  Features connectors = element.PointedAtBy(connector::Element);
  std::erase_if(connectors, [&](const Feature* each) {
    return each->Document() != &document || (scope == Scope::Instance && each->Get(connector::Instance) != instance);
  });
  return connectors;
}

// Null where nothing has used one.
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

// Itself among them. A plane that nothing has split is one face.
Features PiecesBeside(Feature& element) {
  if (!element.Is(FaceType)) return {&element};
  const bool isWhole = ShapeOf(&element)->Is(Shape::Kind::Plane) && !element.Get(element::Whole);
  Features pieces = isWhole ? Features{&element} : FacesOnSurfaceOf(element);
  std::ranges::copy(FacesMeetingAllOf(element), std::back_inserter(pieces));
  return pieces;
}

// Null where nothing has used one.
Features NamesOfPiecesOf(const Feature& surface, Scope scope) {
  const Referent referent = Referent::Of(surface);
  const QORDocument& document = *surface.Document();
  Features names;
  for (Feature* piece : referent.IsLost() ? Features() : PiecesBeside(*referent.elements.front()))
    for (const Feature* shown : Appearances(*piece, document, referent.instance, scope))
      names.push_back(FindRGE(document, *shown));
  return names;
}

// The RGE of its surfaces, by all the names that anything has used for them.
Features NamesOfSurfacesOf(Feature& support, Scope scope) {
  Features names = RGEsOf(support);
  const auto add = [&](const Features& others) {
    for (Feature* name : others)
      if (name && !std::ranges::count(names, name)) names.push_back(name);
  };
  add(SurfacesNamedBy(support));
  for (const Feature* name : Features(names)) add(NamesOfPiecesOf(*name, scope));
  for (const Feature* name : Features(names)) add(NamesOfMiddlesOf(*name));
  return names;
}

}  // namespace

bool IsMiddle(Feature& ttrs) {
  const Features rges = RGEsOf(ttrs);
  return !rges.empty() && std::ranges::all_of(rges, &SourceBehind);
}

bool LiesWithin(Feature* part, Feature* whole, Scope scope) {
  if (part == whole) return part;
  if (!IsThere(part) || !IsThere(whole)) return false;
  const Features own = SurfacesNamedBy(*part), all = SurfacesNamedBy(*whole);
  if (scope == Scope::Part && !(LieInOneInstance(own) && LieInOneInstance(all))) scope = Scope::Instance;
  return std::ranges::all_of(own, IsAmong(all, scope));
}

bool ShareSurface(Feature* a, Feature* b, Scope scope) {
  return IsThere(a) && IsThere(b) && std::ranges::any_of(SurfacesNamedBy(*a), IsAmong(SurfacesNamedBy(*b), scope));
}

bool AreOneFeature(Feature* a, Feature* b, Scope scope) { return LiesWithin(a, b, scope) && LiesWithin(b, a, scope); }

Features HoldersOfSurfacesOf(Feature& support, Scope scope) {
  Features holders;
  for (const Feature* name : NamesOfSurfacesOf(support, scope))
    std::ranges::copy(TTRSHolding(*name), std::back_inserter(holders));
  return holders;
}

}  // namespace host
