/*
 * Each drawing that gives way keeps the sum of its shifts and the position where the last one left
 * it; standing anywhere else means that it was moved since. Taking a detour back shifts the
 * drawing by the opposite way. A dimension keeps its record, so that RepeatDetour can use it
 * again, while for other drawings it goes into a session map, from which TakeFormerDetour hands it
 * out once.
 */
#include "drafting/Detour.h"

#include <map>
#include <ranges>

#include "component/Session.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Critic.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionStance.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/Masters.h"
#include "model/Archive.h"
#include "model/Attempt.h"

namespace host {
namespace {

constexpr Attribute<Detour> DetourOfDrawing{"Detour"};
constexpr Attribute<QORMathVector2D> FirstWayAside{"FirstWayAside"};
const UndeclaredKeys ofDetour{&DetourOfDrawing, &FirstWayAside};

struct DetoursTakenBack : std::map<unsigned, Detour> {};  // by the numbers of their drawings

}  // namespace

void NoteDetour(Feature& drawing, const QORMathVector2D& way) {
  if (QORIsNoLength(way.Norm())) return;
  const QORMathPoint2D to = drawing.Get(DrawingPosition);
  const Detour former = drawing.Get(DetourOfDrawing);
  // The drawing has already moved when this runs. A shift is added only if it began where the last
  // one ended: after a way of (5, 0) to (15, 0), a shift of (0, 3) to (15, 3) began at (15, 0), so
  // the way becomes (5, 3). Otherwise the sum starts anew.
  const bool goesOn = HasMadeRoom(drawing) && QORIsNoLength(former.to.DistanceTo(to - way));
  drawing.Set(DetourOfDrawing, {goesOn ? former.way + way : way, to});
  if (!drawing.Find(FirstWayAside)) drawing.Set(FirstWayAside, way);
}

bool HasMadeRoom(const Feature& drawing) { return drawing.Find(DetourOfDrawing); }

QORMathVector2D DetourOf(const Feature& drawing) { return drawing.Get(DetourOfDrawing).way; }

bool IsFirstWayAside(const Feature& drawing, const QORMathVector2D& way) {
  return drawing.Find(FirstWayAside) && QORIsNoLength((way - drawing.Get(FirstWayAside)).Norm());
}

void TakeBackDetour(Feature& drawing) {
  // What has lost its geometry would find no way aside again.
  if (!HasMadeRoom(drawing) || HasLostHold(drawing)) return;
  const Detour detour = drawing.Get(DetourOfDrawing);
  if (!QORIsNoLength(drawing.Get(DrawingPosition).DistanceTo(detour.to))) return ForgetDetour(drawing);
  MoveDrawing(drawing, -detour.way);
  // The record stays on the dimension. Its position no longer matches the recorded end, which is
  // how IsBackFromDetour and RepeatDetour recognize it.
  if (drawing.Is(DimensionDrawingType)) return NoteStance(drawing);
  drawing.Set(DetourOfDrawing, {});
  InSession<DetoursTakenBack>()[drawing.Number()] = detour;
}

bool IsBackFromDetour(const Feature& drawing) {
  if (InSession<DetoursTakenBack>().contains(drawing.Number())) return true;
  return HasMadeRoom(drawing) &&
         !QORIsNoLength(drawing.Get(DrawingPosition).DistanceTo(drawing.Get(DetourOfDrawing).to));
}

std::optional<Detour> TakeFormerDetour(const Feature& drawing) {
  const auto taken = InSession<DetoursTakenBack>().extract(drawing.Number());
  return taken ? std::optional(taken.mapped()) : std::nullopt;
}

void ForgetFormerDetours() { InSession<DetoursTakenBack>().clear(); }

bool RepeatDetour(Feature& drawing) {
  if (!drawing.Is(DimensionDrawingType) || !IsBackFromDetour(drawing)) return false;
  const Detour detour = drawing.Get(DetourOfDrawing);
  MoveGroup(GroupOf(drawing, &HasPlaceBesideMaster), detour.way);
  NoteStance(drawing);
  // This shift began at the dimension's own place and not at the recorded end, so the record is
  // replaced: a way of (0, 7) stays (0, 7) instead of doubling.
  NoteDetour(drawing, detour.way);
  return true;
}

void LetComeBackTo(const DrawingBox& place, const Feature& drawing) {
  Features aside;
  for (const Cover* each : CoversIn(place, drawing).value_or(std::vector<const Cover*>())) {
    const Cover* before = CoverBeforeStep(*each->drawing);
    const bool hasMoved = before && !QORIsNoLength(before->text[0].DistanceTo(each->text[0]));
    if (hasMoved && HasMadeRoom(*each->drawing) && !IsOrHangsOn(drawing, *each->drawing))
      aside.push_back(const_cast<Feature*>(each->drawing));
  }
  for (Feature* each : aside) {
    QORAttempt attempt;
    TakeBackDetour(*each);
    for (Feature* other : GroupOf(*each, &HasPlaceBesideMaster) | std::views::drop(1)) FollowLinks(*other);
    // TakeBackDetour may have entered it there. This return is settled here, so TakeFormerDetour
    // must not hand it out later.
    InSession<DetoursTakenBack>().erase(each->Number());
    attempt.KeepIf(OkIf(IsClear(*each) && ComplaintsAbout(CoverNow(*each), CoverNow(drawing)) == 0));
  }
}

void ForgetDetour(Feature& drawing) {
  if (drawing.Find(DetourOfDrawing)) drawing.Set(DetourOfDrawing, {});
  if (drawing.Find(FirstWayAside)) drawing.Set(FirstWayAside, {});
  InSession<DetoursTakenBack>().erase(drawing.Number());
}

}  // namespace host
