/*
 * Drags, turns and clicks the handles of annotations, moves the compass, and tells where they
 * stand. A handle is found by its name, or over an object that is selected first if need be; a
 * QORHandleUser then makes the motion and a callback gathers the outlines that appear meanwhile.
 * These points stay in the session until the next drag or turn of a handle, and the session facts
 * at the end give them as `preview`. The compass takes another way: it gets a list of growing
 * totals, not single steps.
 */
#include "command/Compass.h"
#include "component/Refusal.h"
#include "component/Session.h"
#include "player/core/Report.h"
#include "player/verbs/Holding.h"
#include "player/verbs/MenuEntries.h"
#include "visual/HandleUser.h"
#include "visual/Viewer.h"

namespace player {
namespace {

using namespace host;

// The points of the pictures that were on the screen only while the last handle was held.
struct LastDrag {
  std::vector<QORMathPoint> preview;
};

std::vector<QOR3DRep*> PicturesShown() { return QORViewer::GetSelectedViewer()->GetReps(); }

// Clears the points of the last drag and remembers the pictures on the screen before the motion
// starts, so it has to be called before the handle moves.
QORHandleUser WatchingHand() {
  InSession<LastDrag>() = {};
  const std::vector<QOR3DRep*> shown = PicturesShown();
  // Pictures are told apart by pointer: one that was there before counts as old even if its
  // outline has changed since.
  return QORHandleUser([before = std::vector<QOR3DRep_var>(shown.begin(), shown.end())] {
    std::vector<QORMathPoint>& preview = InSession<LastDrag>().preview;
    // copy_if appends to the same vector that this test reads, so a point is also compared with
    // those added just before it. Points closer than QOREpsg to a gathered one are dropped, which
    // keeps repeated outlines from piling up.
    const auto isNew = [&](const QORMathPoint& point) {
      return std::ranges::none_of(preview, [&](const QORMathPoint& each) { return each.DistanceTo(point) < QOREpsg; });
    };
    for (QOR3DRep* picture : PicturesShown())
      if (!std::ranges::count(before, picture, &QOR3DRep_var::Get))
        std::ranges::copy_if(picture->GetOutline(), std::back_inserter(preview), isNew);
  });
}

// Passes on whether the act is a `turn`; drags, clicks and menus look a handle up without it.
QOR3DManipulator& HandleOf(const Act& act) { return QORHandleUser::Find(act.Text("HANDLE"), act.Has("turn")); }

// The click that begins the drag selects the object, unless a command has its handles out already.
QOR3DManipulator& HandleOver(const std::string& name) {
  const QORPathElement_var path = Find(name);
  // Picks only when no handle is there yet and the engine is selecting; during a command a pick
  // would be input to that command.
  if (!user::HandleOver(*path) && TheEngine().IsSelecting()) user::Pick(*path);
  // Asked again, because the pick may have brought the handle out. The cast gives null for no
  // handle and for one of another kind.
  auto* handle = dynamic_cast<QOR3DManipulator*>(user::HandleOver(*path));
  if (!handle) throw Refusal(name + " shows no handles, so it can't be dragged");
  return *handle;
}

// One vector for each leg: `by 10 0 0 then by 0 5 0` gives two.
std::vector<QORMathVector> MovesOf(const Act& act) {
  return act.Has("then") ? std::vector{act.Vector("D"), act.Vector("E")} : std::vector{act.Vector("D")};
}

std::vector<double> AnglesOf(const Act& act) {
  return act.Has("then") ? std::vector{act.Number("ANGLE"), act.Number("MORE")} : std::vector{act.Number("ANGLE")};
}

// The handle is looked up before the keys are held, so that the click which selects the object in
// HandleOver is made without Shift or Control. The keys are released on leaving, also after a
// refusal.
void Drag(const Act& act) {
  QOR3DManipulator& handle = act.Has("HANDLE") ? HandleOf(act) : HandleOver(act.Text("NAME"));
  const Holding keys(act);
  WatchingHand().Drag(handle, MovesOf(act));
}

void Turn(const Act& act) {
  QOR3DManipulator& handle = HandleOf(act);
  WatchingHand().Turn(handle, AnglesOf(act));
}

void Click(const Act& act) {
  const Holding keys(act);
  // Works without WatchingHand, so the preview of the last drag stays as it was.
  QORHandleUser::Click(HandleOf(act));
}

QORMathAxis CompassAxis() {
  const std::optional<QORMathAxis> axis = TheCompass().GetAxis();
  if (!axis)
    throw Refusal("the compass stands on nothing; with no command running, select an annotation that may move");
  return *axis;
}

void MoveCompass(const char* title, const std::vector<QORMathTransformation>& totals) {
  // Reported but not refused: the scenario goes on when the annotation can't follow.
  if (!TheCompass().Drag(title, totals)) TheReport().Say("the annotation can't follow the compass that way");
}

void DragCompass(const Act& act) {
  // Called for its refusal only; the axis isn't needed for a move.
  CompassAxis();
  // Each leg is made in two halves, and every entry is the whole way from the start. Moves of 10 0
  // 0 and 0 4 0 give 5 0 0, 10 0 0, 10 2 0 and 10 4 0.
  std::vector<QORMathTransformation> totals;
  QORMathVector total;
  for (const QORMathVector& move : MovesOf(act))
    for (int half = 0; half < 2; ++half) totals.emplace_back(total = total + move * 0.5);
  MoveCompass("Move with the compass", totals);
}

void TurnCompass(const Act& act) {
  const QORMathPlane plane = CompassAxis().GetPlane();
  const QORMathVector direction = act.Has("about") ? act.Vector() : plane.GetNormal();
  // A zero vector gives no direction to turn about, so it is refused before a line is made of it.
  if (direction.Norm() <= QOREpsg) throw Refusal("the axis of a turn can't be 0 0 0");
  // As in DragCompass the entries are totals: the steps of both angles are summed in degrees and
  // converted last. All of them turn about the origin that the compass had before the turn.
  std::vector<QORMathTransformation> totals;
  double total = 0;
  for (const double angle : AnglesOf(act))
    for (const double step : QORHandleUser::StepsOfTurn(angle))
      totals.emplace_back(QORMathLine(plane.GetOrigin(), direction), (total += step) * QORDegreeToRadian);
  MoveCompass("Turn with the compass", totals);
}

const Verbs handleVerbs{
    "Handles and compass",
    {
        {"drag NAME by #DX #DY #DZ [then by #EX #EY #EZ] [with shift|control]",
         "Drags an annotation, which stays in its plane. The move is one in space; Shift inverts grid snapping.", Drag},
        {"drag handle HANDLE by #DX #DY #DZ [then by #EX #EY #EZ] [with shift|control]",
         "Drags a handle of the annotation that is selected or being edited; `show session` lists them.", Drag},
        {"turn handle HANDLE by #ANGLE degrees [then by #MORE degrees]",
         "Turns a corner counter-clockwise. Corners turn while the switch SelectRotate is on.", Turn},
        {"click handle HANDLE [with shift|control]", "Clicks a handle without moving it.", Click},
        {"choose ENTRY from the menu of handle HANDLE", "Right-clicks a handle and chooses an entry by its title.",
         [](const Act& act) { ChooseEntry(act, user::RightClick(HandleOf(act))); }},
        {"expect the menu of handle HANDLE offers|greys|lacks ENTRY", "Right-clicks a handle and looks for an entry.",
         [](const Act& act) { ExpectEntry(act, user::RightClick(HandleOf(act))); }},
        {"drag the compass by #DX #DY #DZ [then by #EX #EY #EZ]",
         "Drags the 3D compass, which stands on the annotation selected last.", DragCompass},
        {"turn the compass by #ANGLE degrees [then by #MORE degrees] [about #X #Y #Z]",
         "Turns it, about the normal of the annotation unless another axis is given.", TurnCompass},
    }};

// The extent along x: outline points at x 2, 7 and 4 give 5. An empty outline is caught first, as
// minmax needs at least one element.
double WidthOf(const QORManipulator& handle) {
  const std::vector<QORMathPoint> outline = handle.GetRep()->GetOutline();
  if (outline.empty()) return 0;
  const auto [left, right] = std::ranges::minmax(outline, {}, &QORMathPoint::x);
  return right.x - left.x;
}

const SessionDescriber handleFacts{[](Facts& facts) {
  std::vector<std::string> names;
  for (QORManipulator* each : QORManipulator::Shown()) {
    auto* handle = dynamic_cast<QOR3DManipulator*>(each);
    // Manipulators of other kinds are on the screen too; they have no place in these facts.
    if (!handle) continue;
    const bool turns = handle->GetStyle() == QOR3DManipulator::AboutLine;
    // AsWord keeps a name with a space, such as one that begins with "turning", a single word of
    // the list.
    names.push_back(AsWord(Concat(turns ? "turning " : "", handle->GetName())));
    const std::string name = Concat(turns ? "turning handle " : "handle ", handle->GetName());
    facts.Add(name, handle->GetPosition().GetOrigin());
    facts.AddDetail(name + " width", WidthOf(*handle));
  }
  facts.Add("handles", names);
  facts.Add("preview", InSession<LastDrag>().preview);
  const std::optional<QORMathAxis> compass = TheCompass().GetAxis();
  // The fact is there even when the compass stands on nothing; its list is empty then.
  facts.Add("compass", compass ? std::vector{compass->GetOrigin()} : std::vector<QORMathPoint>());
}};

}  // namespace
}  // namespace player
