#pragma once

#include "QORZEQIdentitySet.h"
#include "QORZEQImpactedAnnotation.h"
#include "services/LeaderServices.h"

// The model's side of a repair: who depends on a TTRS, and how they go over to another. Sources of the clipboard are
// left out everywhere.
class QORZEQTTRSGraphServices {
public:
  using Objects = std::vector<QORBaseUnknown_var>;
  // How far the links between TTRS are followed.
  enum Relation { Directly = 1, UpToTwoLinks = 3 };

  static Objects CollectPointingObjects(QORBaseUnknown* object, const IID& iid, const char* attribute = nullptr);
  // The TTRS that have the RGE or TTRS as a component of their own.
  static Objects GetTTRSOfObject(QORBaseUnknown* component);
  // The annotations whose main support is the TTRS.
  static Objects GetAnnotationsOfTTRS(QORITTRS* ttrs);
  static bool HasAnnotations(QORITTRS* ttrs);
  // Whether an annotation stands on a TTRS that holds the RGE or TTRS, however deep.
  static bool IsUnderAnnotation(QORBaseUnknown* component);
  // Whether an annotation that is none of the records, and no reference frame, has it among its supports.
  static bool CarriesOthersThan(QORITTRS* ttrs, QORZEQImpactedAnnotations& records);
  // The TTRS with all below it. `dropRoot` leaves it out itself, unless there is nothing below.
  static void CollectTTRSTree(QORITTRS* ttrs, QORZEQIdentitySet& tree, bool dropRoot = false);
  // The TTRS whose links lead to this one.
  static Objects CollectRelatedTTRS(QORITTRS* ttrs, Relation relation);
  // The constructed geometry that is built on it, or has it as a reference.
  static Objects GetGeometryUsing(QORITTRS* ttrs);
  // Whether anything rests on the RGE or TTRS, other than TTRS on which nothing rests.
  static bool IsInUse(QORBaseUnknown* element);

  static void AddImpactedByGeometry(QORITTRS* ttrs, QORZEQImpactedAnnotations& records);
  // The targets of the datums among the records, the frames that name these datums, and the users of those frames.
  static void AddImpactedByReference(QORZEQImpactedAnnotations& records);
  // Tolerances with a material modifier on the geometry of a dimension among the records, or on a first datum there.
  static void AddImpactedByMaterial(QORZEQImpactedAnnotations& records);

  // What was linked to the old TTRS is linked to the new one; constructed geometry that used it is built anew.
  static HRESULT PropagateNewTTRS(QORITTRS* oldTTRS, QORITTRS* newTTRS);
  // A distance or an angle between two elements; not the size that a pattern shares.
  static bool NeedsBothEnds(QORIZEQ* annotation);
  // Makes the TTRS its main support, and its drawing follows. A failure changes nothing.
  static HRESULT ReconnectAnnotation(QORIZEQ* annotation, QORITTRS* ttrs,
                                     const QORIZEQLinkServices::Arrival& arrival = {});
  // For those among the records that refer to the old TTRS without standing on it: tolerances for the direction of
  // their zone or its beginning, dimensions for the hole that they measure.
  static void ExchangeReference(QORITTRS* oldTTRS, QORITTRS* newTTRS, QORZEQImpactedAnnotations& records);
  // After it was redefined; also those on the TTRS that hold it. One that no longer fits stays as it was.
  static void RedrawDimensionsOn(QORITTRS* ttrs);
  // Only the list changes, and only when it has that position.
  static HRESULT ReplaceTTRS(QORIZEQ* annotation, QORITTRS* ttrs, unsigned position);
  // Errors of the update stay inside.
  static void Update(QORBaseUnknown* feature);
};
