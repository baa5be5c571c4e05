#pragma once

#include "annotation/Annotation.h"

enum QORZEQSurfaceFamily {
  QORZEQNoFaces = -1,
  QORZEQAllFaces = 0,
  QORZEQPlanarFaces = 1,
  QORZEQCylindricalFaces = 2,  // but for fillets
  QORZEQSphericalFaces = 3,
  QORZEQNonCanonicalFaces = 4,
  QORZEQFillets = 5,
  QORZEQFilletsOfRadius = 8,  // that of the annotation's parameter "Radius"
};

// Answered by default annotations: which faces their automatic search finds.
QOR_HANDLE(QORIZEQDefaultAnnotationSearch)
class QORIZEQDefaultAnnotationSearch : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDefaultAnnotationSearch, QORBaseUnknown)
  virtual HRESULT SetFamily(int family) = 0;
  virtual HRESULT GetFamily(int* family) = 0;
  // The faces that the part has now; in a product, those of each of its parts once. None in manual search.
  virtual HRESULT GetFoundFaces(QORIZEQList** faces) = 0;
};
