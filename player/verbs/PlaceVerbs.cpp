// What matters about the place of a drawing, for scenarios that don't care where exactly it is.

#include <algorithm>

#include "annotation/Visibility.h"
#include "component/Refusal.h"
#include "drafting/Area.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/MeasuredBox.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "player/verbs/Subjects.h"
#include "ttrs/SeenFace.h"

namespace player {
namespace {

using namespace host;

// Boxes and lines that only touch are apart.
constexpr double Touch = 0.1;

// The drawing is looked up behind the leaf of the path that the name leads to. An object without
// one ends the act with a refusal, so callers can use the reference unchecked.
Feature& DrawingNamed(const Act& act) {
  Feature* drawing = DrawingBehind(Find(act.Text("NAME"))->GetLeaf());
  if (!drawing) throw Refusal(act.Text("NAME") + " has no drawing");
  return *drawing;
}

// Collects polylines first and cuts them into segments at the end. A leader gives its strokes; a
// dimension adds its own line and, where it has them, two extension lines.
std::vector<Segment2D> LinesOf(const Feature& drawing) {
  std::vector<Points2D> courses;
  for (const Feature* leader : AllLeadersOf(drawing))
    std::ranges::copy(StrokesOfLeader(*leader), std::back_inserter(courses));
  if (drawing.Is(DimensionDrawingType)) {
    // A copy, not a reference into the vector: the two push_back calls below may reallocate
    // courses and would leave a reference dangling.
    const Points2D line = courses.emplace_back(CourseOfLine(drawing));
    if (HasExtensionLines(drawing)) {
      const auto starts = StartsOfExtensionLines(drawing);
      // Extension lines are paired by position: the first start goes with the first point of the
      // dimension line, the last start with its last point.
      courses.push_back({starts.front(), line.front()});
      courses.push_back({starts.back(), line.back()});
    }
  }
  std::vector<Segment2D> lines;
  // Counting from 1 means that four points give three segments, while an empty course or a single
  // point gives none.
  for (const Points2D& course : courses)
    for (std::size_t each = 1; each < course.size(); ++each) lines.push_back({course[each - 1], course[each]});
  return lines;
}

// The negative margin draws the box in, so two texts that merely share an edge don't overlap.
Area TextOf(const Feature& drawing) { return WithMargin(BoxOfDrawing(drawing), -Touch); }

// Measures how much of each segment lies inside the box. One that clips a corner over 0.1 or less
// doesn't count.
bool RunsThrough(const Feature& drawing, const Area& text) {
  return std::ranges::any_of(LinesOf(drawing), [&](const Segment2D& line) { return LengthWithin(text, line) > Touch; });
}

// Compares the drawing with the others under the same father and refuses at the first conflict.
// Lines are tested in both directions, theirs against this text and its own against theirs. A
// drawing's own lines are not held against its own text.
void ExpectClear(const Act& act) {
  const Feature& drawing = DrawingNamed(act);
  const Area text = TextOf(drawing);
  for (Feature* other : drawing.Father()->Items(DrawingsOfView)) {
    const QORIZEQVisibility_var shown = ShownBy(*other);
    // Hidden drawings are passed over. One without a visibility object still counts as shown.
    if (other == &drawing || (shown && !shown->IsShown())) continue;
    const char* fault = Overlap(text, TextOf(*other))          ? " lies on the text of "
                        : RunsThrough(*other, text)            ? " has a line through its text, of "
                        : RunsThrough(drawing, TextOf(*other)) ? " has a line that runs through the text of "
                                                               : nullptr;
    if (fault) throw Refusal(Concat(act.Text("NAME"), fault, NameOf(ShownBy(*other))));
  }
}

// Where the view of the drawing shows the object: its geometry, or the box of its own drawing.
struct Sighted {
  Sighted(const std::string& name, const Feature& drawing)
      : plane(PlaneOfDrawing(drawing)), path(Find(name)), element(Feature::Of(path->GetLeaf())) {
    // The shape is moved by the placement of the whole path, so that it can be compared with the
    // plane of the view.
    if (const std::optional<Shape> own = ShapeOf(element)) shape = PlacementOf(*path) * *own;
    // After construction either shape or other is set, never both; IsAt, LiesOnLine and Box rely
    // on this.
    other = shape ? nullptr : DrawingBehind(path->GetLeaf());
    if (!shape && !other) throw Refusal(name + " has no place in a view");
  }

