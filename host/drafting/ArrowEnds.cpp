#include "drafting/ArrowEnds.h"

#include <algorithm>
#include <span>

#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/LeaderStore.h"
#include "drafting/TargetOfLink.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// What has to be clear at a place for an arrow: its end and its leader, the end alone, or that of texts only.
enum class Clearness { OfAll, OfEnd, OfEndFromTexts };

// An arrow on geometry, as its view shows both. It goes along with its drawing.
class Arrow {
public:
  explicit Arrow(const Feature& link)
      : drawing_(DrawingAbove(link)),
        view_(*drawing_.Father()),
        target_(link),
        isClicked_(HoldsWhereClicked(link)),
        end_(HeldPointOf(link)),
        tail_(TailOfLeader(*link.Father())) {
    const QORMathVector2D off = target_.WayOff(target_.At(link.Get(PlaceOnTarget)));
    axes_ = {off.Turned(QORPI / 2), off};
  }

  bool EndsInText() const { return HasTextIn(view_, RoomRound(end_, end_), &drawing_); }
  // Where the user has clicked, it may do so.
  bool EndsOnSizeOrArrow() const { return !isClicked_ && HasSizeOrArrowIn(view_, RoomRound(end_, end_), &drawing_); }
  bool LeadsThroughText() const { return HasTextIn(view_, {end_, tail_, end_, tail_}, &drawing_); }

  // The shortest; none when there is no place. For the sake of lines it doesn't leave the outline of what is round.
  QORMathVector2D WayTo(Clearness clearness) const {
    const bool staysOnOutline = clearness != Clearness::OfEndFromTexts && !IsThere(end_ + axes_[1]);
    const auto axes = std::span(axes_).first(staysOnOutline ? 1 : 2);
    for (double distance = 1; distance <= FarOff; ++distance)
      for (const QORMathVector2D& axis : axes)
        for (const QORMathVector2D& way : {axis * -distance, axis * distance})
          if (IsClear(way, clearness) && IsWellWithin(end_ + way, axes)) return way;
    return {};
  }

private:
  static Area RoomRound(const QORMathPoint2D& from, const QORMathPoint2D& to) {
    constexpr double Margin = 2;
    const QORMathVector2D along = from.DistanceTo(to) > 0 ? (to - from).Normalized() : QORMathVector2D(1, 0);
    const QORMathVector2D ahead = along * Margin, aside = ahead.Turned(QORPI / 2);
    return {from - ahead - aside, to + ahead - aside, from - ahead + aside, to + ahead + aside};
  }

  bool IsClear(const QORMathVector2D& way, Clearness clearness) const {
    const Area room = RoomRound(end_ + way, end_ + way);
    if (clearness == Clearness::OfEndFromTexts) return !HasTextIn(view_, room, &drawing_);
    return !IsTaken(view_, room, &drawing_) &&
           (clearness == Clearness::OfEnd || !HasTextIn(view_, RoomRound(end_ + way, tail_ + way), &drawing_));
  }

  bool IsThere(const QORMathPoint2D& point) const {
    return QORIsNoLength(target_.PointOf(target_.At(target_.PlaceAt(point))).DistanceTo(point));
  }

  // Near the edge it might mean what lies beyond. A narrow face, or one that is seen from its side, has no other place.
  bool IsWellWithin(const QORMathPoint2D& point, std::span<const QORMathVector2D> axes) const {
    return IsThere(point) && std::ranges::all_of(axes, [&](const QORMathVector2D& axis) {
             return IsThere(point + axis * ClearOfEdge) == IsThere(point - axis * ClearOfEdge);
           });
  }

  const Feature &drawing_, &view_;
  const TargetOfLink target_;
  const bool isClicked_;
  const QORMathPoint2D end_, tail_;
  std::array<QORMathVector2D, 2> axes_;  // along the geometry and off that
};

// Of the arrows that end on geometry.
Features LinksToGeometry(const Feature& drawing) {
  Features links;
  for (const Feature* leader : AllLeadersOf(drawing))
    if (Feature* link = LinkOf(*leader); link && Feature::Of(link->Get(LinkTarget), TTRSType) && LinkResolves(*link))
      links.push_back(link);
  return links;
}

template <class WayOf>
void LeadArrows(Feature& drawing, WayOf wayOf) {
  if (!CoversNear(drawing, Cover(drawing))) return;
  for (Feature* link : LinksToGeometry(drawing)) {
    const QORMathVector2D way = wayOf(Arrow(*link));
    if (way.Norm() == 0) continue;
    HoldLinkAt(*link, HeldPointOf(*link) + way);
    if (link->Father() == drawing.Items(LeadersOf).front()) MoveDrawing(drawing, way);
  }
}

}  // namespace

bool PointsClearly(const Feature& drawing) {
  return std::ranges::none_of(LinksToGeometry(drawing), [](const Feature* link) {
    const Arrow arrow(*link);
    return arrow.EndsInText() || arrow.EndsOnSizeOrArrow();
  });
}

void LeadArrowsClear(Feature& drawing) {
  LeadArrows(drawing, [](const Arrow& arrow) {
    const bool endsInText = arrow.EndsInText();
    if (!endsInText && !arrow.EndsOnSizeOrArrow()) return QORMathVector2D();
    for (const Clearness clearness : {Clearness::OfAll, Clearness::OfEnd})
      if (const QORMathVector2D way = arrow.WayTo(clearness); way.Norm() > 0) return way;
    return endsInText ? arrow.WayTo(Clearness::OfEndFromTexts) : QORMathVector2D();
  });
}

void LeadPastTexts(Feature& drawing) {
  LeadArrows(drawing, [](const Arrow& arrow) {
    return arrow.LeadsThroughText() ? arrow.WayTo(Clearness::OfAll) : QORMathVector2D();
  });
}

}  // namespace host
