/*
 * Decides which elements under the cursor a command may take: products, points or reference
 * frames. A nonzero answer from IsElementValid accepts the candidate, and a null candidate is
 * refused. The point and set filters depend on what their command gave them beforehand, the
 * context product and the set.
 */
#include "QORZEQDeviationFilters.h"

#include "annotation/Annotation.h"
#include "annotation/Datum.h"
#include "geometry/Geometry.h"
#include "geometry/Points.h"
#include "model/Document.h"

int QORZEQDeviationProductFilter::IsElementValid(QORPathElement* candidate) {
  return candidate && AcceptProduct(candidate->Find<QORIProduct>());
}

bool QORZEQDeviationProductFilter::AcceptProduct(QORIProduct* product) {
  return Is<QORIXOVSetHolder>(Ask(product, &QORIProduct::GetReferenceProduct));
}

int QORZEQDeviationPointFilter::IsElementValid(QORPathElement* candidate) {
  if (!candidate) return 0;
  // A leaf that is a QORIPQNTool is judged as it is; for another pick the point is taken from the
  // whole path.
  const QORBaseUnknown_var element =
      Is<QORIPQNTool>(candidate->GetLeaf()) ? QORBaseUnknown_var(candidate->GetLeaf()) : QORPointIn(*candidate);
  // A point that was constructed in an assembly has neither an instance nor a part to hold a point feature for it.
  const bool liesInAssembly =
      QORDocument::Of(element) == QORDocument::Of(context_) && !Ask(context_, &QORIProduct::GetRepresentation);
  // The extra test runs last, so it is asked just about candidates that passed the other two.
  return !liesInAssembly && QORIsWithinReach(context_, element, candidate->Find<QORIProduct>()) &&
         (!accepts_ || accepts_(*candidate));
}

int QORZEQDeviationSetFilter::IsElementValid(QORPathElement* candidate) {
  // Stays null when the leaf is no reference frame, which refuses the pick.
  const QORIZEQReferenceFrame_var frame = candidate ? candidate->GetLeaf() : nullptr;
  return set_ && frame && set_ == Ask(frame, &QORIZEQ::GetSet);
}
