#pragma once

// Geometry that a set builds on the TTRS of a part, and that can carry annotations in its turn.

#include "component/Services.h"
#include "geometry/Geometry.h"
#include "geometry/Product.h"
#include "ttrs/LinkState.h"
#include "ttrs/TTRS.h"

class QORIXOVSet;
QOR_HANDLE(QORPathElement)

// How a geometry is built.
enum QORConstructionCode {
  QORConePoint = 1,
  QORPlaneLinePoint = 2,
  QORCirclePoint = 3,
  QORSpherePoint = 4,
  QORTorusPoint = 5,
  QORCylinderLine = 7,  // also the common axis of several, and the middle of a slot with round ends
  QORConeLine = 8,
  QORTorusLine = 9,
  QORRevoluteLine = 10,
  QORPlanePlaneLine = 11,
  QORConePlane = 13,
  QORElementsPlane = 14,  // in which several planes, axes or centres lie
  QORMedianPlane = 15,
  QORPlaneLinePlane = 16,  // through the line, turned about it by "Angle"
  QORTorusPlane = 17,
  QORThreadStartPlane = 18,
  QORThreadEndPlane = 19,
  QORConePlaneCircle = 21,
  QORElementsCylinder = 23,   // the pitch cylinder of a pattern, or the envelope of coaxial cylinders
  QORReferenceCylinder = 24,  // about the axis of the reference, through those of the elements
  QORThreadLine = 25,
  QORThreadCylinder = 26,
  QORChainCurve = 27,
  QORNothingToBuild = 29,
  QORIntersectionCircle = 30,
  QORNoConstruction = 100,
};

// The "Type" of a plane: what places one that lies across a cone.
enum QORConePlaneType { QOROffsetFromPlane, QORBetweenTwoPlanes, QORCircleDiameter, QORNoConePlane };

// Constructed geometry of any kind.
QOR_HANDLE(QORITTRSGeometry)
class QORITTRSGeometry : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSGeometry, QORBaseUnknown, "0DB7D528-5C0D-4F0E-A72F-A47E0A958A16")
};

// The same as element types for picks.
QOR_MARKER(QORIZEQGeometry)
QOR_MARKER(QORIZEQPoint)
QOR_MARKER(QORIZEQLine)
QOR_MARKER(QORIZEQPlane)
QOR_MARKER(QORIZEQCylinder)

QOR_HANDLE(QORIZEQTTRSComponent)
class QORIZEQTTRSComponent : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTTRSComponent, QORBaseUnknown, "E702236A-E8EE-426C-AB01-D2DCE4E93223")
  // A copy. Its own TTRS comes first; for a thread those of its two planes follow.
  virtual HRESULT GetTTRSList(QORITTRSList** list) = 0;
  // The one TTRS that it is built on. It is computed from a new one at its next update.
  virtual HRESULT GetConstructionTTRSList(QORITTRSList** list) = 0;
  virtual HRESULT SetConstructionTTRSList(QORITTRSList* list) = 0;
  virtual QORConstructionCode GetTypeCode() = 0;
};

QOR_HANDLE(QORIXOVGeometry)
class QORIXOVGeometry : public QORIZEQTTRSComponent {
  QOR_INTERFACE(QORIXOVGeometry, QORIZEQTTRSComponent)
};

// The geometry of a thread. Its two planes and its axis are deleted with it.
QOR_HANDLE(QORIZEQThreadLimits)
class QORIZEQThreadLimits : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQThreadLimits, QORBaseUnknown, "8BC97D07-5C41-4FFF-BFCC-2A451B4E3031")
  // The planes where it begins and where it ends.
  virtual HRESULT GetLimits(QORBaseUnknown** first, QORBaseUnknown** second) = 0;
};

QOR_HANDLE(QORIZEQCGThreadPlane)
class QORIZEQCGThreadPlane : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCGThreadPlane, QORBaseUnknown, "186DB32A-6508-4A6B-9D53-6BDCDDC76B0D")
  virtual HRESULT GetThread(QORBaseUnknown** thread) = 0;
};

