// An annotation that stands on another one leaves its place to those that stand on it.

#include "QORECutAndPastableZEQ.h"
#include "drafting/Dimension.h"
#include "drafting/Text.h"
#include "services/LeaderServices.h"

namespace {

constexpr double DatumClearance = 10;

// Where the annotation holds on a dimension; on anything else there is no choice.
int GetDimensionAnchor(const QORIDrwAnnotation_var& annotation, QORBaseUnknown* master) {
  int anchor = QORAnchorOwnPoint;
  if (!Is<QORIDrwDimDimension>(master)) return anchor;
  const QORIDrwAssociativeLink_var links[] = {Ask(annotation, &QORIDrwAnnotation::GetOrientationLink),
                                              Ask(annotation, &QORIDrwAnnotation::GetPositionLink)};
  for (const QORIDrwAssociativeLink_var& link : links)
    if (Ask(link, &QORIDrwAssociativeLink::GetTarget) == master) link->GetAnchor(&anchor);
  return anchor;
}

// The datum's leader ends on the master, and it stands clear below that.
void HangDatumOn(QORBaseUnknown* master, const QORIZEQ_var& datum, QORIZEQLinkServices& links) {
  const QORIDrwAnnotationComponent_var symbol = datum;
  QORMathPoint2D above[4], own[4];
  if (FAILED(QORIDrwAnnotationComponent_var(master)->GetBox(above)) || FAILED(symbol->GetBox(own))) return;
  symbol->Move(above[0] - own[2] + (own[0] - own[2]).Normalized() * DatumClearance);
  const QORMathPoint2D middle = above[0] + (above[1] - above[0]) * 0.5;
  links.LinkLeader(datum, {.end = &middle, .master = QORIDrwMarkupable_var(master)});
}

}  // namespace

void QORECutAndPastableZEQ::PrepareRemoval() {
  const auto links = QORService<QORIZEQLinkServices>();
  const QORIZEQAssociativeVisu_var associative = this;
  QORBaseUnknown_var master;
  if (!links || FAILED(associative->GetMaster(master.Out(), nullptr, nullptr)) || !master) return;

  const int anchor = GetDimensionAnchor(this, master);
  for (const QORIZEQ_var follower : ItemsOf(Ask(this, &QORIZEQSlaveAnnotations::GetSlaveAnnotations))) {
    if (!IsEqual(Ask(Ask(follower, &QORIDrwAnnotation::GetPositionLink), &QORIDrwAssociativeLink::GetTarget))) continue;
    links->LinkElement(follower, {.anchor = anchor, .master = QORIDrwMarkupable_var(master), .update = false});
    if (Is<QORIDrwDatumFeature>(follower) || Is<QORIDrwDatumTarget>(follower)) HangDatumOn(master, follower, *links);
  }
}
