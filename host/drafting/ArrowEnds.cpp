#include "drafting/ArrowEnds.h"

#include <span>

#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/LeaderStore.h"
#include "drafting/TargetOfLink.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// An arrow on geometry, as its view shows both. It goes along with its drawing.
class Arrow {
public:
  explicit Arrow(const Feature& link)
      : drawing_(DrawingAbove(link)),
        view_(*drawing_.Father()),
        target_(link),
        end_(HeldPointOf(link)),
        tail_(TailOfLeader(*link.Father())) {
    const QORMathVector2D off = target_.WayOff(target_.At(link.Get(PlaceOnTarget)));
    axes_ = {off.Turned(QORPI / 2), off};
  }

  bool EndsInText() const { return HasTextIn(view_, RoomRound(end_, end_), &drawing_); }
  bool LeadsThroughText() const { return HasTextIn(view_, {end_, tail_, end_, tail_}, &drawing_); }

  // The shortest; none when there is no place. For the sake of lines it doesn't leave the outline of what is round.
  QORMathVector2D WayOffTexts(bool isAllClear) const {
    const bool staysOnOutline = isAllClear && !IsThere(end_ + axes_[1]);
    for (double distance = 1; distance <= FarOff; ++distance)
      for (const QORMathVector2D& axis : std::span(axes_).first(staysOnOutline ? 1 : 2))
        for (const QORMathVector2D& way : {axis * -distance, axis * distance})
          if (IsOffTexts(way, isAllClear) && IsWellWithin(end_ + way)) return way;
    return {};
  }

private:
  static Area RoomRound(const QORMathPoint2D& from, const QORMathPoint2D& to) {
    constexpr double Margin = 2;
    const QORMathVector2D along = from.DistanceTo(to) > 0 ? (to - from).Normalized() : QORMathVector2D(1, 0);
    const QORMathVector2D ahead = along * Margin, aside = ahead.Turned(QORPI / 2);
    return {from - ahead - aside, to + ahead - aside, from - ahead + aside, to + ahead + aside};
  }

  bool IsOffTexts(const QORMathVector2D& way, bool isAllClear) const {
    const Area room = RoomRound(end_ + way, end_ + way), roomOfLeader = RoomRound(end_ + way, tail_ + way);
    return isAllClear ? !IsTaken(view_, room, &drawing_) && !HasTextIn(view_, roomOfLeader, &drawing_)
                      : !HasTextIn(view_, room, &drawing_);
  }

  bool IsThere(const QORMathPoint2D& point) const {
    return QORIsNoLength(target_.PointOf(target_.At(target_.PlaceAt(point))).DistanceTo(point));
  }

  // Near the edge it might mean what lies beyond. A narrow face, or one that is seen from its side, has no other place.
  bool IsWellWithin(const QORMathPoint2D& point) const {
    return IsThere(point) && std::ranges::all_of(axes_, [&](const QORMathVector2D& axis) {
             return IsThere(point + axis * ClearOfEdge) == IsThere(point - axis * ClearOfEdge);
           });
  }

  const Feature &drawing_, &view_;
  const TargetOfLink target_;
  const QORMathPoint2D end_, tail_;
  std::array<QORMathVector2D, 2> axes_;  // along the geometry and off that
};

template <class WayOf>
void LeadArrows(Feature& drawing, WayOf wayOf) {
  if (!CoversNear(drawing, Cover(drawing))) return;
  for (const Feature* leader : AllLeadersOf(drawing)) {
    Feature* link = LinkOf(*leader);
    if (!link || !Feature::Of(link->Get(LinkTarget), TTRSType) || !LinkResolves(*link)) continue;
    const QORMathVector2D way = wayOf(Arrow(*link));
    if (way.Norm() == 0) continue;
    HoldLinkAt(*link, HeldPointOf(*link) + way);
    if (leader == drawing.Items(LeadersOf).front()) MoveDrawing(drawing, way);
  }
}

}  // namespace

void LeadArrowsOffTexts(Feature& drawing) {
  LeadArrows(drawing, [](const Arrow& arrow) {
    if (!arrow.EndsInText()) return QORMathVector2D();
    const QORMathVector2D way = arrow.WayOffTexts(true);
    return way.Norm() > 0 ? way : arrow.WayOffTexts(false);
  });
}

void LeadPastTexts(Feature& drawing) {
  LeadArrows(drawing,
             [](const Arrow& arrow) { return arrow.LeadsThroughText() ? arrow.WayOffTexts(true) : QORMathVector2D(); });
}

}  // namespace host
