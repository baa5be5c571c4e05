#include "QORZEQConnectionMgtServices.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDimensionTypes.h"
#include "annotation/Datum.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/Dimension.h"
#include "services/TTRSServices.h"

QORITTRS_var QORZEQConnectionMgtServices::GetTTRSOfAnnotation(QORBaseUnknown* annotation) {
  return QORZEQSupportOf(annotation);
}

bool QORZEQConnectionMgtServices::IsAssociated(QORITTRS* ttrs) {
  int state = QORLinkNone;
  const QORISpecObject_var feature = ttrs;
  return feature && SUCCEEDED(ttrs->GetLinkState(state)) && state == QORLinkTied &&
         !Is<QORITTRSGeometry>(QORISpecObject_var::Take(feature->GetFather()));
}

// What the datum's TTRS is linked to says nothing of a link that is broken in that TTRS itself, such as its direction;
// nor does the datum stand on the constructed geometry with which its face is associated.
QORITTRS_var QORZEQConnectionMgtServices::GetDatumParentTTRS(QORBaseUnknown* annotation) {
  const QORITTRS_var own = Is<QORIZEQDatum>(annotation) ? GetTTRSOfAnnotation(annotation) : nullptr;
  const QORITTRS_var parent = IsAssociated(own) ? nullptr : Ask(own, &QORITTRS::GetLinkedTTRS);
  return parent && (HasBrokenLinks(parent) || !HasBrokenLinks(own)) ? parent : nullptr;
}

// A curve is repaired edge by edge: one edge in the place of the whole curve would give another length.
QORITTRS_var QORZEQConnectionMgtServices::GetDimensionTTRS(QORBaseUnknown* annotation) {
  const QORIDrwDimDimension_var dimension = annotation;
  if (!dimension || QORZEQDimensionTypes::GetDraftingDimensionType(dimension) != QORDrwDimLengthCurvilinear)
    return nullptr;
  return Ask(GetTTRSOfAnnotation(annotation), &QORITTRS::GetLinkedTTRS);
}

HRESULT QORZEQConnectionMgtServices::CollectBrokenLinks(QORBaseUnknown* object, std::vector<QORIRGE_var>& links) {
  const QORITTRS_var ttrs = Is<QORITTRS>(object) ? QORITTRS_var(object) : GetTTRSOfAnnotation(object);
  const auto supports = QORService<QORIZEQTTRSServices>();
  QORIUnknownList_var rges;
  if (!ttrs || !supports || FAILED(supports->GetElements(ttrs, QORIZEQTTRSServices::RGE, rges.Out())))
    return E_UNEXPECTED;
  for (const QORIRGE_var rge : ItemsOf(rges))
    if (rge && IsLinkBroken(rge)) links.push_back(rge);
  return S_OK;
}

bool QORZEQConnectionMgtServices::HasBrokenLinks(QORBaseUnknown* object) {
  std::vector<QORIRGE_var> links;
  return SUCCEEDED(CollectBrokenLinks(object, links)) && !links.empty();
}
