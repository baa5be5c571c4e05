#pragma once

// What a drafting view answers.

#include "drafting/Leader.h"

QOR_HANDLE(QORISketch)
QOR_HANDLE(QORIDrwText)
QOR_HANDLE(QORIDrwDatumFeature)
QOR_HANDLE(QORIDrwDatumTarget)
QOR_HANDLE(QORIDftRough)
QOR_HANDLE(QORIDftWelding)
QOR_HANDLE(QORIDftGDT)

enum QORZEQViewKind {
  QORZEQFrontView = 1,
  QORZEQLeftView = 2,
  QORZEQRightView = 3,
  QORZEQTopView = 4,
  QORZEQBottomView = 5,
  QORZEQRearView = 6,
  QORZEQSectionView = 9,
  QORZEQSectionCutView = 10,
};

constexpr bool IsProjectedViewKind(int kind) { return kind >= QORZEQLeftView && kind <= QORZEQRearView; }

// The definition of a drafting view: its plane in space. The drawings move with it.
QOR_HANDLE(QORIGenerSpec)
class QORIGenerSpec : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIGenerSpec, QORBaseUnknown)
  virtual HRESULT GetPlane(QORMathPlane* plane) = 0;
  virtual HRESULT SetPlane(const QORMathPlane& plane) = 0;
};

// The 2D view that carries an annotation view's drawings.
QOR_HANDLE(QORIView)
class QORIView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIView, QORBaseUnknown)
  virtual HRESULT GetGeometry(QORIGenerSpec** definition) = 0;
  // The sketch lies in the view's plane and moves with it; the first question makes it.
  virtual HRESULT GetSketch(QORISketch** sketch) = 0;
};

QOR_HANDLE(QORIDftView)
class QORIDftView : public QORIView {
  QOR_INTERFACE(QORIDftView, QORIView)
};

// Answered by every drawing.
QOR_HANDLE(QORIDrwEltInView)
class QORIDrwEltInView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwEltInView, QORBaseUnknown)
  virtual HRESULT GetView(QORIView** view) = 0;
};

// Makes drawings in the drafting view that answers it. `anchor` is the point on the geometry.
QOR_HANDLE(QORIDrwAnnotationFactory)
class QORIDrwAnnotationFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwAnnotationFactory, QORBaseUnknown)
  virtual HRESULT CreateText(const QORMathPoint2D& position, const QORUnicodeString& text, QORIDrwText** created) = 0;
  HRESULT CreateText(QORIDrwText** created) { return CreateText({}, {}, created); }
  virtual HRESULT CreateFlagNote(const QORMathPoint2D& anchor, QORIDrwText** created) = 0;
  // Both come with a leader to the anchor point. The lower text of a target is its label.
  virtual HRESULT CreateDatumFeature(const QORMathPoint2D& anchor, const QORMathPoint2D& position,
                                     const QORUnicodeString& label, QORIDrwDatumFeature** created) = 0;
  virtual HRESULT CreateDatumTarget(const QORMathPoint2D& anchor, const QORMathPoint2D& position,
                                    const QORUnicodeString& upper, const QORUnicodeString& lower,
                                    QORIDrwDatumTarget** created) = 0;
  // The texts may be null.
  virtual HRESULT CreateRoughness(const QORMathPoint2D& position, const QORUnicodeString* sixTexts,
                                  QORIDftRough** created) = 0;
};

// The second factory of a drafting view.
QOR_HANDLE(QORIDftAnnotationFactory)
class QORIDftAnnotationFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftAnnotationFactory, QORBaseUnknown)
  enum FrameMode { WithLeader = -1, WithoutLeader = -2 };
  // An empty tolerance frame. `leader` may be null; it gets the leader to the anchor point, or null without one.
  virtual HRESULT CreateGDT(int mode, const QORMathPoint2D& anchor, const QORMathPoint2D& position,
                            QORIDrwLeader** leader, QORIDftGDT** created) = 0;
  // Comes with a leader that ends at the position.
  virtual HRESULT CreateWelding(const QORMathPoint2D& position, QORIDftWelding** created) = 0;
};

// Makes full copies in the drafting view that answers it, of drawings from any view.
QOR_HANDLE(QORIDftAnnotDuplicator)
class QORIDftAnnotDuplicator : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftAnnotDuplicator, QORBaseUnknown)
  // The copy's links point where the source's do.
  virtual HRESULT Duplicate(QORIDftAnnotation* source, QORIDftAnnotation** created) = 0;
};
