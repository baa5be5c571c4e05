#include "drafting/PartInView.h"

#include <algorithm>
#include <cmath>

#include "component/Session.h"
#include "drafting/Area.h"
#include "drafting/Cover.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "geometry/Body.h"
#include "geometry/Extent.h"
#include "geometry/FormerGeometry.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "model/Watcher.h"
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

// A line in front of a round end is off that, too.
void AddBox(const DrawingBox& box, Edges& edges) {
  for (const auto& [from, to] : {std::pair(0, 1), {1, 3}, {3, 2}, {2, 0}}) edges.push_back({box[from], box[to]});
}

// What is round and seen from the side: its outline, and its ends.
void AddSideView(const Shape& face, const QORMathPlane& plane, Edges& edges) {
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

// What is round and seen end on, as polygons. The two rims of a cylinder are seen as one.
void AddCircles(const Shape& face, const QORMathPlane& plane, Edges& edges) {
  constexpr int Sides = 24;
  const QORMathVector first = face.frame.GetFirstDirection(), second = face.frame.GetSecondDirection();
  for (const double place : face.Is(Shape::Kind::Cylinder) ? Reals{0} : Reals{0, face.length}) {
    const auto onRim = [&](int corner) {
      const double angle = face.sweep * corner / Sides;
      return plane.To2D(face.Axis().GetPoint(place) +
                        (first * std::cos(angle) + second * std::sin(angle)) * face.RadiusAt(place));
    };
    QORMathPoint2D from = onRim(0);
    for (int side = 1; side <= Sides; ++side) {
      const QORMathPoint2D to = onRim(side);
      edges.push_back({std::exchange(from, to), to});
    }
  }
}

// Faces that are seen end on show some.
void LeaveOutPoints(Edges& edges) {
  std::erase_if(edges, [](const Segment2D& edge) { return QORIsNoLength(edge.Length()); });
}

void AddFace(const Shape& face, const QORMathPlane& plane, Edges& edges) {
  const auto add = !face.IsRoundWall() ? &AddPolygon : IsSeenEndOn(face, plane) ? &AddCircles : &AddSideView;
  add(face, plane, edges);
}

// With a centre, the line is an arc about that.
void AddEdgesUnderLine(const FaceOfPart& face, const QORMathPlane& plane, const std::optional<QORMathPoint2D>& centre,
                       const Points2D& line, Edges& edges) {
  if (face.IsRoundWall())
    centre ? AddRims(face, plane, *centre, line, edges) : AddSideView(face, plane, edges);
  else if (!centre)
    face.rise > 0 ? AddBox(BoxRound(face, plane), edges) : AddPolygon(face, plane, edges);
}

bool IsBoreSeenEndOn(const Shape& face, const QORMathPlane& plane) {
  return face.Is(Shape::Kind::Cylinder) && face.hollow && IsSeenEndOn(face, plane);
}

// The diameter of what is round, or the width of a slot or tab.
struct ToldSize {
  static std::optional<ToldSize> Of(const Feature& dimension, const MeasuredElements& measured) {
    const Shape &first = measured.front().shape, &last = measured.back().shape;
    if (ShowsCircle(dimension)) {
      const QORMathPoint2D centre = MannerOf(dimension).plane.To2D(first.Centre());
      return ToldSize{2 * first.radius, {centre, centre}};
    }
    const bool isWidth = AreFacing(first, last);
    const bool isSize = isWidth || MeasureOf(dimension) == Measure::Diameter;
    const std::optional<Footing> footing = isSize ? FootingOfFigure(dimension) : std::nullopt;
    if (!footing) return std::nullopt;
    const QORMathPoint2D middle = MiddleOf(*footing);
    const QORMathVector2D toEnd = LeftOf(footing->along) * (footing->width / 2);
    return ToldSize{footing->length,
                    {middle - toEnd, middle + toEnd},
                    isWidth,
                    isWidth && !*IsInnerSize(first, last),
                    footing->along};
  }

  bool IsAbout(double other) const {
    constexpr double MostAlike = 1.5;
    return std::max(other, size) < std::min(other, size) * MostAlike;
  }

  // Past what lies there, as the eye at the end of a web, the extension lines of a width would seem to begin at that.
  bool LeadsInto(const Area& other) const {
    const QORMathPoint2D centre = middle.PointAt(middle.Length() / 2);
    if (!isWidth || HoldsAny(other, {centre})) return false;
    const Extent beside = ExtentAlong(other, centre, LeftOf(across)), reach = ExtentAlong(other, centre, across);
    const double end = middle.Length() / 2, line = size / 2, touching = 2 * QORFunctionEpsg();
    return !Extent{-end, end}.Holds(beside) && reach.Overlaps({-line, line}) &&
           !Extent{touching - line, line - touching}.Holds(reach);
  }

  double size;
  Segment2D middle;
  bool isWidth = false, isOfTab = false;
  QORMathVector2D across = {};
};

void AddOtherBore(const Shape& bore, const ToldSize& told, const QORMathPlane& plane, PartInView& part) {
  if (told.isOfTab || !bore.IsClosed()) return;
  const QORMathPoint2D centre = plane.To2D(bore.Centre());
  part.otherBores.push_back({centre, bore.radius});
  if (told.IsAbout(2 * bore.radius)) part.likes.push_back({centre, centre});
}

void AddRoundInLine(const Shape& round, const ToldSize& told, const QORMathPlane& plane, PartInView& part) {
  if (!round.IsRoundWall() || !round.IsClosed() || !IsSeenEndOn(round, plane)) return;
  const QORMathPoint2D centre = plane.To2D(round.Centre());
  const QORMathVector2D up = told.across * round.radius, aside = LeftOf(up);
  if (told.LeadsInto({centre - up - aside, centre - up + aside, centre + up - aside, centre + up + aside}))
    part.otherBores.push_back({centre, round.radius + QORFunctionEpsg()});
}

// A slot, pocket or pad. Tabs stand on larger pads, and may lie over these.
void AddOtherWidth(const DrawingBox& box, bool isPad, const ToldSize& told, PartInView& part) {
  if (!told.isWidth || told.isOfTab != isPad) return;
  QORMathVector2D along = box[1] - box[0], across = box[2] - box[0];
  if (along.Norm() < across.Norm()) std::swap(along, across);
  const bool looksAlike = told.IsAbout(across.Norm());
  if (looksAlike || !isPad || told.LeadsInto(box)) part.otherPockets.push_back(box);
  if (!looksAlike) return;
  const QORMathPoint2D middle = box[0] + (along + across) * 0.5;
  const QORMathVector2D toEnd = along.Normalized() * ((along.Norm() - across.Norm()) / 2);
  part.likes.push_back({middle - toEnd, middle + toEnd});
}

// From the base to the other end.
Shape WithRise(const FaceOfPart& base) {
  Shape whole = base;
  for (const QORMathPoint& corner : base.corners) whole.corners.push_back(corner + base.Direction() * base.rise);
  return whole;
}

// Upright, and a little more, so that it overlaps what it touches.
Area RoomOf(const MeasuredElements& measured, const QORMathPlane& plane) {
  Areas areas;
  for (const MeasuredElement& each : measured) areas.push_back(BoxRound(each.shape, plane));
  const Area all = Round(areas);
  const QORMathVector2D margin(BreadthOfRim, BreadthOfRim);
  return AreaBetween(all[0] - margin, all[3] + margin);
}

// Pads and shafts that are seen from the side. What stands on one is read as about that.
Areas BodiesFromSide(const FacesInView& faces, const QORMathPlane& plane) {
  Areas bodies;
  for (const FaceOfPart& face : faces) {
    const bool isPad = face.rise < 0, isShaft = face.IsRoundWall() && !face.hollow && face.IsClosed();
    if ((isPad || isShaft) && !face.Direction().IsParallel(plane.GetNormal()))
      bodies.push_back(BoxRound(WithRise(face), plane));
  }
  return bodies;
}

void AddApartFrom(const Area& measured, const Areas& bodies, Areas& others) {
  std::ranges::copy_if(bodies, std::back_inserter(others), [&](const Area& body) { return !Overlap(body, measured); });
}

// Past a body close by, also one of another part, a width would be read as the size of that.
void AddBodiesInLine(const Areas& bodies, const ToldSize& told, PartInView& part) {
  const auto& [from, to] = told.middle;
  const QORMathVector2D ahead = (to - from).Normalized() * Nearby, up = told.across * (told.size / 2);
  const Area closeBy{from - ahead - up, to + ahead - up, from - ahead + up, to + ahead + up};
  std::ranges::copy_if(bodies, std::back_inserter(part.otherPockets),
                       [&](const Area& body) { return told.LeadsInto(body) && Overlap(closeBy, body); });
}

// Behind another one, the width of a slot or pocket would be read as that of the other. What lies in line with the
// measured one can't be told from that.
void AddRecessFromSide(const FaceOfPart& floor, const ToldSize& told, const QORMathPlane& plane, PartInView& part) {
  if (!told.isWidth || told.isOfTab || floor.rise < 0) return;
  const DrawingBox box = BoxRound(WithRise(floor), plane);
  if (!HoldsAny(box, {told.middle.PointAt(told.middle.Length() / 2)})) part.otherPockets.push_back(box);
}

// Where a keyway leaves nothing of the measured wall, an arrow would end in the air; close by, it would seem to.
void AddGapInWall(const FaceOfPart& floor, const Shape& wall, const QORMathPlane& plane, PartInView& part) {
  if (floor.rise <= 0 || !wall.IsRoundWall()) return;
  const bool isEndOfSlot = !wall.IsClosed() && floor.Holds(floor.frame.Project(wall.Centre()));
  const Body recess{nullptr, floor, floor.Direction() * floor.rise, true};
  if (isEndOfSlot || !recess.Along(wall.Axis()).Holds({0, wall.length})) return;
  constexpr int Steps = 120, CloseBy = 2;
  const auto onWall = [&](int step) {
    const QORMathTransformation turn(wall.Axis(), 2 * QORPI * step / Steps);
    return wall.Centre() + turn * wall.frame.GetFirstDirection() * wall.RadiusAt(wall.length / 2);
  };
  for (int step = 0; step < Steps; ++step)
    if (recess.Hides(wall, onWall(step), {}))
      part.otherPockets.push_back(AreaOf({plane.To2D(onWall(step - CloseBy)), plane.To2D(onWall(step + CloseBy))}));
}

// The same for who sees the wall from the side.
void AddGapInOutline(const FaceOfPart& floor, const Shape& wall, const QORMathPlane& plane, PartInView& part) {
  constexpr double CloseBy = 2, JustWithin = 0.999;
  if (floor.rise <= 0 || !wall.Is(Shape::Kind::Cylinder) || !wall.Direction().IsOrthogonal(plane.GetNormal())) return;
  const Body recess{nullptr, floor, floor.Direction() * floor.rise, true};
  const QORMathVector toOutline = (plane.GetNormal() ^ wall.Direction()) * (wall.radius * JustWithin);
  for (const QORMathVector& side : {toOutline, -toOutline}) {
    const QORMathLine outline(wall.Origin() + side, wall.Direction());
    const std::optional<Extent> gap = recess.MetBy(outline);
    if (gap && gap->Overlaps({0, wall.length}))
      part.gapsInWall.push_back(
          RoomRound(plane.To2D(outline.GetPoint(gap->from)), plane.To2D(outline.GetPoint(gap->to)), CloseBy));
  }
}

// The round end of a slot belongs to its walls.
bool EndsWall(const Shape& round, const Shape& wall) {
  const std::optional<double> distance = wall.Is(Shape::Kind::Plane) ? Distance(wall, round) : std::nullopt;
  return !round.IsClosed() && distance && QORIsNoLength(*distance - round.radius);
}

// A hole, slot, pocket or pad, unless something in or on it is measured.
void AddOtherFeature(const FaceOfPart& face, const MeasuredElements& measured, const std::optional<ToldSize>& told,
                     const QORMathPlane& plane, PartInView& part) {
  const bool isBore = IsBoreSeenEndOn(face, plane);
  if (!isBore && face.rise == 0) return;
  if (!isBore && !face.Direction().IsParallel(plane.GetNormal()))
    return told ? AddRecessFromSide(face, *told, plane, part) : void();
  const auto isThere = [&](const MeasuredElement& each) {
    return isBore ? AreCoaxial(each.shape, face) || EndsWall(face, each.shape)
                  : face.Holds(face.frame.Project(each.shape.Centre()));
  };
  if (std::ranges::any_of(measured, isThere)) return;
  if (isBore) {
    AddAreasOf(face, plane, part.holes);
    if (told) AddOtherBore(face, *told, plane, part);
  } else {
    part.holes.push_back(BoxRound(face, plane));
    if (told) AddOtherWidth(part.holes.back(), face.rise < 0, *told, part);
  }
}

// Within a hole seen from the side, a distance along that would be read as its depth.
void AddOtherDepth(const Shape& wall, const QORMathVector& direction, const MeasuredElements& measured,
                   const QORMathPlane& plane, PartInView& part) {
  if (!wall.IsRoundHole() || !wall.Direction().IsParallel(direction)) return;
  const auto isAtEnd = [&](const MeasuredElement& each) {
    return QORIsNoLength(wall.Axis().DistanceTo(each.shape.Centre()));
  };
  if (std::ranges::none_of(measured, isAtEnd)) part.holes.push_back(BoxRound(wall, plane));
}

// Where an arrow ends on the rim, no leader comes nearer to the centre than that. One that ends within means what lies
// there, and may come from any side.
void AddOtherBore(const Shape& hole, const Points2D& arrowEnds, const QORMathPlane& plane, PartInView& part) {
  const QORMathPoint2D centre = plane.To2D(hole.Centre());
  double clear = hole.radius + BreadthOfRim;
  for (const QORMathPoint2D& end : arrowEnds) clear = std::min(clear, end.DistanceTo(centre) - QORFunctionEpsg());
  if (clear > hole.radius - 2 * QORFunctionEpsg()) part.otherBores.push_back({centre, clear});
}

// Those that are seen from above. In a slot or pocket that its arrow points into, a text is read as about that.
void AddOtherOpenings(const Points2D& arrowEnds, const FacesInView& faces, const QORMathPlane& plane,
                      PartInView& part) {
  for (const FaceOfPart& face : faces) {
    if (IsBoreSeenEndOn(face, plane) && face.IsClosed()) AddOtherBore(face, arrowEnds, plane, part);
    if (face.rise <= 0 || !face.Direction().IsParallel(plane.GetNormal())) continue;
    const DrawingBox pocket = BoxRound(face, plane);
    if (HoldsAny(pocket, arrowEnds)) continue;
    part.holes.push_back(pocket);
    part.otherPockets.push_back(pocket);
  }
}

void AddAreasOf(const std::vector<const Silhouette*>& parts, Areas& areas) {
  for (const Silhouette* each : parts) std::ranges::copy(each->Covered(), std::back_inserter(areas));
}

// No straight line is taken for a circle.
void AddOutlinesOf(const std::vector<const Silhouette*>& parts, Edges& edges) {
  for (const Silhouette* each : parts)
    if (!each->IsCircle()) AddBox(each->Covered().front(), edges);
}

// As a text sees them, which has no business with any.
PartInView LookUnderText(const FacesInView& faces, const QORMathPlane& plane) {
  PartInView found;
  for (const Shape& face : faces) {
    AddFace(face, plane, found.edges);
    if (IsBoreSeenEndOn(face, plane)) AddAreasOf(face, plane, found.holes);
  }
  LeaveOutPoints(found.edges);
  return found;
}

Points2D PlacesOf(const Cover& place) { return place.arrowEnds.empty() ? Points2D{place.text[0]} : place.arrowEnds; }

// While drawings find their places, all ask about the same parts.
class PartsNow : Watcher {
public:
  PartsInView& Get() {
    if (std::exchange(haveChanged_, false)) parts_ = PartsInView();
    return parts_;
  }

private:
  void Changed(Feature& feature) override {
    haveChanged_ = haveChanged_ || feature.Is(FaceType) || feature.Is(InstanceType) || feature.Is(PartOutlineType) ||
                   feature.Is(DraftingViewType);
  }
  void Settled() override {}
  void Closing() override { haveChanged_ = true; }

  PartsInView parts_;
  bool haveChanged_ = false;
};

}  // namespace

