#pragma once

#include "annotation/View.h"
#include "component/Services.h"
#include "geometry/Sketch.h"

class QORPathElement;

// Section views along the profile of a sketch.
QOR_HANDLE(QORIZEQExtractionServices)
class QORIZEQExtractionServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQExtractionServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 45};
  enum Kind { Aligned = 0, Offset = 1 };

  // The path ends at the sketch, and tells in which instance it is meant. The curves are one open chain of lines; for
  // an offset view, parallel ones with steps at right angles between.
  virtual bool AcceptSketch(const QORPathElement& sketch, Kind kind) = 0;
  // In the set of the product in work.
  virtual HRESULT CreateExtractionView(const QORPathElement& sketch, Kind kind, bool isSectionCut, bool inverted,
                                       QORIZEQView** view) = 0;
  // With the views that were made for it.
  virtual HRESULT DeleteExtractionView(QORIZEQView* view) = 0;
  // From now on the sketch moves with its support, which is of the same part.
  virtual HRESULT RegisterSketch(QORBaseUnknown* support, QORISketch* sketch) = 0;
};
