/*
 * Resolves a script's reference in the constructor and holds the geometry until the destructor,
 * which removes it again if it is a feature without a father. In between, IsShownBy tells whether
 * a product leads to the geometry, and MakeTTRS makes a TTRS on the path to it, so the test
 * belongs before the making.
 */
#include "QORZEQResolvedReference.h"

#include <algorithm>

#include "QORZEQJournalingServices.h"
#include "services/TTRSAgent.h"

bool QORZEQShareDocument(const QORILinkableObject_var& geometry, const QORILinkableObject_var& set) {
  return geometry && set && geometry->GetDocument() == set->GetDocument();
}

QORZEQResolvedReference::QORZEQResolvedReference(QORIAReference* reference, QORScriptSelectionFilter filter,
                                                 Selection::Mode mode) {
  // Leaves the geometry empty and the failure at E_FAIL.
  if (!reference) return;
  QORBaseUnknown_var selected = reference;
  int kind = Selection::SubElement;
  Selection::sSpecTypeDetermination(reference, kind);
  if (kind == Selection::SubElement)
    if (const HRESULT result = Selection::sDetermineSelectionObject(reference, filter, mode, selected.Out());
        FAILED(result))
      failure_ = result;
  // If no object can be had from the selection, the selection itself serves as the geometry.
  if (selected && FAILED(GetObjectFromReference(selected, geometry_))) geometry_ = selected;
}

QORZEQResolvedReference::~QORZEQResolvedReference() {
  QORZEQJournalingServices().RemoveFeatureWithoutFather(geometry_);
}

bool QORZEQResolvedReference::IsShownBy(QORBaseUnknown* product) const {
  if (QORZEQShareDocument(geometry_, product)) return true;
  const QORPathElement_var path = QORPathOf(geometry_, QORPathOf(product));
  return product && path && std::ranges::any_of(*path, [&](QORBaseUnknown* each) { return product->IsEqual(each); });
}

QORITTRS_var QORZEQResolvedReference::MakeTTRS(QORIProduct* product, const QORPathElement* context) const {
  const QORPathElement_var path = context ? QORPathOf(geometry_, context) : nullptr;
  QORZEQTTRSAgent* agent = nullptr;
  // The path is tested first, so no agent is created without one.
  if (!path || FAILED(QORZEQTTRSAgent::CreateTTRSAgent(0, &agent, product))) return nullptr;
  QORSO selection;
  selection.AddElement(path);
  QORITTRS_var ttrs;
  agent->GetTTRS(&selection, ttrs.Out());
  // The agent is asked to destroy itself later instead of being deleted here; it must not be used
  // after this.
  agent->RequestDelayedDestruction();
  return ttrs;
}
