#pragma once

// What every drawing answers. Coordinates are those of its drafting view.

#include "component/Lists.h"
#include "math/Math.h"

// So far off its geometry stands a new text, in mm.
inline constexpr double QORTextDistance = 20;

// What a leader or link can point at: annotations and TTRS.
QOR_HANDLE(QORIDrwMarkupable)
class QORIDrwMarkupable : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwMarkupable, QORBaseUnknown)
};

// Where on its target a link holds.
enum QORLinkAnchor {
  QORAnchorInPlane = 0,  // where the geometry meets the annotation plane
  QORAnchorOwnPoint = 1,
  QORAnchorExtensionLine = 3,
  QORAnchorDimension = 4,
  QORAnchorDimensionValue = 5,
  QORAnchorDimensionLine = 6,
  QORAnchorDimensionLineEnd = 7,
  QORAnchorDimensionDisplay = 8,
};

// A link of a drawing or a leader to what it follows.
QOR_HANDLE(QORIDrwAssociativeLink)
class QORIDrwAssociativeLink : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwAssociativeLink, QORBaseUnknown)
  // An annotation or a TTRS.
  virtual HRESULT GetTarget(QORBaseUnknown** target) = 0;
  virtual HRESULT SetTarget(QORBaseUnknown* target) = 0;
  virtual HRESULT GetMarkup(QORIDrwMarkupable** markup) = 0;
  // The anchor code with which it was made.
  virtual HRESULT GetAnchor(int* code) = 0;
  // The link holds where the target is seen at the point, or nearest to it; callers read that back.
  virtual HRESULT SetPoint(const QORMathPoint2D& point) = 0;
  virtual HRESULT GetPoint(QORMathPoint2D* point) = 0;
  virtual HRESULT Check(int* valid) = 0;
};

// Annotations, sets and links. Unsubscribed, a link keeps its target but no longer follows it.
QOR_HANDLE(QORIZEQSubscriber)
class QORIZEQSubscriber : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSubscriber, QORBaseUnknown)
  virtual HRESULT Subscribe() = 0;
  virtual HRESULT Unsubscribe() = 0;
};

QOR_HANDLE(QORIDrwAssociativePosition)
class QORIDrwAssociativePosition : public virtual QORIDrwAssociativeLink {
  QOR_INTERFACE(QORIDrwAssociativePosition, QORIDrwAssociativeLink)
};

QOR_HANDLE(QORIDrwAssociativeOrientation)
class QORIDrwAssociativeOrientation : public virtual QORIDrwAssociativeLink {
  QOR_INTERFACE(QORIDrwAssociativeOrientation, QORIDrwAssociativeLink)
};

// Place and links of a drawing. Leader ends stay when it moves.
QOR_HANDLE(QORIDrwAnnotation)
class QORIDrwAnnotation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwAnnotation, QORBaseUnknown)
  virtual HRESULT GetPosition(QORMathPoint2D* position) = 0;
  virtual HRESULT SetPosition(const QORMathPoint2D& position) = 0;
  virtual HRESULT Move(const QORMathVector2D& move) = 0;
  virtual HRESULT GetAngle(double* degrees) = 0;
  virtual HRESULT SetAngle(double degrees) = 0;
  virtual HRESULT GetPositionLink(QORIDrwAssociativePosition** link) = 0;
  virtual HRESULT GetOrientationLink(QORIDrwAssociativeOrientation** link) = 0;
  virtual HRESULT RemovePositionLink() = 0;
};

// The type in which drawings are made, attached to annotations and handed back.
QOR_HANDLE(QORIDftAnnotation)
class QORIDftAnnotation : public virtual QORIDrwAnnotation {
  QOR_INTERFACE(QORIDftAnnotation, QORIDrwAnnotation)
};

// A drawing as a block.
QOR_HANDLE(QORIDrwAnnotationComponent)
class QORIDrwAnnotationComponent : public virtual QORIDrwAnnotation {
  QOR_INTERFACE(QORIDrwAnnotationComponent, QORIDrwAnnotation)
  // Lower left, lower right, upper left, upper right; turned with the drawing.
  virtual HRESULT GetBox(QORMathPoint2D corners[4]) = 0;
  virtual HRESULT Rotate(double degrees) = 0;
  // The symbol goes to stand on the element, a dimension, and follows it.
  virtual HRESULT AttachTo(QORBaseUnknown* element) = 0;
  virtual HRESULT GetComponentCode(int* code) = 0;
  virtual HRESULT SetComponentCode(int code) = 0;
  virtual HRESULT Update() = 0;
};

// Answering it means that the properties toolbar can act on the object.
QOR_HANDLE(QORIDrwProperties)
class QORIDrwProperties : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwProperties, QORBaseUnknown)
  // Applies the object's properties, redraws it and publishes the model event.
  virtual HRESULT Refresh(int value = 0) = 0;
};

// Answered by the frames and roughness symbols of earlier documents.
QOR_HANDLE(QORIDrwMigrate)
class QORIDrwMigrate : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwMigrate, QORBaseUnknown)
  // A drawing of the current form, with content, place and links. The earlier one stays.
  virtual HRESULT Migrate(const IID& target, void** migrated) = 0;
};
