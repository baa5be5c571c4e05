#pragma once

// Points that applications add to a part, and how an annotation reaches a point.

#include "geometry/Product.h"
#include "parameters/Parameter.h"

// Answered by the container of a part.
QOR_HANDLE(QORIPQNFactory)
class QORIPQNFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPQNFactory, QORBaseUnknown)
  // The three lengths become the point's own. It has its place once it is updated.
  virtual HRESULT CreatePointCoord(QORIVbeParm* x, QORIVbeParm* y, QORIVbeParm* z, QORISpecObject** point) = 0;
};

QOR_HANDLE(QORIPQNProceduralView)
class QORIPQNProceduralView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPQNProceduralView, QORBaseUnknown)
  // Makes it the last member of its part.
  virtual HRESULT InsertInProceduralView() = 0;
};

// Whether the document of the product may link to an element that was picked in that instance: to one of its own, or
// to one of a part below it. The instance is null in a part document.
bool QORIsWithinReach(QORIProduct* product, QORBaseUnknown* element, QORIProduct* instance);
// What it links to then: the element itself, or a connector in the product's own document. Empty when out of reach.
QORBaseUnknown_var QORLinkTargetFor(QORIProduct* product, QORBaseUnknown* element, QORIProduct* instance);
// The point feature on the path, else the vertex or other point at its end.
QORBaseUnknown_var QORPointIn(const QORPathElement& path);
