#include "constructed/OneFeature.h"

#include <algorithm>
#include <set>

#include "constructed/ConstructedStore.h"
#include "geometry/Body.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "model/Document.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using Surfaces = std::vector<Referent>;
using Origin = Feature* (*)(const Feature& geometry);

// The surfaces that a TTRS names, also by something that was made from them: as a rule, their axis or median plane. The
// part may have made the axis, and a product show it. A face that the TTRS holds many times comes once.
Surfaces SurfacesNamedBy(Feature& ttrs, Origin originOf = &SourceOfMiddle) {
  Surfaces surfaces;
  std::set<const Feature*> known;
  for (const Feature* rge : RGEsOf(ttrs)) {
    if (!known.insert(rge).second) continue;
    Referent named = Referent::Of(*rge);
    Feature* origin = named.IsLost() ? nullptr : IntactTTRS(originOf(*named.elements.front()));
    if (!origin) surfaces.push_back(std::move(named));
    for (Referent& surface : origin ? SurfacesNamedBy(*origin, originOf) : Surfaces()) {
      if (named.instance)
        surface.instance = surface.instance ? InstanceWithin(*named.instance, *surface.instance) : named.instance;
      surfaces.push_back(std::move(surface));
    }
  }
  return surfaces;
}

bool IsThread(const Feature& geometry) { return geometry.Get(constructed::Code) == QORThreadCylinder; }

// What gives the geometry its place: for a thread, the wall into which it is cut. A shaft that goes on beyond its
// thread as a seat gives the thread no place; a short run-out is no seat.
Feature* GivingPlaceTo(const Feature& geometry) {
  constexpr double LongestRunOut = 3;  // in pitches
  if (!IsThread(geometry)) return SourceOfMiddle(geometry);
  Feature* wall = geometry.Get(constructed::Source);
  const Members members = MembersOf(wall);
  const Shape thread = *ShapeOf(&geometry);
  const double beyond = members.empty() ? 0 : members.front().length - thread.length;
  return thread.hollow || beyond < LongestRunOut * geometry.Get(DeclaredPitch) + Resolution ? wall : nullptr;
}

// Whether a body stands with all of the face on the other one, and so has no surface of its own there.
bool StandsOn(const Feature& face, const Feature& other) {
  const Shape shape = *ShapeOf(&face), ground = *ShapeOf(&other);
  return AreFacing(shape, ground) && AreCoplanar(shape, ground) &&
         std::ranges::all_of(shape.Boundary(), [&](const QORMathPoint& corner) { return ground.Holds(corner); });
}

// Whether the face is the floor of a hole: where a hole goes through, there is no material behind its end.
bool IsFloor(Feature& face) {
  constexpr double WithinEdge = 0.999, Behind = 10 * Resolution;
  if (!IsCutOut(face)) return false;
  const Shape shape = *ShapeOf(&face);
  const QORMathPoint middle = shape.Centre(), beside = middle + (shape.Boundary().front() - middle) * WithinEdge;
  return HaveMaterialAt(BodiesIn(*face.Ancestor(PartType)), beside - shape.Direction() * Behind);
}

// The floor of a hole may lie on a face behind it, too, but is a surface of its own.
bool MeetAllOver(Feature& face, Feature& other) {
  return (StandsOn(face, other) || StandsOn(other, face)) && !IsFloor(face) && !IsFloor(other);
}

bool AreOneSurface(const Referent& a, const Referent& b) {
  if (a.instance != b.instance) return false;
  Feature &element = *a.elements.front(), &other = *b.elements.front();
  if (&element == &other) return true;
  return element.Is(FaceType) && other.Is(FaceType) && element.Document() == other.Document() &&
         (ContinueEachOther(element, other) || MeetAllOver(element, other));
}

// The member may be an RGE: bores that have left their common axis have such members.
bool IsThere(Feature* member) { return member && !HasLostGeometry(*member); }

auto IsAmong(Surfaces surfaces) {
  return [surfaces = std::move(surfaces)](const Referent& surface) {
    return std::ranges::any_of(surfaces, [&](const Referent& each) { return AreOneSurface(surface, each); });
  };
}

// The faces that meet in an edge or a corner.
Features FacesAt(const Feature& element) {
  Features faces;
  for (Feature* face : element.Items(element::Faces)) std::ranges::copy(AsItIsNow(face), std::back_inserter(faces));
  return faces;
}

// The surfaces that give the TTRS its place. The rim of a hole lies where the wall does.
Surfaces Located(Feature& ttrs) {
  Surfaces located = SurfacesNamedBy(ttrs, &GivingPlaceTo);
  for (Referent& each : located)
    if (each.elements.front()->Is(EdgeType) && ShapeOf(each.elements.front())->Is(Shape::Kind::Circle))
      for (Feature* face : FacesAt(*each.elements.front()))
        if (ShapeOf(face)->Is(Shape::Kind::Cylinder)) each.elements = {face};
  return located;
}

// The RGE that name the element in that instance; without an instance, in its part.
Features NamesOf(Feature& element, const Feature* instance) {
  Features shown = instance ? element.PointedAtBy(connector::Element) : Features{&element};
  if (instance) std::erase_if(shown, [&](const Feature* each) { return each->Get(connector::Instance) != instance; });
  Features names;
  for (const Feature* each : shown) names.push_back(FindRGE(*each->Document(), *each));
  std::erase(names, nullptr);
  return names;
}

