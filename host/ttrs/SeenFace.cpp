#include "ttrs/SeenFace.h"

#include <algorithm>
#include <array>
#include <deque>
#include <functional>
#include <map>
#include <set>

#include "component/Session.h"
#include "geometry/PartsNear.h"
#include "geometry/ProductStore.h"
#include "geometry/SeenPlace.h"
#include "model/Settling.h"
#include "model/Watcher.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The RGE on the geometry, those on its connectors in products too.
Features RGEsOn(const Feature& geometry) {
  Features rges;
  for (const Feature::Pointer& pointer : geometry.Pointers(RGEElement.name))
    if (pointer.key == &RGEElement)
      rges.push_back(pointer.from);
    else if (pointer.key == &connector::Element)
      std::ranges::copy(RGEsOn(*pointer.from), std::back_inserter(rges));
  return rges;
}

Box BoxOfFace(const Feature& face) {
  return BoxOf([shape = *ShapeOf(&face)](const QORMathLine& line) { return ExtentAlong(shape, line); });
}

struct BodiesOfFace {
  Bodies on;
  std::uint64_t checkSum = 0;  // of where those on the face lie; 0 when there are none
};

std::uint64_t CheckSumOf(const Bodies& bodies) {
  std::uint64_t sum = 0;
  for (const Body& body : bodies) {
    Reals reals = std::get<Reals>(Stored<Shape>::Pack(body.outline));
    reals.insert(reals.end(), {body.rise.x, body.rise.y, body.rise.z});
    for (const double each : reals) sum = sum * 1099511628211u + std::hash<double>()(each) + 1;
  }
  return sum;
}

// Tells a face when a body has changed that meets the face, or did so before.
class BodyIndex : Watcher {
public:
  const Bodies& Of(const Feature& part) {
    const auto [found, isNew] = parts_.try_emplace(&part);
    if (isNew)
      for (Feature* face : FacesMadeIn(part))
        if (const auto body = Body::Of(*face)) found->second.push_back(*body);
    return found->second;
  }

  const BodiesOfFace& At(Feature& face) {
    const auto [found, isNew] = faces_.try_emplace(&face);
    const Feature* part = isNew && face.Is(FaceType) && ShapeOf(&face) ? face.Ancestor(PartType) : nullptr;
    BodiesOfFace& bodies = found->second;
    if (!part) return bodies;
    const Box box = BoxOfFace(face);
    for (const Body& each : Of(*part))
      if (each.box.Touches(box) && each.Meets(face)) bodies.on.push_back(each.BesideFace(face));
    bodies.checkSum = CheckSumOf(bodies.on);
    return bodies;
  }

private:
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
    for (Feature* face : std::exchange(changed_, {})) {
      for (Feature* rge : face->PointedAtBy(BodiesOnFace)) rge->SetUpToDate(false);
      if (const Feature* part = face->Ancestor(PartType))
        if (const auto body = Body::Of(*face)) changed[part].push_back(*body);
    }
    for (const auto& [part, bodies] : changed)
      for (Feature* face : AllFacesOf(*part)) TellFace(*face, bodies);
  }

  // What holds on the edges and corners of the face asks which side of the face is seen there, and so is told too.
  static void TellFace(Feature& face, const Bodies& changed) {
    Feature& whole = WholeOf(face);
    Features rges = RGEsOn(face);
    if (&whole != &face) std::ranges::copy(RGEsOn(whole), std::back_inserter(rges));
    for (const Feature* edge : whole.PointedAtBy(element::Faces))
      std::ranges::copy(RGEsOn(*edge), std::back_inserter(rges));
    if (rges.empty()) return;
    const Box box = BoxOfFace(face);
    for (const Body& body : changed)
      if (body.box.Touches(box) && body.Meets(face))
        for (Feature* rge : rges)
          if (std::ranges::count(rge->Items(BodiesOnFace), body.element) == 0) rge->SetUpToDate(false);
  }

  std::map<const Feature*, Bodies> parts_;
  std::map<const Feature*, BodiesOfFace> faces_;
  std::set<Feature*> changed_;
};

double ReachFrom(const QORMathLine& sight, const Shape& face) {
  double reach = 0;
  for (const QORMathPoint& each : face.Boundary()) reach = std::max(reach, sight.DistanceTo(each));
  return reach;
}

