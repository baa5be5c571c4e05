#pragma once

#include "annotation/View.h"
#include "component/Services.h"

enum QORTransferObstacle {
  QORBoundToItsView,
  QORSizeUnreadable,  // in the plane of the view
  QORMasterStays,     // the annotation that it hangs on isn't in the view
};

// What can be done to a view.
QOR_HANDLE(QORIZEQViewServices)
class QORIZEQViewServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQViewServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 41};

  virtual HRESULT ActivateView(QORIZEQView* view) = 0;
  // Turns the viewer so that the user looks straight at it.
  virtual HRESULT DisplayView(QORIZEQView* view) = 0;
  // The area is a rectangle round all that the view holds, whatever becomes of that.
  virtual HRESULT CreateDisplayArea(QORIZEQView* view) = 0;
  virtual HRESULT RemoveDisplayArea(QORIZEQView* view) = 0;

  // Flips the plane and turns it by right angles, so that a text in it reads upright from the present viewpoint.
  virtual HRESULT OrientPlane(QORMathPlane& plane) = 0;
  // Up stays up. Its annotations stay where they are in space, and are read from the other side.
  virtual HRESULT InvertNormal(QORIZEQView* view) = 0;
  // Moves the view with its annotations.
  virtual HRESULT ApplyPlane(QORIZEQView* view, const QORMathPlane& plane) = 0;
  // Deletes a view that another one replaces; fails for one that isn't empty.
  virtual HRESULT RetireView(QORIZEQView* view) = 0;

  // The annotations keep their depth where their geometry reaches it, and their slaves go along. `refused` is 1 when
  // one of them could not go: it is of another set, is bound to its view or to a master that stays, or could not be
  // read in the new plane.
  virtual HRESULT TransferAnnotations(QORIZEQView* view, QORIZEQList* annotations, int* refused) = 0;
  // After a refusal: those of the annotations that this keeps from the view.
  virtual HRESULT GetRefused(QORIZEQView* view, QORIZEQList* annotations, QORTransferObstacle obstacle,
                             QORIZEQList** refused) = 0;
};
