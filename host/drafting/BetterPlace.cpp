#include "drafting/BetterPlace.h"

#include <optional>

#include "drafting/ArrowEnds.h"
#include "drafting/Clearance.h"
#include "drafting/Critic.h"
#include "drafting/Crowding.h"
#include "drafting/Hook.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TargetOfLink.h"
#include "geometry/Shape.h"
#include "model/Attempt.h"

namespace host {
namespace {

class BetterPlace {
public:
  BetterPlace(Feature& drawing, Feature& guide)
      : drawing_(drawing),
        guide_(guide),
        group_(GroupOf(drawing, &HasPlaceBesideMaster)),
        start_(HeldPointOf(guide)),
        critic_(drawing, start_) {}

  void Find(bool arrowStays) {
    if (critic_.IsInCrowd()) return;
    const double now = critic_.ComplaintsAbout(group_);
    if (now < MostBearable) return;
    fewest_ = now - LeastRelief;
    LookRoundArrow(0);
    if (!arrowStays) LookAlongGeometry();
    if (!best_) return;
    if (best_->arrowEnd.DistanceTo(start_) > 0) HoldLinkAt(guide_, best_->arrowEnd);
    MoveGroup(group_, best_->position - drawing_.Get(DrawingPosition));
  }

private:
  struct Place {
    QORMathPoint2D arrowEnd, position;
  };
  static constexpr double HardlyAny = 5;

  void LookAlongGeometry() {
    const QORMathVector2D along = WayOffTarget(guide_).Turned(QORPI / 2);
    for (const QORMathPoint2D& start : {start_, OppositeOnFace(guide_)})
      for (const double distance : {0, 7, -7, 14, -14, 21, -21}) {
        const QORAttempt trial;
        // Near the rim it might mean the next face.
        const double further = distance + std::copysign(ClearOfEdge, distance);
        if (ReachesTo(start + along * further) && ReachesTo(start + along * distance) && PointsClearly(drawing_))
          LookRoundArrow(std::abs(distance) / 2);
      }
  }

  bool ReachesTo(const QORMathPoint2D& point) {
    HoldLinkAt(guide_, point);
    return QORIsNoLength(HeldPointOf(guide_).DistanceTo(point));
  }

  void LookRoundArrow(double complaintsAboutArrow) {
    const QORAttempt trial;
    const QORMathPoint2D position = drawing_.Get(DrawingPosition);
    const Area text = BoxOfDrawing(drawing_);
    for (const Way& way : WaysAllRound(drawing_)) {
      if (fewest_ < complaintsAboutArrow + HardlyAny) return;
      if (critic_.SeesTextIn(Moved(text, way.start))) continue;
      MoveGroup(group_, position + way.start - drawing_.Get(DrawingPosition));
      const double complaints = complaintsAboutArrow + critic_.ComplaintsAbout(group_);
      if (complaints >= fewest_) continue;
      fewest_ = complaints;
      best_ = {HeldPointOf(guide_), drawing_.Get(DrawingPosition)};
    }
  }

  Feature &drawing_, &guide_;
  const Features group_;
  const QORMathPoint2D start_;
  Critic critic_;
  double fewest_ = 0;
  std::optional<Place> best_;
};

}  // namespace

QORMathVector2D FindBetterPlace(Feature& drawing, bool arrowStays) {
  const Features links = LinksToGeometry(drawing);
  if (links.empty() || StandsOnSurface(drawing) || IsPutByHand(drawing)) return {};
  Feature& guide = *links.front();
  const auto offArrow = [&] { return drawing.Get(DrawingPosition) - HeldPointOf(guide); };
  const QORMathVector2D before = offArrow();
  const bool isFixed = links.size() > 1 || HoldsWhereClicked(guide) || DrawingKind::Of(drawing).marksPlace;
  BetterPlace(drawing, guide).Find(arrowStays || isFixed);
  return offArrow() - before;
}

}  // namespace host