// Other parts near the face, as the instance shows it. The sight is given in the coordinates of the face's part.
std::vector<OtherPart> PartsAround(const Feature& face, const Feature& instance, const QORMathVector& sight) {
  const Shape shape = face.Get(element::Geometry);
  const PartInPlace own{face.Ancestor(PartType), &instance};
  const QORMathTransformation placement = PlacementOf(&instance), intoPart = placement.Inverse();
  const QORMathLine middle(shape.Centre(), sight);
  const QORMathLine inProduct(placement * middle.GetOrigin(), placement * sight);
  std::vector<OtherPart> others;
  for (const PlacedPart& part : PartsNear(inProduct, ReachFrom(middle, shape) + ClearOfEdge, instance))
    if (part.place != own)
      others.push_back({.outline = {nullptr, intoPart * part.outline, {}},
                        .centre = intoPart * part.centre,
                        .radius = part.radius,
                        .toPart = PlacementOf(part.place.second).Inverse() * placement,
                        .bodies = InSession<BodyIndex>().Of(*part.place.first)});
  return others;
}

bool AreTurnedAlike(const QORMathPlane& a, const QORMathPlane& b) {
  return (a.GetFirstDirection() - b.GetFirstDirection()).Norm() == 0 &&
         (a.GetSecondDirection() - b.GetSecondDirection()).Norm() == 0;
}

bool IsSeenFromSide(Feature& face, const QORMathVector& side, const Feature* instance) {
  static const Bodies none;
  const Modelling madeAs = face.Get(element::MadeAs);
  // The material that a chamfer or fillet fills in counts as larger than it is.
  const bool isCorner = madeAs == Modelling::Chamfer || madeAs == Modelling::Fillet;
  return IsSeenFrom(face.Get(element::Geometry), isCorner ? none : BodiesOn(face), isCorner ? none : BodiesAround(face),
                    instance ? PartsAround(face, *instance, side) : std::vector<OtherPart>(), side);
}

// While an arrow is placed, all that looks at it asks about the same few points of a face.
class Sightings : Watcher {
public:
  QORMathPoint SeenNear(Feature& face, const QORMathPoint& point, const QORMathPlane& view, Onlooker onlooker) {
    const Surroundings& around = Around(face, view, onlooker);
    if (around.AreEmpty()) return point;
    std::deque<Sighting>& last = lastSeen_[{&face, onlooker}];
    const auto known = std::ranges::find_if(last, [&](const Sighting& each) { return each.IsOf(point, view); });
    if (known != last.end()) return known->seen;
    constexpr std::size_t PlacesTried = 32;  // for one arrow
    if (last.size() == PlacesTried) last.pop_front();
    last.push_back({point, view, host::SeenNear(*ShapeOf(&face), around, point, view)});
    return last.back().seen;
  }

  QORMathPoint OffOutline(Feature& face, const QORMathPoint& point) {
    const auto [last, isNew] = lastOffOutline_.try_emplace(&face);
    auto& [asked, found] = last->second;
    if (isNew || asked.DistanceTo(point) != 0) {
      asked = point;
      found = host::OffOutline(*ShapeOf(&face), BodiesOn(face), point);
    }
    return found;
  }

  bool IsSeen(Feature& face, const QORMathVector& side, const Feature* instance) {
    const auto [last, isNew] = seenFrom_.try_emplace({&face, instance, {side.x, side.y, side.z}});
    if (isNew) last->second = IsSeenFromSide(face, side, instance);
    return last->second;
  }
  bool IsInLineBehind(const Feature& face, const QORMathVector& side) {
    const auto [last, isNew] = inLineBehind_.try_emplace({&face, {side.x, side.y, side.z}});
    if (isNew) last->second = host::IsInLineBehind(face.Get(element::Geometry), BodiesAround(face), side);
    return last->second;
  }

