#pragma once

// What the features of a part tell about their parameters, so that dimensions can be tied to them.

#include "annotation/DimensionKinds.h"
#include "geometry/PartFeatures.h"
#include "model/FeatureInterfaces.h"

class QORSO;
QOR_HANDLE(QORIDimCst)
QOR_HANDLE(QORIVbeParm)

// Answered by features and sketches whose parameters can be dimensioned.
QOR_HANDLE(QORIZEQFeatureDimensioning)
class QORIZEQFeatureDimensioning : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQFeatureDimensioning, QORBaseUnknown, "561C2962-6EFA-11D6-BEC5-0003479EC69D")
  // Brings the feature up to date, so that parameters and geometry agree. To be called before any list is read.
  virtual HRESULT Prepare() = 0;
  // In order. A pattern has those of its original; a threaded hole or shaft has those of its thread too.
  virtual QORListValQORISpecObject_var GetParameters() = 0;
  // Adds the paths of the faces or edges that the parameter measures, for a pattern those of its original. Directly
  // above each stands one object that lists them all (QORIMfGeometryAccess). Fails when one of them is lost. A
  // parameter of a thread gives one path, that of the hole or shaft.
  virtual HRESULT GetDrivenGeometry(QORISpecObject* parameter, QORSO& paths) = 0;
  // The type of the dimension that shows the parameter.
  virtual HRESULT GetDimensionType(QORISpecObject* parameter, QORZEQDimensionType& type,
                                   QORZEQLinearDimensionSubType& subtype) = 0;
  virtual HRESULT GetConstraint(QORISpecObject* parameter, QORIDimCst** constraint) = 0;
};

// A hole or shaft.
QOR_MARKER(QORIPrtThreadable)

// Answered by threads, and by the holes and shafts that have one.
QOR_HANDLE(QORIPrtThreadStandard)
class QORIPrtThreadStandard : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrtThreadStandard, QORBaseUnknown)
  // The tolerance classes that a dimension of the thread can show.
  virtual HRESULT GetToleranceClasses(QORListValQORUnicodeString& names) = 0;
  virtual HRESULT GetDepthParameter(QORIVbeParm** depth) = 0;
  // Diameter and pitch count when the text of the designation is empty.
  virtual HRESULT GetDiameterParameters(QORIVbeParm** designation, QORIVbeParm** diameter, QORIVbeParm** pitch) = 0;
};
