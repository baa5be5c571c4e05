#pragma once

// The kinds of solid features, as picks and commands tell them apart.

#include "geometry/Geometry.h"

// The two older kinds of hole list their wall only; the newer one lists all its faces.
QOR_MARKER(QORISimpleHole)
QOR_MARKER(QORITaperedHole)
QOR_MARKER(QORINewHole)
QOR_MARKER(QORIPrism)  // pads, pockets and slots
QOR_MARKER(QORIRevol)  // shafts
QOR_MARKER(QORIChamfer)

// An object that stands for several elements, such as a feature for its faces.
QOR_HANDLE(QORIMfGeometryAccess)
class QORIMfGeometryAccess : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIMfGeometryAccess, QORBaseUnknown)
  virtual QORListValQORBaseUnknown_var GetElements() = 0;
};