  const Surroundings& Around(Feature& face, const QORMathPlane& view, Onlooker onlooker) {
    auto& [lastView, last] = around_[{&face, onlooker}];
    if (last && AreTurnedAlike(lastView, view)) return *last;
    lastView = view;
    const QORMathVector sight = view.GetNormal();
    const Bodies& on = BodiesOn(face);
    Surroundings& around = last.emplace(on);
    around.sight = sight;
    if (!on.empty() && IsSeenAsLine(*ShapeOf(&face), view)) around.before = on;
    if (!onlooker || !face.Is(FaceType)) return around;
    const std::optional<Shape> shape = ShapeOf(&face);
    const bool looksStraightAtIt = shape && (shape->Direction() - sight).Norm() < QORFunctionEpsg();
    if (looksStraightAtIt) around.before = StandingBefore(face, BodiesAround(face));
    if (*onlooker) around.parts = PartsAround(face, **onlooker, sight);
    return around;
  }

private:
  struct Sighting {
    bool IsOf(const QORMathPoint& other, const QORMathPlane& otherView) const {
      return point.DistanceTo(other) == 0 && view.GetOrigin().DistanceTo(otherView.GetOrigin()) == 0 &&
             AreTurnedAlike(view, otherView);
    }

    QORMathPoint point;
    QORMathPlane view;
    QORMathPoint seen;
  };

  void Changed(Feature& feature) override {
    if (feature.Is(FaceType) || feature.Is(InstanceType) || feature.Is(PartOutlineType)) Closing();
  }
  void Settled() override {}
  void Closing() override {
    lastSeen_.clear();
    seenFrom_.clear();
    inLineBehind_.clear();
    lastOffOutline_.clear();
    around_.clear();
  }

  std::map<std::pair<const Feature*, Onlooker>, std::deque<Sighting>> lastSeen_;  // by their faces
  using Side = std::array<double, 3>;
  std::map<std::tuple<const Feature*, const Feature*, Side>, bool> seenFrom_;  // by their faces and instances
  std::map<std::pair<const Feature*, Side>, bool> inLineBehind_;
  std::map<const Feature*, std::pair<QORMathPoint, QORMathPoint>> lastOffOutline_;
  // The surroundings of each face for the view that has looked at it last.
  std::map<std::pair<const Feature*, Onlooker>, std::pair<QORMathPlane, std::optional<Surroundings>>> around_;
};

Shape TurnedOver(Shape shape) {
  const QORMathPlane& own = shape.frame;
  shape.frame = {own.GetOrigin(), own.GetSecondDirection(), own.GetFirstDirection()};
  return shape;
}

// Points at the distance outside the outline of a flat face, at its corners and between them.
Points PointsBeyondOutline(const Shape& face, double distance) {
  const Points corners = face.Boundary();
  Points points;
  for (std::size_t each = 0; each < corners.size(); ++each)
    for (const QORMathPoint& point :
         {corners[each], corners[each] + (corners[(each + 1) % corners.size()] - corners[each]) * 0.5})
      points.push_back(point + (point - face.Centre()).Normalized() * distance);
  return points;
}

// Whether the part has material behind the round end of a slot. Where the slot runs out of its part, it has no round
// end.
bool HasMaterialBehind(const Shape& partOfRound, const Bodies& bodies) {
  constexpr double Beside = 10 * Resolution;
  return std::ranges::any_of(std::array{-0.25, 0.0, 0.25}, [&](double share) {
    const QORMathTransformation turn(partOfRound.Axis(), share * partOfRound.sweep);
    const QORMathPoint point = turn * partOfRound.PointOn();
    return HaveMaterialAt(bodies, point - partOfRound.OutwardAt(point).Normalized() * Beside);
  });
}

// All bodies that meet the element; for an edge or a corner, those that meet a face beside it.
Bodies BodiesAt(Feature& element) {
  Bodies bodies = BodiesOn(element);
  for (Feature* face : element.Items(element::Faces)) std::ranges::copy(BodiesOn(*face), std::back_inserter(bodies));
  return bodies;
}

}  // namespace

void FollowBodies(Feature& rge) {
  Features elements;
  for (Feature* element : Referent::Of(rge).elements)
    std::ranges::transform(BodiesAt(*element), std::back_inserter(elements), &Body::element);
  rge.Set(BodiesOnFace, elements);
}

const Bodies& BodiesOn(Feature& face) { return InSession<BodyIndex>().At(face).on; }

double CheckSumOfBodiesAt(Feature& element) {
  constexpr std::uint64_t Exact = std::uint64_t(1) << 53;  // as a double
  std::uint64_t sum = InSession<BodyIndex>().At(element).checkSum;
  for (Feature* face : element.Items(element::Faces)) sum = sum * 31 + InSession<BodyIndex>().At(*face).checkSum;
  return static_cast<double>(sum % Exact);
}

