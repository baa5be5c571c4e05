/*
 * Wraps the services for constructed geometry, so that callers need not look them up. Each
 * function copes with an absent service: it returns null or does nothing.
 */
#include "QORZEQCGToolbox.h"

#include "annotation/Annotation.h"
#include "command/Editor.h"
#include "services/Placement.h"
#include "services/TTRSServices.h"

// False also for null, for geometry that has no validity to ask for, and when the question itself
// fails.
bool QORZEQCGToolbox::IsValid(QORBaseUnknown* geometry) {
  const QORIZEQValidity_var validity = geometry;
  int code = 0;
  return validity && SUCCEEDED(validity->GetValidity(nullptr, &code)) && code == QORZEQValid;
}

QORISpecObject_var QORZEQCGToolbox::GeometryOwning(QORITTRS* ttrs) {
  QORBaseUnknown_var geometry;
  if (const auto factory = QORService<QORIXOVGeometryFactory>()) factory->GetFeatureOfTTRS(ttrs, geometry.Out());
  return geometry;
}

QORIXOVGeometry_var QORZEQCGToolbox::UseThreadOn(QORITTRS* wall, QORIXOVSet* set) {
  const auto factory = QORService<QORIXOVGeometryFactory>();
  if (!factory) return nullptr;
  // The first geometry on the wall that has thread limits is used again; only without one is a
  // thread made, in the given set.
  for (const QORIZEQTTRSComponent_var& geometry : factory->GetGeometryOn(wall))
    if (Is<QORIZEQThreadLimits>(geometry)) return geometry;
  QORBaseUnknown_var made;
  factory->CreateThread(wall, set, made.Out());
  return made;
}

void QORZEQCGToolbox::DeleteCG(QORBaseUnknown* geometry) {
  if (const auto services = QORService<QORIZEQPlacement>()) services->Delete(geometry);
}

void QORZEQCGToolbox::UpdateOrRelease(QORITTRS* ttrs) {
  if (const auto update = QORService<QORIZEQTTRSUpdate>()) update->UpdateTTRS(ttrs);
}
