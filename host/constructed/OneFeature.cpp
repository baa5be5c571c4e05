#include "constructed/OneFeature.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "component/Session.h"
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

// The surfaces that a TTRS names, be it by something that was made from them: as a rule, their axis or median plane. A
// part may have made that, and a product show it. The face from which hundreds of depths are measured comes once.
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

// A tap follows its hole. A shaft reaches beyond its thread with a seat of its own, unless that is just the run-out.
Feature* GivingPlaceTo(const Feature& geometry) {
  constexpr double LongestRunOut = 3;  // in pitches
  if (!IsThread(geometry)) return SourceOfMiddle(geometry);
  Feature* wall = geometry.Get(constructed::Source);
  const Members members = MembersOf(wall);
  const Shape thread = *ShapeOf(&geometry);
  const double beyond = members.empty() ? 0 : members.front().length - thread.length;
  return thread.hollow || beyond < LongestRunOut * geometry.Get(DeclaredPitch) + Resolution ? wall : nullptr;
}

// A body that stands on another one with all of a face has no surface of its own there.
bool StandsOn(const Feature& face, const Feature& other) {
  const Shape shape = *ShapeOf(&face), ground = *ShapeOf(&other);
  return AreFacing(shape, ground) && AreCoplanar(shape, ground) &&
         std::ranges::all_of(shape.Boundary(), [&](const QORMathPoint& corner) { return ground.Holds(corner); });
}

// Where a hole goes through, there is no material behind its end.
bool IsFloor(Feature& face) {
  constexpr double WithinEdge = 0.999, Behind = 10 * Resolution;
  if (!IsCutOut(face)) return false;
  const Shape shape = *ShapeOf(&face);
  const QORMathPoint middle = shape.Centre(), beside = middle + (shape.Boundary().front() - middle) * WithinEdge;
  return HaveMaterialAt(BodiesIn(*face.Ancestor(PartType)), beside - shape.Direction() * Behind);
}

// The floor of a hole and a face behind it may be level, too.
bool MeetAllOver(Feature& face, Feature& other) {
  return (StandsOn(face, other) || StandsOn(other, face)) && !IsFloor(face) && !IsFloor(other);
}

// Each instance of a part has threads of its own, which were constructed in the product.
bool AreOneThread(const Feature& a, const Feature& b) {
  return IsOfThread(a) && IsOfThread(b) && a.Get(constructed::Code) == b.Get(constructed::Code) &&
         AreOneFeature(a.Get(constructed::Source), b.Get(constructed::Source), Scope::Part);
}

bool AreOneSurface(const Referent& a, const Referent& b, Scope scope) {
  if (a.instance != b.instance) return false;
  Feature &element = *a.elements.front(), &other = *b.elements.front();
  if (&element == &other || (scope == Scope::Part && AreOneThread(element, other))) return true;
  return element.Is(FaceType) && other.Is(FaceType) && element.Document() == other.Document() &&
         (ContinueEachOther(element, other) || MeetAllOver(element, other));
}

// The members may be RGE: so they are of bores that have left the axis they had in common.
bool IsThere(Feature* member) { return member && !HasLostGeometry(*member); }

auto IsAmong(const Surfaces& surfaces, Scope scope) {
  return [&surfaces, scope](const Referent& surface) {
    return std::ranges::any_of(surfaces, [&](const Referent& each) { return AreOneSurface(surface, each, scope); });
  };
}

// The part or assembly that holds all of it.
const QORDocument& ModelHolding(Feature& ttrs) {
  const Feature* instance = InstanceHolding({&ttrs});
  return *(instance ? instance->Get(product::Reference) : &ttrs)->Document();
}

// As that model names them, in whichever of its instances they lie.
Surfaces Within(const QORDocument& model, Surfaces surfaces) {
  for (Referent& each : surfaces) each.instance = InstanceIn(model, each.instance);
  return surfaces;
}

struct Named {
  Feature& ttrs;
  Surfaces surfaces;
};

