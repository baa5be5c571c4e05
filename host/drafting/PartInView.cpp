#include "drafting/PartInView.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>

#include "drafting/Area.h"
#include "drafting/Clearance.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "geometry/Extent.h"
#include "geometry/FormerGeometry.h"
#include "geometry/OtherParts.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using Edges = std::vector<Segment2D>;

void AddPolygon(const Shape& face, const QORMathPlane& plane, Edges& edges) {
  const Points& corners = face.corners;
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

using Line = std::array<QORMathPoint2D, 3>;

std::optional<QORMathPoint2D> CentreOfArc(const Feature& dimension, const Line& line) {
  const std::optional<DimensionFigure> figure = DrawnFigureOf(dimension);
  if (!figure || !figure->vertex) return std::nullopt;
  const QORMathPoint2D centre = MannerOf(dimension).plane.To2D(*figure->vertex);
  const double radius = centre.DistanceTo(line[1]);
  const bool isArc = !QORIsNoLength(radius) && QORIsNoLength(centre.DistanceTo(line[0]) - radius);
  return isArc ? std::optional(centre) : std::nullopt;
}

// Of a rim round the centre of an arc, the chords that its line has, so that both can be compared.
void AddRims(const Shape& face, const QORMathPlane& plane, const QORMathPoint2D& centre, const Line& arc,
             Edges& edges) {
  if (!IsSeenEndOn(face, plane) || !QORIsNoLength(centre.DistanceTo(plane.To2D(face.Centre())))) return;
  for (const double place : {0.0, face.length}) {
    const double share = face.RadiusAt(place) / centre.DistanceTo(arc[1]);
    const auto onRim = [&](const QORMathPoint2D& point) { return centre + (point - centre) * share; };
    for (const std::size_t end : {0, 2}) edges.push_back({onRim(arc[end]), onRim(arc[1])});
  }
}

// What is round and seen end on, as polygons.
void AddCircles(const Shape& face, const QORMathPlane& plane, Edges& edges) {
  constexpr int Sides = 24;
  const QORMathVector first = face.frame.GetFirstDirection(), second = face.frame.GetSecondDirection();
  for (const double place : {0.0, face.length}) {
    const auto onRim = [&](int corner) {
      const double angle = face.sweep * corner / Sides;
      return plane.To2D(face.Axis().GetPoint(place) +
                        (first * std::cos(angle) + second * std::sin(angle)) * face.RadiusAt(place));
    };
    for (int side = 0; side < Sides; ++side) edges.push_back({onRim(side), onRim(side + 1)});
  }
}

void AddFace(const Shape& face, const QORMathPlane& plane, Edges& edges) {
  const auto add = !face.IsRoundWall() ? &AddPolygon : IsSeenEndOn(face, plane) ? &AddCircles : &AddSilhouette;
  add(face, plane, edges);
}

// As rectangles, which together have about its outline. What touches its rim would be read as standing on that.
void AddAreasOf(const Shape& hole, const QORMathPlane& plane, std::vector<DrawingBox>& areas) {
  constexpr double BreadthOfRim = 0.5, Step = QORPI / 8;
  const QORMathPoint2D centre = plane.To2D(hole.Centre());
  const double radius = hole.radius + BreadthOfRim;
  for (int each = 0; each < 4; ++each) {
    const QORMathVector2D up(radius * std::cos(each * Step), radius * std::sin((each + 1) * Step)), down(up.x, -up.y);
    areas.push_back({centre - up, centre + down, centre - down, centre + up});
  }
}

bool IsBoreSeenEndOn(const Shape& face, const QORMathPlane& plane) {
  return face.Is(Shape::Kind::Cylinder) && face.hollow && IsSeenEndOn(face, plane);
}

void AddBoresBeside(const Shape& measured, const std::vector<FaceOfPart>& faces, const QORMathPlane& plane,
                    PartInView& part) {
  constexpr double MostAlike = 1.5;
  part.centre = plane.To2D(measured.Centre());
  for (const Shape& face : faces)
    if (IsBoreSeenEndOn(face, plane) && face.IsClosed() && !AreCoaxial(measured, face)) {
      const auto [smaller, larger] = std::minmax(face.radius, measured.radius);
      part.otherBores.push_back({plane.To2D(face.Centre()), face.radius, larger < smaller * MostAlike});
    }
}

// Other parts beside what is measured, not those that it lies over.
void AddOtherParts(const Shape& measured, const std::set<const Feature*>& instances, const QORMathPlane& plane,
                   std::vector<DrawingBox>& areas) {
  const QORMathPoint2D centre = plane.To2D(measured.Centre());
  const auto holds = [](const Extent& extent, double place) { return extent.Holds({place, place}); };
  const QORMathLine sight(measured.Centre(), plane.GetNormal());
  for (const Shape& part : OtherPartsNear(sight, measured.radius + FarOff, instances)) {
    const Extent across = ExtentAlong(part, {plane.GetOrigin(), plane.GetFirstDirection()});
    const Extent upright = ExtentAlong(part, {plane.GetOrigin(), plane.GetSecondDirection()});
    if (holds(across, centre.x) && holds(upright, centre.y)) continue;
    const QORMathPoint2D low(across.from, upright.from), high(across.to, upright.to);
    areas.push_back({low, {high.x, low.y}, {low.x, high.y}, high});
  }
}

DrawingBox SquareRound(const Shape& hole, const QORMathPlane& plane, const QORMathVector2D& along) {
  const QORMathPoint2D centre = plane.To2D(hole.Centre());
  const QORMathVector2D right = along * hole.radius, up = right.Turned(QORPI / 2);
  return {centre - right - up, centre + right - up, centre - right + up, centre + right + up};
}

DrawingBox BoxRound(const Shape& base, const QORMathPlane& plane) {
  const QORMathVector first = base.frame.GetFirstDirection(), second = base.frame.GetSecondDirection();
  const Extent length = ExtentAlong(base, {base.Origin(), first}), width = ExtentAlong(base, {base.Origin(), second});
  const auto corner = [&](double place, double across) {
    return plane.To2D(base.Origin() + first * place + second * across);
  };
  return {corner(length.from, width.from), corner(length.to, width.from), corner(length.from, width.to),
          corner(length.to, width.to)};
}

// Round a hole, slot, pocket or pad that is seen from above, unless something in or on it is measured.
std::optional<DrawingBox> BoxRoundOther(const FaceOfPart& face, const MeasuredElements& measured,
                                        const QORMathPlane& plane, const QORMathVector2D& along) {
  const bool isBore = face.Is(Shape::Kind::Cylinder) && face.hollow;
  if (!(isBore || face.rise != 0) || !face.Direction().IsParallel(plane.GetNormal())) return std::nullopt;
  const auto isThere = [&](const MeasuredElement& each) {
    return isBore ? AreCoaxial(each.shape, face) : face.Holds(face.frame.Project(each.shape.Centre()));
  };
  if (std::ranges::any_of(measured, isThere)) return std::nullopt;
  return isBore ? SquareRound(face, plane, along) : BoxRound(face, plane);
}

// Slots and pockets that are seen from above. In one that its arrow points into, a text is read as about that.
void AddOtherPockets(const Feature& drawing, const std::vector<FaceOfPart>& faces, std::vector<DrawingBox>& areas) {
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  for (const FaceOfPart& face : faces) {
    if (face.rise <= 0 || !face.Direction().IsParallel(plane.GetNormal())) continue;
    const DrawingBox pocket = BoxRound(face, plane);
    const auto endsThere = [&](const Feature* leader) {
      const QORMathPoint2D end = leader->Get(LeaderPoints).front();
      return Overlap(pocket, {end, end, end, end});
    };
    if (std::ranges::none_of(AllLeadersOf(drawing), endsThere)) areas.push_back(pocket);
  }
}

}  // namespace

