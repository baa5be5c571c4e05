#include "QORZEQCGToolbox.h"

#include "annotation/Annotation.h"
#include "command/Editor.h"
#include "constructed/ConstructedGeometry.h"
#include "services/Placement.h"
#include "services/TTRSServices.h"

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

void QORZEQCGToolbox::DeleteCG(QORBaseUnknown* geometry) {
  if (const auto services = QORService<QORIZEQPlacement>()) services->Delete(geometry);
}

void QORZEQCGToolbox::UpdateOrRelease(QORITTRS* ttrs) {
  if (const auto update = QORService<QORIZEQTTRSUpdate>()) update->UpdateTTRS(ttrs);
}