PartInView::PartInView(const Feature& drawing) : PartInView(Cover(drawing)) {}

PartInView::PartInView(const Cover& place) : PartInView(InSession<PartsNow>().Get().Under(place)) {}

PartInView PartInView::WithoutEdges() const {
  PartInView rest = *this;
  rest.edges.clear();
  return rest;
}

PartInView PartInView::WithoutBodies() const {
  PartInView rest = *this;
  rest.bodies.clear();
  return rest;
}

PartInView PartInView::WithoutOthers() const {
  PartInView rest = *this;
  rest.likes.clear();
  rest.otherBores.clear();
  rest.otherPockets.clear();
  rest.gapsInWall.clear();
  return rest;
}

PartsInView::PartsInView() : readFaces_(&host::FacesIn) {}

PartsInView::PartsInView(const FormerGeometry& former)
    : moment_(Moment::Before), readFaces_([&](const PartInPlace& part) { return former.FacesIn(part); }) {}

const PartInView& PartsInView::Under(const Cover& place) {
  const Feature& drawing = *place.drawing;
  if (drawing.Is(DimensionDrawingType)) return answer_ = LookUnderDimension(drawing);
  // Without an arrow it belongs where it stands.
  if (AllLeadersOf(drawing).empty() && !OwnLinkToMaster(drawing)) return answer_ = {};
  return UnderText(place);
}