  // An annotation is met at its box or on one of its lines. Geometry is met where someone looking
  // at the view through this point sees it; a face must also be neither cut away nor covered
  // there.
  bool IsAt(const QORMathPoint2D& point) const {
    if (!shape) return DistanceTo(BoxOfDrawing(*other), point) < Touch || LiesOnLine(point);
    const QORMathLine sight(plane.To3D(point), -plane.GetNormal());
    const QORMathPoint seen = shape->SeenAlong(sight);
    // The point seen is projected back into the view, and its distance there decides. For the test
    // of a face it is first taken back into the coordinates of the element.
    return plane.To2D(seen).DistanceTo(point) < Touch &&
           (!element->Is(FaceType) || !IsCutOrCovered(*element, PlacementOf(*path).Inverse() * seen));
  }
  // Reads other, so it may be called only when there is no shape.
  bool LiesOnLine(const QORMathPoint2D& point) const {
    return std::ranges::any_of(LinesOf(*other), [&](const Segment2D& line) { return line.DistanceTo(point) < Touch; });
  }
  Area Box() const {
    if (!shape) return BoxOfDrawing(*other);
    Areas corners;
    // Each boundary point becomes an area of its own, and Round joins them into one box in the
    // view.
    for (const QORMathPoint& corner : shape->Boundary()) corners.push_back(AreaOf(plane.To2D(corner)));
    return Round(corners);
  }

  // Members are initialised in this order, and element is taken from path, so path has to stay
  // before it.
  QORMathPlane plane;
  QORPathElement_var path;
  Feature* element;
  std::optional<Shape> shape;
  Feature* other;
};

// Checks both ways: each named target needs an arrow, and each arrow a named target. With arrows
// on A and B but only A named, the first loop passes and the second refuses. Several arrows may
// share a target.
void ExpectPointsAt(const Act& act) {
  const Feature& drawing = DrawingNamed(act);
  const Features leaders = AllLeadersOf(drawing);
  if (leaders.empty()) throw Refusal(act.Text("NAME") + " has no arrow");
  std::vector<Sighted> targets;
  // Targets keep the order of the names, which lets the loop below find the name for the message
  // by index.
  for (const Word& name : act.All("NAMES")) targets.emplace_back(name.text, drawing);
  const auto isMet = [&](const Sighted& target) {
    return std::ranges::any_of(leaders,
                               [&](const Feature* leader) { return target.IsAt(leader->Get(LeaderPoints).front()); });
  };
  for (std::size_t each = 0; each < targets.size(); ++each)
    if (!isMet(targets[each]))
      throw Refusal(Concat("no arrow of ", act.Text("NAME"), " ends on ", act.All("NAMES")[each].text));
  for (const Feature* leader : leaders) {
    const QORMathPoint2D end = leader->Get(LeaderPoints).front();
    if (std::ranges::none_of(targets, [&](const Sighted& target) { return target.IsAt(end); }))
      throw Refusal(Concat("an arrow of ", act.Text("NAME"), " ends elsewhere, at ", end.x, " ", end.y));
  }
}

void ExpectBeside(const Act& act) {
  constexpr double Near = 25;
  const Feature& drawing = DrawingNamed(act);
  const Area own = Round({BoxOfDrawing(drawing)}), other = Sighted(act.Text("OTHER"), drawing).Box();
  // The largest of the four signed gaps. With x from 0 to 10 against 14 to 20, and overlapping
  // heights, the x gaps are -20 and 4 and those in y negative, so the result is 4. It is positive
  // as soon as one direction separates the boxes; for boxes apart in both, the larger gap counts,
  // not the diagonal.
  const double apart = std::max({own.front().x - other.back().x, other.front().x - own.back().x,
                                 own.front().y - other.back().y, other.front().y - own.back().y});
  // From -0.1 to 25 passes, so boxes that touch are still beside each other.
  if (apart < -Touch) throw Refusal(Concat(act.Text("NAME"), " lies on ", act.Text("OTHER")));
  if (apart > Near) throw Refusal(Concat(act.Text("NAME"), " is ", apart, " away from ", act.Text("OTHER")));
}

// The capitalised words are the keys by which the functions above read their arguments, so both
// must be renamed together.
const Verbs places{
    "Looking",
    {
        {"expect NAME is clear", "In its view, its text lies on no other, and no line runs through either.",
         ExpectClear},
        {"expect NAME points at NAMES...",
         "Its arrows end on these faces, edges or annotations, as its view shows them.", ExpectPointsAt},
        {"expect NAME is beside OTHER", "Its text is near the geometry or annotation, and not on it.", ExpectBeside},
    }};

}  // namespace
}  // namespace player
