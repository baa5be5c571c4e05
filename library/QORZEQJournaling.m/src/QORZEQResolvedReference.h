#pragma once

#include "geometry/Product.h"
#include "scripting/References.h"
#include "ttrs/TTRS.h"

// Geometry has the coordinates of its own document: what a set of another one made on it would stand in a wrong place.
bool QORZEQShareDocument(const QORILinkableObject_var& geometry, const QORILinkableObject_var& set);

// The geometry behind a script's reference, for the time of one call.
class QORZEQResolvedReference {
public:
  using Selection = QORScriptSelectionSubElementServices;

  QORZEQResolvedReference(QORIAReference* reference, QORScriptSelectionFilter filter, Selection::Mode mode);
  QORZEQResolvedReference(const QORZEQResolvedReference&) = delete;
  // Removes what the host has made just for this call.
  ~QORZEQResolvedReference();

  // Empty when the reference can't be resolved; `Failure` then has the code for the script.
  const QORBaseUnknown_var& Geometry() const { return geometry_; }
  HRESULT Failure() const { return failure_; }

  // Whether the product or instance holds the geometry. A path built below one that doesn't would go through another.
  bool IsShownBy(QORBaseUnknown* product) const;
  // For the annotations of that product, or of the one in work. The context chooses among the instances of the part.
  QORITTRS_var MakeTTRS(QORIProduct* product, const QORPathElement* context) const;

private:
  QORBaseUnknown_var geometry_;
  HRESULT failure_ = E_FAIL;
};
