#pragma once

#include "annotation/Annotation.h"

// Whether a material condition can be put on a feature, or on the datums.
enum class QORZEQApplicability { None, NeedsSize, Applicable };

// What a tolerance allows, by its characteristic, its support, its datums and the standard of its set.
struct QORZEQToleranceOptions {
  bool AllowsMaterialCondition() const { return feature == QORZEQApplicability::Applicable; }
  bool AllowsDatumModifiers() const { return datums == QORZEQApplicability::Applicable; }

  QORZEQApplicability feature = QORZEQApplicability::None;
  QORZEQApplicability datums = QORZEQApplicability::None;
  bool noActualSize = false;
  bool tangentPlane = false;
  bool cylindricalZone = false;  // for as long as the zone has no direction
  bool direction = false;
  bool directionRequired = false;
  bool composite = false;
  bool unitBasis = false;
  bool areaUnitBasis = false;
  bool projectedZone = false;
  bool shiftedProfile = false;
};

// Every semantic tolerance, with a reference frame or without.
QOR_HANDLE(QORIZEQToleranceKind)
class QORIZEQToleranceKind : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQToleranceKind, QORBaseUnknown)
  virtual QORZEQToleranceOptions GetOptions() = 0;
  // A datum takes a material condition when it is a feature of size.
  virtual bool IsDatumModifierAccepted(QORIZEQ* datum) = 0;
  // A zone can't be measured along the axis or the normal of the feature that it holds.
  virtual bool IsDirectionAccepted(QORITTRS* direction) = 0;
  // A projected zone begins where the axis meets its reference plane.
  virtual bool IsReferencePlaneAccepted() = 0;
};

// What is no semantic tolerance allows nothing.
inline QORZEQToleranceOptions OptionsOf(const QORIZEQToleranceKind_var& tolerance) {
  return tolerance ? tolerance->GetOptions() : QORZEQToleranceOptions();
}
