#include "drafting/PartInView.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>

#include "drafting/Area.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "geometry/Extent.h"
#include "geometry/FormerGeometry.h"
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

// Of a rim round the centre of an arc, the chords that its line has, so that both can be compared.
void AddRims(const Shape& face, const QORMathPlane& plane, const QORMathPoint2D& centre, const Points2D& arc,
             Edges& edges) {
  if (!IsSeenEndOn(face, plane) || !QORIsNoLength(centre.DistanceTo(plane.To2D(face.Centre())))) return;
  for (const double place : {0.0, face.length}) {
    const double share = face.RadiusAt(place) / centre.DistanceTo(arc.front());
    const auto onRim = [&](const QORMathPoint2D& point) { return centre + (point - centre) * share; };
    for (std::size_t each = 1; each < arc.size(); ++each) edges.push_back({onRim(arc[each - 1]), onRim(arc[each])});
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

// Along that axis of its frame which is seen longest.
DrawingBox BoxRound(const Shape& shape, const QORMathPlane& plane) {
  const auto seen = [&](const QORMathVector& axis) { return QORMathVector2D(plane.To2D(axis)); };
  const QORMathPlane& frame = shape.frame;
  const QORMathVector2D along =
      std::ranges::max({seen(frame.GetFirstDirection()), seen(frame.GetSecondDirection()), seen(frame.GetNormal())}, {},
                       &QORMathVector2D::Norm)
          .Normalized();
  const QORMathVector2D left = along.Turned(QORPI / 2);
  const Extent length = ExtentAlong(shape, {shape.Origin(), plane.To3D(along)});
  const Extent width = ExtentAlong(shape, {shape.Origin(), plane.To3D(left)});
  const auto corner = [&](double place, double across) {
    return plane.To2D(shape.Origin()) + along * place + left * across;
  };
  return {corner(length.from, width.from), corner(length.to, width.from), corner(length.from, width.to),
          corner(length.to, width.to)};
}

bool HoldsAny(const DrawingBox& box, const Points2D& points) {
  return std::ranges::any_of(points, [&](const QORMathPoint2D& each) {
    return Overlap(box, {each, each, each, each});
  });
}

// Of a hole, slot, pocket or pad that is seen from above, unless something in or on it is measured.
void AddOtherFeature(const FaceOfPart& face, const MeasuredElements& measured, const QORMathPlane& plane,
                     std::vector<DrawingBox>& areas) {
  const bool isBore = IsBoreSeenEndOn(face, plane);
  if (!isBore && (face.rise == 0 || !face.Direction().IsParallel(plane.GetNormal()))) return;
  const auto isThere = [&](const MeasuredElement& each) {
    return isBore ? AreCoaxial(each.shape, face) : face.Holds(face.frame.Project(each.shape.Centre()));
  };
  if (std::ranges::any_of(measured, isThere)) return;
  isBore ? AddAreasOf(face, plane, areas) : areas.push_back(BoxRound(face, plane));
}

// Slots and pockets that are seen from above. In one that its arrow points into, a text is read as about that.
void AddOtherPockets(const Points2D& arrowEnds, const std::vector<FaceOfPart>& faces, const QORMathPlane& plane,
                     std::vector<DrawingBox>& areas) {
  for (const FaceOfPart& face : faces) {
    if (face.rise <= 0 || !face.Direction().IsParallel(plane.GetNormal())) continue;
    if (const DrawingBox pocket = BoxRound(face, plane); !HoldsAny(pocket, arrowEnds)) areas.push_back(pocket);
  }
}

}  // namespace

PartInView::PartInView(const Feature& drawing) : PartInView(PartsInView().Under(Cover(drawing))) {}

PartsInView::PartsInView() : readFaces_(&host::FacesAround) {}

PartsInView::PartsInView(const FormerGeometry& former)
    : moment_(Moment::Before), readFaces_([&](Feature& element) { return former.FacesAround(element); }) {}

const PartInView& PartsInView::Under(const Cover& place) {
  const Feature& drawing = *place.drawing;
  if (drawing.Is(DimensionDrawingType)) return underOther_ = LookUnderDimension(drawing);
  // Without an arrow it belongs where it stands.
  if (AllLeadersOf(drawing).empty() && !OwnLinkToMaster(drawing)) return underOther_ = {};
  const PartsUnder parts = PartsOf(drawing);
  const auto places = parts | std::views::keys;
  const auto [found, isNew] =
      underTexts_.try_emplace({drawing.Father(), std::vector<PartInPlace>(places.begin(), places.end())});
  if (isNew) found->second = LookUnderText(drawing, parts);
  underOther_ = found->second;
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const Points2D& ends = place.arrowEnds;
  for (Feature* element : parts | std::views::values)
    AddOtherPockets(ends, FacesAround(*element), plane, underOther_.holes);
  AddPartsBeside(ends.empty() ? Points2D{place.text[0]} : ends, FarOff, parts, plane, underOther_.holes);
  return underOther_;
}

void PartsInView::AddPartsBeside(const Points2D& places, double reach, const PartsUnder& parts,
                                 const QORMathPlane& plane, std::vector<DrawingBox>& areas) const {
  std::set<const Feature*> instances;
  for (const auto& [part, instance] : parts | std::views::keys)
    if (instance) instances.insert(instance);
  const QORMathLine sight(plane.To3D(places.front()), plane.GetNormal());
  for (const Shape& part : OtherPartsNear(sight, reach, instances, moment_))
    if (const DrawingBox box = BoxRound(part, plane); !HoldsAny(box, places)) areas.push_back(box);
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
  const Points2D line = CourseOfLine(dimension);
  const std::optional<QORMathPoint2D> centre = CentreOfArc(dimension);
  const bool showsCircle = ShowsCircle(dimension);
  const std::optional<MeasuredElements> measured = MeasuredElementsOf(EndsOf(dimension));
  if (!measured) return found;
  PartsUnder parts;
  for (const Feature* end : EndsOf(dimension))
    if (Feature* element = end->Get(dimend::Element)) parts.try_emplace(PartShowing(*element), element);
  if (const Shape& circle = measured->front().shape; showsCircle)
    AddPartsBeside({plane.To2D(circle.Centre())}, circle.radius + FarOff, parts, plane, found.holes);
  for (Feature* element : parts | std::views::values) {
    const std::vector<FaceOfPart>& faces = FacesAround(*element);
    if (showsCircle) AddBoresBeside(measured->front().shape, faces, plane, found);
    for (const FaceOfPart& face : faces) {
      AddOtherFeature(face, *measured, plane, found.holes);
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
