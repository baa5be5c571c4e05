/*
 * Tells by the position link whether a symbol stands on geometry, and moves a symbol together with
 * that link.
 */
#include "QORZEQStandingSymbol.h"

#include "QORZEQAnnotationHelpers.h"
#include "annotation/Note.h"
#include "drafting/Text.h"

bool QORZEQStandsOnGeometry(QORBaseUnknown* annotation) {
  if (!Is<QORIZEQNoa>(annotation) && !Is<QORIDftRough>(annotation)) return false;
  const QORBaseUnknown_var target =
      Ask(Ask(annotation, &QORIDrwAnnotation::GetPositionLink), &QORIDrwAssociativeLink::GetTarget);
  return QORZEQLeaderCountOf(annotation) == 0 && target && !Is<QORIZEQ>(target);
}

void QORZEQSlideOnGeometry(QORIDftAnnotation& symbol, const QORMathPoint2D& target) {
  const QORIDrwAssociativeLink_var link = Ask(&symbol, &QORIDrwAnnotation::GetPositionLink);
  QORMathPoint2D position, before, after;
  if (!Ask(link, &QORIDrwAssociativeLink::GetMarkup) || FAILED(symbol.GetPosition(&position))) return;
  link->GetPoint(&before);
  // The link may not take the whole shift, so the point is read back: asked for (10, 0) but moved
  // by (6, 0), the symbol also moves (6, 0).
  link->SetPoint(before + (target - position));
  link->GetPoint(&after);
  QORIDrwAnnotationComponent_var(&symbol)->Move(after - before);
}