const PartInView& PartsInView::UnderText(const Cover& place) {
  const Feature& drawing = *place.drawing;
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const Points2D places = PlacesOf(place);
  const PartsAround parts = LookAround(drawing, plane, places, PartsOf(drawing));
  const auto& [faces, bodies, underText] = FacesUnderText(drawing, parts);
  answer_ = underText;
  AddOtherOpenings(place.arrowEnds, faces, plane, answer_);
  for (const Area& body : bodies) {
    const Area room = WithMargin(body, BreadthOfRim);
    HoldsAny(room, places) ? answer_.ownBodies.push_back(body) : answer_.bodies.push_back(room);
  }
  AddAreasOf(parts.beside, answer_.holes);
  // Of a circle, that which has about its breadth and height.
  for (const Silhouette* each : parts.beside) answer_.bodies.push_back(each->Covered()[each->Covered().size() / 2]);
  return answer_;
}

const std::vector<Segment2D>& PartsInView::EdgesUnderText(const Cover& place) {
  const Feature& drawing = *place.drawing;
  const PartsAround parts = LookAround(drawing, PlaneOfDrawing(drawing), PlacesOf(place), PartsOf(drawing));
  return FacesUnderText(drawing, parts).part.edges;
}

const PartsInView::FacesUnder& PartsInView::FacesUnderText(const Feature& drawing, const PartsAround& parts) {
  const auto [found, isNew] = underTexts_.try_emplace({drawing.Father(), parts.own, parts.below});
  FacesUnder& under = found->second;
  if (!isNew) return under;
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  under.faces = FacesSeen(parts);
  under.bodies = BodiesFromSide(under.faces, plane);
  under.part = LookUnderText(under.faces, plane);
  return under;
}

