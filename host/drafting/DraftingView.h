#pragma once

#include "drafting/Leader.h"

// The 2D view that carries an annotation view's drawings.
QOR_HANDLE(QORIView)
class QORIView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIView, QORBaseUnknown)
  virtual HRESULT GetViewType(int* type) = 0;
};

QOR_HANDLE(QORIDftView)
class QORIDftView : public QORIView {
  QOR_INTERFACE(QORIDftView, QORIView)
};

// Makes drawings in the drafting view that answers it.
QOR_HANDLE(QORIDrwAnnotationFactory)
class QORIDrwAnnotationFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwAnnotationFactory, QORBaseUnknown)
  // A new last leader; symbol -1 is the style's own.
  virtual HRESULT CreateLeader(QORIDftAnnotation* drawing, const QORMathPoint2D& end, int symbol,
                               QORIDrwLeader** created) = 0;
};

// The drafting standard of a document.
QOR_HANDLE(QORIDftStandard)
class QORIDftStandard : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftStandard, QORBaseUnknown)
};
