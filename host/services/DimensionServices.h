#pragma once

#include "annotation/Annotation.h"
#include "component/Services.h"
#include "model/FeatureInterfaces.h"

QOR_HANDLE(QORIZEQDimensionGeometry)
class QORIZEQDimensionGeometry : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimensionGeometry, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 12};

  // What its drawing measures, in order: geometry, or the connectors of geometry in instances. What is lost is left
  // out.
  virtual HRESULT GetGeometricElements(QORIZEQ* dimension, QORIUnknownList** elements) = 0;
  // The thread feature behind one of these elements.
  virtual HRESULT GetThread(QORBaseUnknown* element, QORISpecObject** thread) = 0;
};

// Gives a semantic dimension the type that its support implies.
QOR_HANDLE(QORIZEQExpertValuateFromAnnot)
class QORIZEQExpertValuateFromAnnot : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQExpertValuateFromAnnot, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 22};

  // Fails for what is no dimension.
  virtual HRESULT SetAnnotation(QORIZEQ* dimension) = 0;
  // Both say whether the support has a size; the dimension then has limits too. A non-semantic one isn't changed.
  virtual HRESULT Valuate(bool* valuated, bool* toleranced) = 0;
};