bool PartsInView::HaveAnyUnder(const Cover& place) {
  const QORMathPlane plane = PlaneOfDrawing(*place.drawing);
  return std::ranges::any_of(AllIn(*place.drawing->Document()),
                             [&](const Shape& shape) { return Overlap(BoxRound(shape, plane), place.text); });
}

PartsInView::PartsAround PartsInView::LookAround(const Feature& drawing, const QORMathPlane& plane,
                                                 const Points2D& places, const PartsInPlace& own) {
  const auto [found, isNew] = shown_.try_emplace({drawing.Father(), own});
  if (isNew) found->second = SilhouettesAround(own, plane, moment_);
  PartsAround parts{.own = own, .shown = &found->second};
  for (const Silhouette& each : *parts.shown) {
    if (own.contains(each.Place())) continue;
    if (each.HoldsAny(places))
      parts.below.insert(each.Place());
    else
      parts.beside.push_back(&each);
  }
  return parts;
}

FacesInView PartsInView::FacesSeen(const PartsAround& parts) {
  FacesInView seen;
  for (const PartInPlace& part : parts.own) std::ranges::copy(FacesIn(part), std::back_inserter(seen));
  for (const PartInPlace& part : parts.below)
    std::ranges::copy_if(FacesIn(part), std::back_inserter(seen), [&](const Shape& face) {
      const auto hidesIt = [&](const Silhouette& other) { return other.Place() != part && other.Hides(face); };
      return std::ranges::none_of(*parts.shown, hidesIt);
    });
  return seen;
}