bool LieWithin(const Named& own, const Named& all, Scope scope) {
  const QORDocument* model = scope == Scope::Part ? &ModelHolding(own.ttrs) : nullptr;
  if (!model || model != &ModelHolding(all.ttrs))
    return std::ranges::all_of(own.surfaces, IsAmong(all.surfaces, Scope::Instance));
  const Surfaces others = Within(*model, all.surfaces);
  return std::ranges::all_of(Within(*model, own.surfaces), IsAmong(others, scope));
}

bool AreOne(const Named& a, const Named& b, Scope scope) { return LieWithin(a, b, scope) && LieWithin(b, a, scope); }

// Of an edge or a corner: the faces that meet there.
Features FacesAt(const Feature& element) {
  Features faces;
  for (Feature* face : element.Items(element::Faces)) std::ranges::copy(AsItIsNow(face), std::back_inserter(faces));
  return faces;
}

// What lies somewhere, or gives others their place there: a rim does so where its wall does.
Surfaces Located(Feature& ttrs) {
  Surfaces located = SurfacesNamedBy(ttrs, &GivingPlaceTo);
  for (Referent& each : located)
    if (each.elements.front()->Is(EdgeType) && ShapeOf(each.elements.front())->Is(Shape::Kind::Circle))
      for (Feature* face : FacesAt(*each.elements.front()))
        if (ShapeOf(face)->Is(Shape::Kind::Cylinder)) each.elements = {face};
  return located;
}

// Of a part: the edges and corners that anything names. There are few, however many it has.
class NamedEdges {
public:
  const Features& Of(const QORDocument& part) {
    if (std::exchange(clock_, Feature::Clock()) != Feature::Clock()) edges_.clear();
    const auto [found, isNew] = edges_.try_emplace(&part);
    if (isNew)
      for (const LateType* type : {&EdgeType, &VertexType})
        std::ranges::copy_if(part.FeaturesOfType(*type), std::back_inserter(found->second),
                             [](const Feature* each) { return !each->Pointers(RGEElement.name).empty(); });
    return found->second;
  }

private:
  std::uint64_t clock_ = 0;
  std::map<const QORDocument*, Features> edges_;
};

bool HaveCommon(const Features& some, const Features& others) {
  return std::ranges::find_first_of(some, others) != some.end();
}

// Of an edge, also those that only touch its ends.
Features FacesTouching(const Feature& element) {
  Features touching = FacesAt(element);
  if (touching.empty() || !element.Is(EdgeType)) return touching;
  const Features beside = touching;
  for (const Feature* each : element.Items(element::Faces).front()->PointedAtBy(element::Faces)) {
    const Features around = each->Is(VertexType) ? FacesAt(*each) : Features();
    if (std::ranges::all_of(beside, [&](Feature* face) { return std::ranges::count(around, face) > 0; }))
      std::ranges::copy(around, std::back_inserter(touching));
  }
  return touching;
}

// At an edge or a corner, a size ends at the face that lies square to it or, else, at one that is round.
Surfaces EndsOfSize(const Surfaces& named, const QORMathVector& direction) {
  Surfaces ends;
  for (const Referent& each : named) {
    const Features faces = FacesTouching(*each.elements.front());
    const std::size_t before = ends.size();
    const auto add = [&](auto suits) {
      for (Feature* face : faces)
        if (suits(PlacementOf(each.instance) * *ShapeOf(face))) ends.push_back({{face}, each.instance});
    };
    add([&](const Shape& face) { return face.Is(Shape::Kind::Plane) && face.Direction().IsParallel(direction); });
    if (ends.size() == before) add([](const Shape& face) { return face.Is(Shape::Kind::Cylinder); });
    if (ends.size() == before) ends.push_back(each);
  }
  return ends;
}

// Each product may have constructed its own, and so may the part.
Features AppearancesOfThread(Feature& geometry) {
  Feature* source = IntactTTRS(geometry.Get(constructed::Source));
  Features threads{&geometry};
  for (const Feature* holder : source ? HoldersOfSurfacesOf(*source, Scope::Part) : Features())
    std::ranges::copy_if(holder->PointedAtBy(constructed::Source), std::back_inserter(threads),
                         [&](const Feature* each) { return AreOneThread(*each, geometry); });
  return threads;
}

