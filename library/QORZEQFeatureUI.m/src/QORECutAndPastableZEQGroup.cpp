// Annotations that were positioned on each other and are pasted together keep their places within the group.

#include <algorithm>
#include <memory>

#include "QORECutAndPastableZEQ.h"
#include "drafting/Leader.h"
#include "model/FeatureInterfaces.h"
#include "services/LeaderServices.h"

namespace {

QORMathPoint2D PositionOf(const QORIDrwAnnotation_var& drawing) {
  QORMathPoint2D position;
  drawing->GetPosition(&position);
  return position;
}

std::optional<QORMathPoint2D> GetFirstLeaderAnchor(const QORIDrwEltWithLeader_var& drawing) {
  QORListValQORBaseUnknown_var leaders;
  drawing->GetLeaders(&leaders);
  return leaders.Size() > 0 ? std::optional(QORECutAndPastableZEQ::EndOf(leaders[1])) : std::nullopt;
}

int AnchorOf(const QORIDrwAssociativeLink_var& link) {
  int anchor = QORAnchorOwnPoint;
  link->GetAnchor(&anchor);
  return anchor;
}

// Takes points from around a master to around its copy. That may be longer or shorter, so the corner counts that is
// nearest to the member.
class Carrier {
public:
  Carrier(const QORIDrwAnnotationComponent_var& master, const QORIDrwAnnotationComponent_var& copy,
          const QORMathPoint2D& member)
      : degrees(QORECutAndPastableZEQ::AngleOf(copy) - QORECutAndPastableZEQ::AngleOf(master)) {
    QORMathPoint2D former[4], present[4];
    master->GetBox(former);
    copy->GetBox(present);
    const auto* nearest = std::ranges::min_element(former, {}, [&](auto& each) { return each.DistanceTo(member); });
    from_ = *nearest;
    to_ = present[nearest - former];
  }

  QORMathPoint2D operator()(const QORMathPoint2D& point) const {
    return to_ + (point - from_).Turned(degrees / QORRadianToDegree);
  }

  const double degrees;

private:
  QORMathPoint2D from_, to_;
};

}  // namespace

double QORECutAndPastableZEQ::AngleOf(const QORIDrwAnnotation_var& drawing) {
  double degrees = 0;
  drawing->GetAngle(&degrees);
  return degrees;
}

bool QORECutAndPastableZEQ::LeadsGroup(QORBaseUnknown* source) {
  const std::unique_ptr<QORListValQORBaseUnknown_var> links(
      QORISpecAttrAccess_var(source)->ListPointingObjects(QORIDrwAssociativePosition::InterfaceId));
  return links && links->Size() > 0;
}

// The copy stands off the end of its leader as its source does.
void QORECutAndPastableZEQ::MoveRepresentationToPoint(QORBaseUnknown* source) {
  const std::optional<QORMathPoint2D> former = GetFirstLeaderAnchor(source), present = GetFirstLeaderAnchor(this);
  if (former && present) QORIDrwAnnotation_var(this)->SetPosition(*present + (PositionOf(source) - *former));
}

QORIZEQ_var QORECutAndPastableZEQ::GetCopiedPositionalReference(const Map& map) {
  const QORIDrwAssociativePosition_var link = Ask(map.WasAssociatedTo(this), &QORIDrwAnnotation::GetPositionLink);
  return map.IsAssociatedTo(Ask(link, &QORIDrwAssociativeLink::GetTarget));
}

void QORECutAndPastableZEQ::PasteInGroup(QORIZEQ* master, const Map& map) {
  QORBaseUnknown* const source = map.WasAssociatedTo(this);
  const Carrier carry(map.WasAssociatedTo(master), master, PositionOf(source));
  DuplicateIntoPlaneOf(master);
  const QORIDrwAnnotation_var drawing = this;
  drawing->SetAngle(AngleOf(source) + carry.degrees);
  drawing->SetPosition(carry(PositionOf(source)));
  SetPositionalReference(master, map);

  // A leader that held on the master does so again; any other ends on the geometry.
  for (QORBaseUnknown* leader : Leaders()) {
    const QORIDrwAssociativeLink_var link = Ask(leader, &QORIDrwLeader::GetLink);
    if (master->IsEqual(map.IsAssociatedTo(Ask(link, &QORIDrwAssociativeLink::GetTarget))))
      AnchorLeader(leader, carry(EndOf(leader)), master, AnchorOf(link));
    else
      AnchorLeader(leader, carry(EndOf(leader)));
  }
}

// The copy follows the master in place, and in its angle too where its source does.
void QORECutAndPastableZEQ::SetPositionalReference(QORIZEQ* master, const Map& map) {
  const auto follow = [&](const QORIDrwAssociativeLink_var& link, QORIZEQLinkServices::Sort sort) {
    if (!master->IsEqual(map.IsAssociatedTo(Ask(link, &QORIDrwAssociativeLink::GetTarget)))) return;
    QORService<QORIZEQLinkServices>()->LinkElement(
        QORIZEQ_var(this),
        {.anchor = AnchorOf(link), .master = QORIDrwMarkupable_var(master), .sort = sort, .update = false});
  };
  QORBaseUnknown* const source = map.WasAssociatedTo(this);
  follow(Ask(source, &QORIDrwAnnotation::GetPositionLink), QORIZEQLinkServices::Position);
  follow(Ask(source, &QORIDrwAnnotation::GetOrientationLink), QORIZEQLinkServices::Orientation);
}
