#pragma once

#include "component/Services.h"
#include "ttrs/RGE.h"
#include "ttrs/TTRS.h"

struct QORMathPoint;
class QORIZEQList;
QOR_HANDLE(QORIProduct)

// Everything around a TTRS: its elements, its relations, who uses it.
QOR_HANDLE(QORIZEQTTRSServices)
class QORIZEQTTRSServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTTRSServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 1};
  // `Geometry` asks for what the user sees: faces, axis systems, connectors; `RGE` for their RGE, broken ones too.
  enum ElementMode { Geometry = 1, RGE = 3 };

  // The elements of a TTRS, of an element, or of an object that stands for several. An element that has no RGE yet is
  // listed itself.
  virtual HRESULT GetElements(QORBaseUnknown* object, int mode, QORIUnknownList** elements) = 0;
  // Direct sub-TTRS in order; fails for one without.
  virtual HRESULT GetSubTTRS(QORITTRS* ttrs, QORITTRSList** list) = 0;
  // The TTRS whose links lead to this one: 1 directly, 2 through one other, 4 and 8 further. The codes add up.
  virtual HRESULT GetRelatedTTRS(QORITTRS* ttrs, int relation, QORITTRSList** list) = 0;
  // The annotations that have the TTRS anywhere among their supports, oldest first.
  virtual HRESULT GetAnnotations(QORITTRS* ttrs, QORIZEQList** annotations) = 0;
  // Oldest first, the TTRS that hold an RGE or an element, however deep; those that have a TTRS as a component. For
  // constructed geometry the one that it was built on.
  virtual HRESULT GetTTRSList(QORBaseUnknown* object, QORITTRSList** list) = 0;
  // The product whose set the TTRS serves.
  virtual HRESULT GetProduct(QORITTRS* ttrs, QORIProduct** product) = 0;
  // Of the lost RGE, the one whose former geometry was most like the element; of several the last.
  virtual HRESULT FindLikeLost(QORBaseUnknown* element, const QORListValQORBaseUnknown_var& lost, QORIRGE** like) = 0;
  // Tells that a user has given up the TTRS: it is deleted when nothing else points at it.
  virtual HRESULT ReleaseTTRS(QORITTRS* ttrs) = 0;
  // Tells that a new TTRS has taken the place of this one in a user surface.
  virtual HRESULT NotifyReplacement(QORITTRS* replaced) = 0;
};

// Keeps a TTRS in step with its geometry and its users.
QOR_HANDLE(QORIZEQTTRSUpdate)
class QORIZEQTTRSUpdate : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTTRSUpdate, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 17};

  // Brings the TTRS up to date, or deletes it when nobody uses it.
  virtual HRESULT UpdateTTRS(QORITTRS* ttrs) = 0;
  // Appends the TTRS of the single surfaces that make up this one.
  virtual HRESULT Expand(QORITTRS* ttrs, QORListValQORBaseUnknown_var& surfaces) = 0;
};

QOR_HANDLE(QORIZEQPointCoordinates)
class QORIZEQPointCoordinates : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPointCoordinates, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 39};

  // The coordinates of a point feature or a vertex, in its own part.
  virtual HRESULT GetPointCoordinates(QORBaseUnknown* point, QORMathPoint* coordinates) = 0;
};
