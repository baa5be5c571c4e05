#pragma once

#include "annotation/Annotation.h"
#include "component/Services.h"
#include "model/Feature.h"

QOR_HANDLE(QORIXOVBasicDimensionMaker)
class QORIXOVBasicDimensionMaker : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVBasicDimensionMaker, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 53};

  // Appends to the list of a tolerance what locates its support from its datums and the members of a pattern from each
  // other, and to that of a reference frame the distances and angles between its datums. Axes and centres are located
  // square to the datum planes, else along the sides of the part, when `cartesian` is set or when only so they need no
  // rounded value. Else a circle of holes has its diameter, one angle to a further datum and its pitch, and all others
  // have their distances and angles about the datum axis. In line with the width of a slot, a frame gets nothing that
  // runs along that: S_FALSE when no other frame holds the place there. What lies askew has one angle, and the place of
  // a corner or of its middle. A profile also has the distances between its surfaces. What is implied (no distance, a
  // right angle) or told already is left out, so a pattern keeps the manner in which it was begun. What reads the
  // same for another feature is shared with that. A distance or angle that stands there without limits becomes exact
  // itself. One with limits stays as it is, joins `limited`, and leaves the place inexact.
  virtual HRESULT CreateBasicDimensions(QORIZEQ* annotation, bool cartesian, QORIZEQList* limited = nullptr) = 0;
  // After its feature or a datum has come to lie elsewhere: adds what the list lacks there, and drops what has become
  // 0. Does nothing without a list, and leaves one that the user has put together as long as it tells a direction. What
  // leads to its former place stays, unless its feature was lost there. An exact dimension that has come to lie
  // elsewhere renews the lists of those that it leaves behind.
  virtual HRESULT RenewBasicDimensions(QORIZEQ* annotation, bool wasLost = false) = 0;
  // Whether it makes coordinates also when they aren't asked for.
  virtual bool NeedsCoordinates(QORIZEQ* annotation) = 0;
  // What the report says of it, too.
  virtual bool IsPlaceLeftOpen(QORIZEQ* annotation) = 0;
};

namespace host {

// The surfaces from which the places of its feature are told: of its datums and, where these leave them open, of what
// is held together with it.
Features ReferencesOf(const Feature& annotation);
// Whether CreateBasicDimensions would add to the list of the annotation, or drop what misleads. One for which nobody
// has asked for what it needed leaves its place to the geometry; one that needed none then may need one now.
bool HasFaultyPlaces(Feature& annotation);
// Whether the datums of the tolerance tell the whole place of its feature, and CreateBasicDimensions has nothing to
// add.
bool HasImpliedPlace(Feature& tolerance);
// Whether the feature of a position could lie elsewhere in some direction, for all that its datums tell. Several
// features hold each other, be it on the loose.
bool IsPlaceLeftOpen(const Feature& annotation);

}  // namespace host