PartInView::PartInView(const Feature& drawing) : PartInView(PartsInView().Under(drawing)) {}

PartsInView::PartsInView() : readFaces_(&host::FacesAround) {}

PartsInView::PartsInView(const FormerGeometry& former)
    : readFaces_([&](Feature& element) { return former.FacesAround(element); }) {}

const PartInView& PartsInView::Under(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return underOther_ = LookUnderDimension(drawing);
  // Without an arrow it belongs where it stands.
  if (AllLeadersOf(drawing).empty() && !OwnLinkToMaster(drawing)) return underOther_ = {};
  const PartsUnder parts = PartsOf(drawing);
  const auto places = parts | std::views::keys;
  const auto [found, isNew] =
      underTexts_.try_emplace({drawing.Father(), std::vector<PartInPlace>(places.begin(), places.end())});
  if (isNew) found->second = LookUnderText(drawing, parts);
  underOther_ = found->second;
  for (Feature* element : parts | std::views::values)
    AddOtherPockets(drawing, FacesAround(*element), underOther_.holes);
  return underOther_;
}

std::set<const Feature*> PartsInView::InstancesIn(const PartsUnder& parts) {
  std::set<const Feature*> instances;
  for (const auto& [part, instance] : parts | std::views::keys)
    if (instance) instances.insert(instance);
  return instances;
}

