#pragma once

// What dimensions answer as annotations. Values are millimetres and radians.

#include "annotation/DimensionKinds.h"
#include "model/FeatureInterfaces.h"

QOR_HANDLE(QORITTRS)

// Semantic and basic dimensions.
QOR_HANDLE(QORIZEQSemanticDimension)
class QORIZEQSemanticDimension : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSemanticDimension, QORBaseUnknown, "75A60F7E-4006-11D3-A92C-006094B99C4B")
};

QOR_HANDLE(QORIZEQNonSemanticDimension)
class QORIZEQNonSemanticDimension : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQNonSemanticDimension, QORBaseUnknown, "53CE38E6-93B9-11D4-907C-0004AC96DF1D")
};

// A dimension that answers this interface is semantic.
QOR_HANDLE(QORIZEQAdvDim)
class QORIZEQAdvDim : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQAdvDim, QORBaseUnknown, "5EE4A2B1-EF57-4AF7-A026-4D66C2A2FDA5")
  // The oriented types need a support of exactly two components.
  virtual HRESULT SetDimensionType(QORZEQDimensionType type) = 0;
};

// Semantic dimensions.
QOR_HANDLE(QORIZEQDimensionValue)
class QORIZEQDimensionValue : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimensionValue, QORBaseUnknown, "75A60FA2-4006-11D3-A92C-006094B99C4B")
  // The value that the drawing of the dimension measures; fails without a drawing.
  virtual HRESULT GetValue(double* value) = 0;
  // Deviations from the value. Setting them makes the limits numerical; the drawing follows when it is regenerated.
  virtual HRESULT SetLimits(double upper, double lower) = 0;
  // The limits in numbers, however they are stated. Fails for a class that isn't known, or has none at this size.
  virtual HRESULT GetLimits(double* upper, double* lower) = 0;
};

// Semantic dimensions.
QOR_HANDLE(QORIZEQTabulatedLimits)
class QORIZEQTabulatedLimits : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTabulatedLimits, QORBaseUnknown)
  // The deviations of its fit class at its size. Fails for a class or a size that isn't known.
  virtual HRESULT GetTabulatedLimits(double* upper, double* lower) = 0;
  // Only a feature of size takes a class, or the envelope requirement.
  virtual bool IsOnFeatureOfSize() = 0;
};

// Oriented dimensions: which of its two supports is the origin. The drawing follows when it is regenerated.
QOR_HANDLE(QORIZEQBasedTTRS)
class QORIZEQBasedTTRS : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQBasedTTRS, QORBaseUnknown)
  virtual HRESULT SetBasedTTRS(QORITTRS* ttrs) = 0;
  virtual HRESULT GetBasedTTRS(QORITTRS** ttrs) = 0;
};

// Semantic dimensions, also before the set has prepared them for it; a class can be chosen only afterwards.
QOR_HANDLE(QORIZEQGeneralTolerance)
class QORIZEQGeneralTolerance : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQGeneralTolerance, QORBaseUnknown)
  virtual HRESULT GetClassNames(QORListValQORUnicodeString* names) = 0;
  virtual HRESULT SetClass(const QORUnicodeString& name) = 0;
  // From 0; an index outside the list is refused.
  virtual HRESULT SetClassIndex(int index) = 0;
  virtual HRESULT GetClass(QORUnicodeString* name) = 0;
  // The class that the user is offered while the dimension has none. -1, as at first, leaves it to the settings.
  virtual HRESULT SetDefaultIndex(int index) = 0;
  virtual HRESULT GetDefaultIndex(int* index) = 0;
  // "±0.3": it depends on the class and on the size.
  virtual HRESULT GetToleranceText(QORUnicodeString* text) = 0;
};

// Every dimension: the feature parameters that drive it.
QOR_HANDLE(QORIZEQGenerativeParameters)
class QORIZEQGenerativeParameters : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQGenerativeParameters, QORBaseUnknown, "929D0DE6-7A16-11D6-BE3B-0002B33E3953")
  // Replaces the former parameters.
  virtual HRESULT Record(const QORListValQORISpecObject_var& parameters, QORISpecObject* feature) = 0;
  // Fails on a dimension that nothing drives.
  virtual HRESULT GetParameters(QORListValQORISpecObject_var* parameters, QORISpecObject** feature) = 0;
  // Nothing drives the dimension any more; its limits stay.
  virtual HRESULT Forget() = 0;
  // Takes the tolerance of the parameters into the dimension, unless that has limits of another kind than numbers.
  virtual HRESULT Apply() = 0;
  // After properties were copied onto its drawing: the dimension takes the limits that are drawn there, or those of
  // the source when that is semantic. From a source without limits it takes none, and keeps its own.
  virtual HRESULT Synchronize(QORBaseUnknown* source = nullptr) = 0;
};

// Dimensions on a pattern: one member is measured for all.
QOR_HANDLE(QORIZEQCompositeDimension)
class QORIZEQCompositeDimension : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCompositeDimension, QORBaseUnknown, "DFE54C5C-3FE4-11D5-90AC-0004AC96DF1D")
};

// Marks a dimension that is the display of another annotation.
QOR_HANDLE(QORIZEQDimVisu)
class QORIZEQDimVisu : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimVisu, QORBaseUnknown)
};
