#pragma once

#include "annotation/Annotation.h"
#include "services/PickData.h"

class QORSO;

// Where an annotation goes in its view.
struct QORPlace {
  QORBaseUnknown_var draftingView;  // answers the annotation factories and the duplicator
  double depth = 0;
  QORMathPoint2D anchor;
  QORMathVector2D direction{0, 1};  // away from the geometry, of unit length
};

// Pick data, place, deletion.
QOR_HANDLE(QORIZEQPlacement)
class QORIZEQPlacement : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPlacement, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 25};

  // Of the first object of the selection; the transformation leads from the product shown into the part.
  virtual HRESULT GetPickData(const QORSO& selection, const QORMathTransformation& transformation,
                              QORPickData& pick) = 0;
  // Searches the view, builds and shows a new one, and activates that when the set has no active view.
  virtual HRESULT PlaceAnnotation(QORIZEQ* annotation, const QORPickData& pick, bool pointedAt, QORPlace& place) = 0;
  // Any object; in any order, twice, or when it is gone already.
  virtual HRESULT Delete(IUnknown* object) = 0;
};