PartsInView::PartsUnder PartsInView::PartsOf(const Feature& drawing) {
  const Feature* annotation = ShownBy(drawing);
  PartsUnder parts;
  for (Feature* support : annotation ? annotation->Get(shower::Supports) : Features())
    for (const Feature* rge : RGEsOf(*support))
      if (Feature* geometry = rge->Get(RGEElement))
        for (Feature* element : ElementsBehind(*geometry)) parts.try_emplace(PartShowing(*element), element);
  return parts;
}

const std::vector<FaceOfPart>& PartsInView::FacesAround(Feature& element) {
  const auto [found, isNew] = faces_.try_emplace(PartShowing(element));
  if (isNew) found->second = readFaces_(element);
  return found->second;
}

PartInView PartsInView::LookUnderText(const Feature& drawing, const PartsUnder& parts) {
  PartInView found;
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  for (Feature* element : parts | std::views::values)
    for (const Shape& face : FacesAround(*element)) {
      AddFace(face, plane, found.edges);
      if (IsBoreSeenEndOn(face, plane)) AddAreasOf(face, plane, found.holes);
    }
  std::erase_if(found.edges, [](const Segment2D& edge) { return QORIsNoLength(edge.Length()); });
  return found;
}

PartInView PartsInView::LookUnderDimension(const Feature& dimension) {
  PartInView found;
  found.concernsLine = true;
  // With extension lines it stands beside what it measures, or its value may lie over what its line crosses.
  found.concernsText = !HasExtensionLines(dimension);
  const QORMathPlane plane = MannerOf(dimension).plane;
  const Line line = DimensionLineOf(dimension);
  const QORMathVector2D along = AlongLineOf(dimension);
  const std::optional<QORMathPoint2D> centre = CentreOfArc(dimension, line);
  const bool showsCircle = ShowsCircle(dimension);
  const std::optional<MeasuredElements> measured = MeasuredElementsOf(EndsOf(dimension));
  if (!measured) return found;
  PartsUnder parts;
  for (const Feature* end : EndsOf(dimension))
    if (Feature* element = end->Get(dimend::Element)) parts.try_emplace(PartShowing(*element), element);
  if (showsCircle) AddOtherParts(measured->front().shape, InstancesIn(parts), plane, found.holes);
  for (Feature* element : parts | std::views::values) {
    const std::vector<FaceOfPart>& faces = FacesAround(*element);
    if (showsCircle) AddBoresBeside(measured->front().shape, faces, plane, found);
    for (const FaceOfPart& face : faces) {
      if (const auto other = BoxRoundOther(face, *measured, plane, along)) found.holes.push_back(*other);
      if (showsCircle)
        AddFace(face, plane, found.edges);
      else if (face.IsRoundWall() && centre)
        AddRims(face, plane, *centre, line, found.edges);
      else if (face.IsRoundWall())
        AddSilhouette(face, plane, found.edges);
      else if (!centre)
        AddPolygon(face, plane, found.edges);
    }
  }
  std::erase_if(found.edges, [](const Segment2D& edge) { return QORIsNoLength(edge.Length()); });
  return found;
}

}  // namespace host