// What names the element: in one instance, or in its part and wherever that is shown.
Features NamesOf(Feature& element, const Feature* instance, Scope scope) {
  Features shown = instance || scope == Scope::Part ? element.PointedAtBy(connector::Element) : Features();
  if (scope == Scope::Instance && instance)
    std::erase_if(shown, [&](const Feature* each) { return each->Get(connector::Instance) != instance; });
  else
    shown.push_back(&element);
  Features names;
  for (const Feature* each : shown) names.push_back(FindRGE(*each->Document(), *each));
  std::erase(names, nullptr);
  return names;
}

// The axes and median planes that were constructed on what it names, or together with it.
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

// Itself among them, and what it was split from. A plane that nothing has split is one face.
Features PiecesBeside(Feature& element, Scope scope) {
  if (scope == Scope::Part && IsOfThread(element)) return AppearancesOfThread(element);
  if (!element.Is(FaceType)) return {&element};
  const bool isWhole = ShapeOf(&element)->Is(Shape::Kind::Plane) && !element.Get(element::Whole);
  Features pieces = isWhole ? Features{&element} : FacesOnSurfaceOf(element);
  if (element.Get(element::Whole)) pieces.push_back(element.Get(element::Whole));
  std::ranges::copy(FacesMeetingAllOf(element), std::back_inserter(pieces));
  return pieces;
}

// The RGE of its surfaces, by all the names that anything has used for them.
Features NamesOfSurfacesOf(Feature& support, Scope scope) {
  Features names = RGEsOf(support);
  const auto add = [&](const Features& others) {
    for (Feature* name : others)
      if (!std::ranges::count(names, name)) names.push_back(name);
  };
  for (const Referent& surface : SurfacesNamedBy(support))
    for (Feature* piece : surface.IsLost() ? Features() : PiecesBeside(*surface.elements.front(), scope)) {
      add(NamesOf(*piece, surface.instance, scope));
      if (!surface.instance) continue;
      for (Feature* middle : MiddlesOn(FindRGE(*piece->Document(), *piece)))
        add(NamesOf(*middle, surface.instance, scope));
    }
  for (const Feature* name : Features(names))
    for (Feature* middle : MiddlesOn(name)) add(NamesOf(*middle, nullptr, scope));
  return names;
}

void AddHoldersOf(const Features& elements, const Feature* instance, Scope scope, Features& holders) {
  for (Feature* element : elements)
    std::ranges::copy(HoldersOf(*element, instance, scope), std::back_inserter(holders));
}

// The faces of a support or, for an edge or a corner, those beside it; for a thread, the wall into which it is cut.
struct PlaceOfSupport {
  Features faces;
  const Feature* instance;
  bool isUnderThread;
};
std::vector<PlaceOfSupport> PlacesOf(Feature& support, Scope scope) {
  const bool holdsThread = HoldsThread(support);
  std::vector<PlaceOfSupport> places;
  for (const Referent& surface : SurfacesNamedBy(support, holdsThread ? &GivingPlaceTo : &SourceOfMiddle)) {
    if (surface.IsLost()) continue;
    Feature& element = *surface.elements.front();
    Features faces = FacesTouching(element);
    if (faces.empty()) faces = holdsThread ? PiecesBeside(element, scope) : Features{&element};
    if (!faces.empty()) places.push_back({std::move(faces), surface.instance, holdsThread});
  }
  return places;
}

Features HoldersWithThreads(Feature& support, const std::vector<PlaceOfSupport>& places, Scope scope) {
  Features holders = HoldersOfSurfacesOf(support, scope);
  const auto addThreadsOn = [&](const Features& walls, const Feature* instance) {
    for (const Feature* wall : walls)
      for (Feature* thread : wall->PointedAtBy(constructed::Source))
        if (IsThread(*thread)) AddHoldersOf({thread}, instance, scope, holders);
  };
  addThreadsOn(Features(holders), nullptr);
  for (const auto& [faces, instance, isUnderThread] : places) {
    if (isUnderThread) AddHoldersOf(faces, instance, scope, holders);
    // The part may have made the thread.
    for (const Feature* face : instance ? faces : Features())
      if (const Feature* own = FindRGE(*face->Document(), *face)) addThreadsOn(TTRSHolding(*own), instance);
  }
  return holders;
}

}  // namespace

