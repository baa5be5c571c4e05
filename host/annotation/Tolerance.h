#pragma once

// Geometric tolerances. Lengths are millimetres.

#include "annotation/Datum.h"

// Marks semantic tolerances and the non-semantic feature control frame.
QOR_HANDLE(QORIZEQGeometricTolerance)
class QORIZEQGeometricTolerance : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQGeometricTolerance, QORBaseUnknown, "75A60F80-4006-11D3-A92C-006094B99C4B")
};

QOR_HANDLE(QORIZEQToleranceWithDRF)
class QORIZEQToleranceWithDRF : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQToleranceWithDRF, QORBaseUnknown, "08395653-4DBA-11D5-84FD-0002B3061190")
  // The getter fails when there is none.
  virtual HRESULT SetReferenceFrame(QORIZEQReferenceFrame* frame) = 0;
  virtual HRESULT GetReferenceFrame(QORIZEQReferenceFrame** frame) = 0;
};
using QORIZEQAssociatedRefFrame = QORIZEQToleranceWithDRF;
using QORIZEQAssociatedRefFrame_var = QORIZEQToleranceWithDRF_var;

// Marks semantic tolerances that refer to no reference frame.
QOR_HANDLE(QORIZEQToleranceWithoutDRF)
class QORIZEQToleranceWithoutDRF : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQToleranceWithoutDRF, QORBaseUnknown)
};
using QORIZEQUnreferencedTolerance = QORIZEQToleranceWithoutDRF;

enum QORZEQZoneKind {
  QORZEQOwnZone = 0,
  QORZEQDirectedZone = 4,
  QORZEQCylindricalZone = 7,
  QORZEQDirectedZoneWithDRF = 9,
};

enum QORZEQMaterialConditionCode {
  QORZEQNoMaterialCondition = 0,
  QORZEQMaximumMaterial = 1,
  QORZEQLeastMaterial = 2,
  QORZEQNoActualSize = 3,
};

// Every semantic tolerance.
QOR_HANDLE(QORIZEQToleranceValue)
class QORIZEQToleranceValue : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQToleranceValue, QORBaseUnknown, "0A519AE4-3E9F-11D3-A92B-006094B99C4B")
  virtual HRESULT SetValue(double value) = 0;
  virtual HRESULT GetValue(double* value) = 0;
};

QOR_HANDLE(QORIZEQToleranceZone)
class QORIZEQToleranceZone : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQToleranceZone, QORBaseUnknown)
  virtual HRESULT SetZoneKind(int kind) = 0;
  virtual HRESULT GetZoneKind(int* kind) = 0;
};

// Of a datum of the frame, or with null of the toleranced feature.
QOR_HANDLE(QORIZEQMaterialCondition)
class QORIZEQMaterialCondition : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQMaterialCondition, QORBaseUnknown, "0A519AE0-3E9F-11D3-A92B-006094B99C4B")
  // Null and -1 clear the datums' codes. Reading the feature's fails where the kind has none.
  virtual HRESULT SetMaterialCondition(QORIZEQ* datum, int code) = 0;
  virtual HRESULT GetMaterialCondition(QORIZEQ* datum, int* code) = 0;
  // The codes of all datums, also of those that are missing now.
  virtual std::vector<int> GetDatumConditions() = 0;
};

QOR_HANDLE(QORIZEQFreeState)
class QORIZEQFreeState : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQFreeState, QORBaseUnknown)
  // 0 applies, 1 does not.
  virtual HRESULT SetFreeState(int state) = 0;
  virtual HRESULT GetFreeState(int* state) = 0;
};

QOR_HANDLE(QORIZEQToleranceModifier)
class QORIZEQToleranceModifier : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQToleranceModifier, QORBaseUnknown, "0A519AE2-3E9F-11D3-A92B-006094B99C4B")
};

// Tolerances with a reference frame.
QOR_HANDLE(QORIZEQCompositeTolerance)
class QORIZEQCompositeTolerance : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCompositeTolerance, QORBaseUnknown)
  virtual HRESULT HasRefinement(int* flag) = 0;
  // The refinement refers to the first 0 to 3 datums, never more than there are.
  virtual HRESULT SetReferencedDatumCount(int count) = 0;
  virtual HRESULT GetReferencedDatumCount(int* count) = 0;
};

// Answered while "UnitBasis" is true.
QOR_HANDLE(QORIZEQUnitBasis)
class QORIZEQUnitBasis : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQUnitBasis, QORBaseUnknown, "75A60F9D-4006-11D3-A92C-006094B99C4B")
  // The second is -1 where the unit basis is a length, not an area.
  virtual HRESULT SetLengths(double first, double second) = 0;
  virtual HRESULT GetLengths(double* first, double* second) = 0;
};

// Answered while "RestrictiveValue" is true.
QOR_HANDLE(QORIZEQRestrictiveValue)
class QORIZEQRestrictiveValue : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQRestrictiveValue, QORBaseUnknown, "75A60F9E-4006-11D3-A92C-006094B99C4B")
  virtual HRESULT SetValue(double value) = 0;
  virtual HRESULT GetValue(double* value) = 0;
};

// Answered while "RefinementTolerance" is true.
QOR_HANDLE(QORIZEQToleranceRefinement)
class QORIZEQToleranceRefinement : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQToleranceRefinement, QORBaseUnknown, "75A60FA0-4006-11D3-A92C-006094B99C4B")
  virtual HRESULT SetValue(double value) = 0;
  virtual HRESULT GetValue(double* value) = 0;
};

// Answered while "TangentPlane" is 1.
QOR_HANDLE(QORIZEQTangentPlane)
class QORIZEQTangentPlane : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTangentPlane, QORBaseUnknown)
};

// Tolerances and reference frames that the set has prepared for it.
QOR_HANDLE(QORIZEQBasicDimensions)
class QORIZEQBasicDimensions : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQBasicDimensions, QORBaseUnknown)
  virtual HRESULT SetBasicDimensions(QORIZEQList* list) = 0;
  virtual HRESULT GetBasicDimensions(QORIZEQList** list) = 0;
};