const Bodies& BodiesIn(const Feature& part) { return InSession<BodyIndex>().Of(part); }

const Bodies& BodiesAround(const Feature& element) {
  static const Bodies none;
  const Feature* part = element.Ancestor(PartType);
  return part ? BodiesIn(*part) : none;
}

bool IsCutOrCovered(Feature& face, const QORMathPoint& point) {
  return HidingAt(face.Get(element::Geometry), BodiesOn(face), point);
}

QORMathPoint SeenNear(Feature& face, const QORMathPoint& point, const QORMathPlane& view, Onlooker onlooker) {
  return InSession<Sightings>().SeenNear(face, point, view, onlooker);
}

QORMathPoint SeenClearly(Feature& face, const QORMathPoint& point, const QORMathPlane& view, Onlooker onlooker) {
  const Surroundings& around = InSession<Sightings>().Around(face, view, onlooker);
  return around.AreEmpty() ? point : SeenClearly(*ShapeOf(&face), around, point, view);
}

bool IsSeenFrom(Feature& element, const QORMathVector& side, const Feature* instance) {
  if (element.Is(FaceType)) return InSession<Sightings>().IsSeen(element, side, instance);
  const auto faces = element.Items(element::Faces);
  return faces.empty() || std::ranges::any_of(faces, [&](Feature* face) { return IsSeenFrom(*face, side, instance); });
}

bool IsInLineBehind(Feature& element, const QORMathVector& side) {
  if (element.Is(FaceType)) return InSession<Sightings>().IsInLineBehind(element, side);
  const auto faces = element.Items(element::Faces);
  const auto isBehind = [&](Feature* face) { return !IsSeenFrom(*face, side) || IsInLineBehind(*face, side); };
  return !faces.empty() && std::ranges::all_of(faces, isBehind);
}

bool IsBehindTwin(const Feature& element, const QORMathVector& side, const Feature& instance) {
  return element.Is(FaceType) &&
         IsBehindTwin(element.Get(element::Geometry), PartsAround(element, instance, side), side);
}

QORMathPoint OffOutline(Feature& face, const QORMathPoint& point) {
  return face.Is(FaceType) ? InSession<Sightings>().OffOutline(face, point) : point;
}

Shape FaceSeenAt(Feature& face, const QORMathPoint& point) {
  const Shape shape = face.Get(element::Geometry);
  // An edge on the rim of a body may run on beside the body: it doesn't count that the face ends there too.
  const Shape endless = Shape::Disc(shape.frame, QORMathInfinite);
  return shape.Is(Shape::Kind::Plane) && CoverAt(endless, BodiesOn(face), point) ? TurnedOver(shape) : shape;
}

std::optional<Shape> ShownByPart(const Feature& face, const Shape& shape) {
  constexpr double Beside = 10 * Resolution;
  const Feature* part = face.Ancestor(PartType);
  const Shape own = face.Get(element::Geometry);
  const bool isPartOfRound = own.Is(Shape::Kind::Cylinder) && !own.IsClosed();
  if (!part || !(own.Is(Shape::Kind::Plane) || isPartOfRound)) return shape;
  // What chamfers and fillets have taken off the edges doesn't count.
  Bodies bodies = InSession<BodyIndex>().Of(*part);
  std::erase_if(bodies, std::mem_fn(&Body::isAtEdge));
  if (std::ranges::all_of(bodies, &Body::isCut)) return shape;
  if (isPartOfRound) return HasMaterialBehind(own, bodies) ? std::optional(shape) : std::nullopt;

  const QORMathVector outward = own.Direction() * Beside;
  const auto endsMaterial = [&](const QORMathPoint& point) {
    return HaveMaterialAt(bodies, point - outward) && !HaveMaterialAt(bodies, point + outward);
  };
  const auto beginsMaterial = [&](const QORMathPoint& point) {
    return HaveMaterialAt(bodies, point + outward) && !HaveMaterialAt(bodies, point - outward);
  };
  if (std::ranges::any_of(PointsBeyondOutline(own, -Beside), endsMaterial)) return shape;
  if (std::ranges::any_of(PointsBeyondOutline(own, Beside), beginsMaterial)) return TurnedOver(shape);
  return std::nullopt;
}

}  // namespace host
