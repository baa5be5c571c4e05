#pragma once

// Parts, products, their instances, and the connectors that reach geometry in an instance.

#include "math/Math.h"
#include "model/FeatureInterfaces.h"

class QORPathElement;

// A product: a reference, or an instance of one with a place.
QOR_HANDLE(QORIProduct)
class QORIProduct : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIProduct, QORBaseUnknown)
  // Loaded for viewing only, or with exact geometry.
  static constexpr const char* VisuMode = "VisuMode";
  static constexpr const char* BRepMode = "BRepMode";

  virtual QORUnicodeString GetWorkMode() = 0;
  virtual HRESULT ChangeWorkMode(const QORUnicodeString& mode) = 0;
  // A reference gives itself.
  virtual HRESULT GetReferenceProduct(QORIProduct** reference) = 0;
  // The part that it shows; fails for an assembly.
  virtual HRESULT GetRepresentation(QORBaseUnknown** part) = 0;
};

QOR_HANDLE(QORIPrtPart)
class QORIPrtPart : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrtPart, QORBaseUnknown)
  virtual HRESULT GetProduct(QORIProduct** product) = 0;
};

// Answered by the container of a part, and not by that of a product.
QOR_HANDLE(QORIPrtContainer)
class QORIPrtContainer : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrtContainer, QORBaseUnknown)
  virtual QORISpecObject_var GetPart() = 0;
};

QOR_HANDLE(QORIMovable)
class QORIMovable : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIMovable, QORBaseUnknown)
  // From its own coordinates to those of the other product; null stands for the root.
  virtual HRESULT GetRelativePosition(QORIMovable* reference, QORMathTransformation& position) = 0;
};

// Answered by connectors and, standing for themselves, by point features.
QOR_HANDLE(QORIConnector)
class QORIConnector : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIConnector, QORBaseUnknown)
  // Empty once the element is deleted.
  virtual QORBaseUnknown_var GetDesignatedElement() = 0;
};

// A part document has one too.
QORIProduct_var PrdGiveDocRootProduct(QORDocument* document);
// The instance in which the connector reaches its element; empty when it has none.
QORIProduct_var PrdGetProductOfConnector(QORIConnector* connector);
// Whether that is the innermost instance of the path, which may show it further out.
bool PrdIsConnectedThrough(QORIConnector* connector, const QORPathElement& path);

class QORD2iV7KContextToolbox {
public:
  // From the coordinates of the picked part to those of the active one.
  static HRESULT GetPartToPartContextTransfo(const QORPathElement* active, const QORPathElement* picked,
                                             QORMathTransformation& transformation);
  // From the coordinates of the picked part to those of the product shown; the identity in a part document.
  static HRESULT GetMechPartToContextTransfo(const QORPathElement* path, QORMathTransformation& transformation);
};