QOR_HANDLE(QORIZEQCGThreadLine)
class QORIZEQCGThreadLine : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCGThreadLine, QORBaseUnknown, "F1183E63-7BC0-4152-837B-C3C53DCECC8C")
  virtual HRESULT GetThread(QORBaseUnknown** thread) = 0;
};

// Every TTRS: what its real geometry allows.
QOR_HANDLE(QORITTRSCGCapability)
class QORITTRSCGCapability : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSCGCapability, QORBaseUnknown, "44AE7B4B-45D8-11D4-906B-0004AC96DF1D")
  enum CircleVariant { NoCircle, ConeWithPlane, ConeWithCylinder, ConeWithCone };

  // Also true when that geometry exists already. Only a reference cylinder reads the reference.
  virtual bool CanBuild(QORConstructionCode code, QORITTRS* reference = nullptr) = 0;
  // Whether it comes from constructed geometry that can't be built on what it has. An input that is still lost may yet
  // be found again.
  virtual bool HoldsImpossibleGeometry() = 0;
  // Whether the constructed geometry, or the thread of which that is a piece, is among what it stands on, however
  // indirectly: that can't be built on it in turn.
  virtual bool ComesFrom(QORBaseUnknown* geometry) = 0;
  // What meets in its intersection circle.
  virtual CircleVariant GetCircleVariant() = 0;
  // The class that it would have together with the other.
  virtual QORMmrTTRSClass GetClassWith(QORITTRS* other) = 0;
};

// What it makes follows the TTRS that it is built on, and has a TTRS of its own that is tied to that one. While it
// can't be computed it has no shape and is not valid.
QOR_HANDLE(QORIXOVGeometryFactory)
class QORIXOVGeometryFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVGeometryFactory, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 40};

  // `with` is the plane for the circle of a cone, and the reference TTRS for a reference cylinder. An impossible
  // construction raises QORError and leaves nothing.
  virtual HRESULT CreateGeometry(QORITTRS* ttrs, QORIXOVSet* set, QORConstructionCode code, QORBaseUnknown** geometry,
                                 QORBaseUnknown* with = nullptr) = 0;
  // On the wall of a threaded hole or shaft. Fails when the set has the geometry of that wall already.
  virtual HRESULT CreateThread(QORITTRS* wall, QORIXOVSet* set, QORBaseUnknown** geometry) = 0;
  // From one edge, or from edges that meet end to end.
  virtual HRESULT CreateCurve(QORITTRS* chain, QORIXOVSet* set, QORBaseUnknown** geometry) = 0;

  // The geometry whose own TTRS this is; fails for every other.
  virtual HRESULT GetFeatureOfTTRS(QORITTRS* ttrs, QORBaseUnknown** geometry) = 0;
  // What is built on the TTRS, oldest first, without the pieces of a thread.
  virtual std::vector<QORIZEQTTRSComponent_var> GetGeometryOn(QORITTRS* ttrs) = 0;
  // The wall that carries the thread of a picked face, hole, shaft, thread or result; empty without a thread.
  virtual QORPathElement_var FindThreadedWall(const QORPathElement& picked) = 0;
  // The paths of the parts at or below a part or product, one for each instance.
  virtual std::vector<QORPathElement_var> GetPartEntries(const QORPathElement& root) = 0;
};

// Of constructed geometry; empty for anything else.
QORITTRS_var OwnTTRSOf(QORBaseUnknown* geometry);
QORITTRS_var ConstructionTTRSOf(QORBaseUnknown* geometry);

// Marks cables. Only QORElectricalTolerancingCurve makes curves of them.
QOR_MARKER(QORIFlexCurveBuild)

// The component "QORElectricalTolerancingCurve" also answers QORIZEQCurveBuilder.
QOR_HANDLE(QORIElectricalTolerancingCurve)
class QORIElectricalTolerancingCurve : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIElectricalTolerancingCurve, QORBaseUnknown, "9AFF3A0A-478E-416C-999F-229CEF61F94E")
  static constexpr const char* ComponentName = "QORElectricalTolerancingCurve";
  // A count of 0 or a failure: an ordinary selection.
  virtual HRESULT IsCurve(const QORSO& selection, int* count) = 0;
};