PartsInPlace PartsInView::PartsOf(const Feature& drawing) {
  const Feature* annotation = ShownBy(drawing);
  PartsInPlace parts;
  for (Feature* support : annotation ? annotation->Get(shower::Supports) : Features())
    for (const Feature* rge : RGEsOf(*support))
      if (Feature* geometry = rge->Get(RGEElement))
        for (const Feature* element : ElementsBehind(*geometry)) parts.insert(PartShowing(*element));
  return parts;
}

const std::vector<FaceOfPart>& PartsInView::FacesIn(const PartInPlace& part) {
  const auto [found, isNew] = faces_.try_emplace(part);
  if (isNew) found->second = readFaces_(part);
  return found->second;
}

std::vector<Shape> PartsInView::AllIn(const QORDocument& document) {
  const Feature* part = PartOf(&document);
  if (!part) return OutlinesIn(document, moment_);
  const std::vector<FaceOfPart>& faces = FacesIn({part, nullptr});
  return {faces.begin(), faces.end()};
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
  const std::optional<ToldSize> told = ToldSize::Of(dimension, *measured);
  const bool tellsDepth = !told && !centre && HasExtensionLines(dimension);
  if (told) {
    found.measured = told->middle;
    found.concernsText = true;
  }
  Points2D places;
  for (const MeasuredElement& each : *measured) places.push_back(plane.To2D(each.shape.Centre()));
  const PartsAround parts = LookAround(dimension, plane, places, PartsMeasuredBy(dimension));
  Areas bodies;
  AddAreasOf(parts.beside, bodies);
  if (!centre && !showsCircle) AddOutlinesOf(parts.beside, found.edges);
  const FacesInView faces = FacesSeen(parts);
  const Areas fromSide = BodiesFromSide(faces, plane);
  if (told) AddBodiesInLine(bodies, *told, found);
  if (told) AddBodiesInLine(fromSide, *told, found);
  AddApartFrom(RoomOf(*measured, plane), fromSide, bodies);
  for (const FaceOfPart& face : faces) {
    AddOtherFeature(face, *measured, told, plane, found);
    if (told) AddRoundInLine(face, *told, plane, found);
    if (told && !told->isWidth) AddGapInOutline(face, measured->front().shape, plane, found);
    if (tellsDepth) AddOtherDepth(face, plane.To3D(line.back() - line.front()), *measured, plane, found);
    if (showsCircle) {
      AddGapInWall(face, measured->front().shape, plane, found);
      AddFace(face, plane, found.edges);
    } else {
      AddEdgesUnderLine(face, plane, centre, line, found.edges);
    }
  }
  found.holes.insert(found.holes.end(), bodies.begin(), bodies.end());
  LeaveOutPoints(found.edges);
  return found;
}

}  // namespace host
