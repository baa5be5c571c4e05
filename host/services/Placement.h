#pragma once

#include <optional>

#include "annotation/Annotation.h"
#include "ttrs/PickData.h"

class QORSO;

namespace host {
struct DimensionFigure;
}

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

  // The pick data of the first object of the selection; the transformation leads from the product shown into the part.
  virtual HRESULT GetPickData(const QORSO& selection, const QORMathTransformation& transformation,
                              QORPickData& pick) = 0;
  // Searches the view, builds and shows a new one, and activates that when the set has no active view. The annotation
  // goes to the view of its companion, if that suits. Without a companion, an annotation of an axis or middle plane
  // goes to the view of the feature's size.
  virtual HRESULT PlaceAnnotation(QORIZEQ* annotation, const QORPickData& pick, QORPlace& place,
                                  QORIZEQ* companion = nullptr) = 0;
  // Puts an annotation that means an axis or middle plane in line with the size of its feature. For any other one,
  // finds a place where it covers nothing.
  virtual void FindPlaceFor(QORIZEQ* annotation) = 0;
  // After the annotation has come to other geometry: when its view hides that, the annotation goes to a view that shows
  // it. From a hole that runs across the view to another such hole, it stays in its view.
  virtual void StayInSight(QORIZEQ* annotation, QORITTRS* former) = 0;
  // Deletes any object; in any order, twice, or when it is gone already. Annotations that hang on a deleted one go over
  // to their own geometry.
  virtual HRESULT Delete(IUnknown* object) = 0;
};

QOR_HANDLE(QORIXOVSet)

// Finds the view for an annotation: the active one of its set when that suits, else the one that suits and faces the
// viewer best, else a new one. A set without an active view gets that as its active one.
QOR_HANDLE(QORIZEQViewSearch)
class QORIZEQViewSearch : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQViewSearch, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 4};

  // Fails for an annotation without a set.
  virtual HRESULT SetAnnotation(QORIZEQ* annotation) = 0;
  // Without pick data, the geometry has to be seen, wherever the user stands.
  virtual void SetPickData(const QORPickData& pick) = 0;
  // The new annotation is to be read together with the companion, which may be null: the view of that comes before the
  // active one.
  virtual void SetCompanion(QORIZEQ* companion) = 0;
  // The new annotation is an exact dimension: it tells where the geometry of the located annotation lies, best in the
  // view of that. Only views that meet the demand suit, if there is one.
  virtual void TellPlaceOf(QORIZEQ* located, const host::DimensionFigure& demand) = 0;
  // In the coordinates of the product shown. Without this call, the viewpoint is that of the viewer.
  virtual void SetViewpoint(const QORMathVector& sight, const QORMathVector& up) = 0;
  virtual HRESULT Search() = 0;

  // The caller builds and shows a view that was created.
  virtual HRESULT GetView(QORIZEQView** view, unsigned char* created) = 0;
  virtual HRESULT GetPlacement(QORPlace& place) = 0;
  // Lays a view that nobody has chosen where it shows the annotation, which may be null, and faces the viewer if it
  // can. S_FALSE when it lies there already.
  virtual HRESULT LayView(QORIZEQView* view, QORIZEQ* annotation) = 0;
  // Where a new view of the set lies as long as nothing stands in it.
  virtual QORMathPlane PlaneFacingViewer(QORIXOVSet* set) = 0;
};

// Greys what doesn't lie in the active view of its set.
QOR_HANDLE(QORIZEQViewFilter)
class QORIZEQViewFilter : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQViewFilter, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 35};

  // Off at first.
  virtual int GetState() = 0;
  virtual HRESULT Switch(int on) = 0;
  // After a change of the active view.
  virtual HRESULT Refresh() = 0;
};

QOR_HANDLE(QORIZEQNameServices)
class QORIZEQNameServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQNameServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 0};

  // The name that the user reads, also for an object without an alias.
  virtual HRESULT GetObjectName(QORBaseUnknown* object, QORUnicodeString& name) = 0;
};