// The RGE names a surface: the axes and median planes that were constructed on that, or together with it.
Features MiddlesOn(const Feature* rge) {
  Features middles;
  for (const Feature* holder : rge ? TTRSHolding(*rge) : Features()) {
    Features made = holder->PointedAtBy(constructed::Source);
    if (const Feature* thread = Feature::Of(holder->Father(), ConstructedType))
      std::ranges::copy(thread->Items(constructed::Pieces), std::back_inserter(made));
    std::ranges::copy_if(made, std::back_inserter(middles),
                         [&](const Feature* each) { return SourceOfMiddle(*each) == holder; });
  }
  return middles;
}

Features FacesMeetingAllOf(Feature& face) {
  Features meeting;
  std::set<const Feature*> makers;
  for (const Body& body : BodiesOn(face))
    if (const Feature* maker = MakerOf(body.element); makers.insert(maker).second)
      std::ranges::copy_if(FacesOf(*maker), std::back_inserter(meeting),
                           [&](Feature* each) { return MeetAllOver(face, *each); });
  return meeting;
}

// All pieces of the surface on which the element lies, with the face from which they were split. A plane that nothing
// has split is one face.
Features PiecesBeside(Feature& element) {
  if (!element.Is(FaceType)) return {&element};
  const bool isWhole = ShapeOf(&element)->Is(Shape::Kind::Plane) && !element.Get(element::Whole);
  Features pieces = isWhole ? Features{&element} : FacesOnSurfaceOf(element);
  if (element.Get(element::Whole)) pieces.push_back(element.Get(element::Whole));
  std::ranges::copy(FacesMeetingAllOf(element), std::back_inserter(pieces));
  return pieces;
}

// All RGE that name a surface of the support: by the face itself, a piece of that, its axis or its median plane.
Features NamesOfSurfacesOf(Feature& support) {
  Features names = RGEsOf(support);
  const auto add = [&](const Features& others) {
    for (Feature* name : others)
      if (!std::ranges::count(names, name)) names.push_back(name);
  };
  for (const Referent& surface : SurfacesNamedBy(support))
    for (Feature* piece : surface.IsLost() ? Features() : PiecesBeside(*surface.elements.front())) {
      add(NamesOf(*piece, surface.instance));
      if (!surface.instance) continue;
      for (Feature* middle : MiddlesOn(FindRGE(*piece->Document(), *piece))) add(NamesOf(*middle, surface.instance));
    }
  for (const Feature* name : Features(names))
    for (Feature* middle : MiddlesOn(name)) add(NamesOf(*middle, nullptr));
  return names;
}

void AddHoldersOf(const Features& elements, const Feature* instance, Features& holders) {
  for (Feature* element : elements)
    for (const Feature* name : NamesOf(*element, instance))
      std::ranges::copy(TTRSHolding(*name), std::back_inserter(holders));
}

// The faces of a support or, for an edge or a corner, those beside it; for a thread, the wall into which it is cut.
struct PlaceOfSupport {
  Features faces;
  const Feature* instance;
  bool isUnderThread;
};
std::vector<PlaceOfSupport> PlacesOf(Feature& support) {
  const bool holdsThread = HoldsThread(support);
  std::vector<PlaceOfSupport> places;
  for (const Referent& surface : SurfacesNamedBy(support, holdsThread ? &GivingPlaceTo : &SourceOfMiddle)) {
    if (surface.IsLost()) continue;
    Feature& element = *surface.elements.front();
    Features faces = FacesAt(element);
    if (faces.empty()) faces = holdsThread ? PiecesBeside(element) : Features{&element};
    if (!faces.empty()) places.push_back({std::move(faces), surface.instance, holdsThread});
  }
  return places;
}

}  // namespace

bool IsMiddle(Feature& ttrs) {
  const Features rges = RGEsOf(ttrs);
  return !rges.empty() && std::ranges::all_of(rges, [](const Feature* rge) {
    const Referent named = Referent::Of(*rge);
    return !named.IsLost() && IntactTTRS(SourceOfMiddle(*named.elements.front()));
  });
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

bool HasPlaceWithin(Feature* part, Feature* whole) {
  return IsThere(part) && IsThere(whole) && std::ranges::all_of(Located(*part), IsAmong(Located(*whole)));
}

bool HaveOnePlace(Feature* a, Feature* b) { return HasPlaceWithin(a, b) && HasPlaceWithin(b, a); }

bool HoldsThread(Feature& ttrs) {
  return std::ranges::any_of(SurfacesNamedBy(ttrs),
                             [](const Referent& each) { return !each.IsLost() && IsThread(*each.elements.front()); });
}

Features HoldersWithThreads(Feature& support) {
  Features holders;
  for (const Feature* name : NamesOfSurfacesOf(support))
    std::ranges::copy(TTRSHolding(*name), std::back_inserter(holders));
  const auto addThreadsOn = [&](const Features& walls, const Feature* instance) {
    for (const Feature* wall : walls)
      for (Feature* thread : wall->PointedAtBy(constructed::Source))
        if (IsThread(*thread)) AddHoldersOf({thread}, instance, holders);
  };
  addThreadsOn(Features(holders), nullptr);
  for (const auto& [faces, instance, isUnderThread] : PlacesOf(support)) {
    if (isUnderThread) AddHoldersOf(faces, instance, holders);
    // The part may have made the thread.
    for (const Feature* face : instance ? faces : Features())
      if (const Feature* own = FindRGE(*face->Document(), *face)) addThreadsOn(TTRSHolding(*own), instance);
  }
  return holders;
}

}  // namespace host