bool IsMiddle(Feature& ttrs) {
  const Features rges = RGEsOf(ttrs);
  return !rges.empty() && std::ranges::all_of(rges, [](const Feature* rge) {
    const Referent named = Referent::Of(*rge);
    return !named.IsLost() && IntactTTRS(SourceOfMiddle(*named.elements.front()));
  });
}

bool LiesWithin(Feature* part, Feature* whole, Scope scope) {
  if (part == whole) return part;
  return IsThere(part) && IsThere(whole) &&
         LieWithin({*part, SurfacesNamedBy(*part)}, {*whole, SurfacesNamedBy(*whole)}, scope);
}

bool ShareSurface(Feature* a, Feature* b, Scope scope) {
  if (!IsThere(a) || !IsThere(b)) return false;
  Surfaces own = SurfacesNamedBy(*a), others = SurfacesNamedBy(*b);
  if (scope == Scope::Part)
    for (Surfaces* surfaces : {&own, &others})
      for (Referent& each : *surfaces) each.instance = nullptr;
  return std::ranges::any_of(own, IsAmong(others, scope));
}

bool AreOneFeature(Feature* a, Feature* b, Scope scope) { return LiesWithin(a, b, scope) && LiesWithin(b, a, scope); }

bool HasPlaceWithin(Feature* part, Feature* whole, Scope scope) {
  return IsThere(part) && IsThere(whole) && LieWithin({*part, Located(*part)}, {*whole, Located(*whole)}, scope);
}

bool HaveOnePlace(Feature* a, Feature* b, Scope scope) {
  return HasPlaceWithin(a, b, scope) && HasPlaceWithin(b, a, scope);
}

bool HoldsThread(Feature& ttrs) {
  return std::ranges::any_of(SurfacesNamedBy(ttrs),
                             [](const Referent& each) { return !each.IsLost() && IsThread(*each.elements.front()); });
}

bool HoldsEdge(Feature& ttrs) {
  return std::ranges::any_of(RGEsOf(ttrs), [](const Feature* rge) {
    const Feature* named = rge->Get(RGEElement);
    const Feature* element = named && named->Is(ConnectorType) ? named->Get(connector::Element) : named;
    return element && (element->Is(EdgeType) || element->Is(VertexType));
  });
}

bool AreOneAtEdges(const Sized& a, const Sized& b, Scope scope) {
  return IsThere(a.support) && IsThere(b.support) &&
         AreOne({*a.support, EndsOfSize(SurfacesNamedBy(*a.support), a.direction)},
                {*b.support, EndsOfSize(SurfacesNamedBy(*b.support), b.direction)}, scope);
}

Features HoldersOf(Feature& element, const Feature* instance, Scope scope) {
  Features holders;
  for (const Feature* name : NamesOf(element, instance, scope))
    std::ranges::copy(TTRSHolding(*name), std::back_inserter(holders));
  return holders;
}

Features HoldersOfSurfacesOf(Feature& support, Scope scope) {
  Features holders;
  for (const Feature* name : NamesOfSurfacesOf(support, scope))
    std::ranges::copy(TTRSHolding(*name), std::back_inserter(holders));
  return holders;
}

Features HoldersWithThreads(Feature& support, Scope scope) {
  return HoldersWithThreads(support, PlacesOf(support, scope), scope);
}

Features HoldersAround(Feature& support, Scope scope) {
  const std::vector<PlaceOfSupport> places = PlacesOf(support, scope);
  Features holders = HoldersWithThreads(support, places, scope);
  for (const auto& [faces, instance, isUnderThread] : places) {
    if (!isUnderThread) AddHoldersOf(faces, instance, scope, holders);
    for (Feature* edge : InSession<NamedEdges>().Of(*faces.front()->Document()))
      if (HaveCommon(FacesTouching(*edge), faces)) AddHoldersOf({edge}, instance, scope, holders);
  }
  return holders;
}

}  // namespace host
