#pragma once

#include "constructed/ConstructedGeometry.h"
#include "model/FeatureInterfaces.h"
#include "ttrs/TTRS.h"

// What the commands and dialogs of constructed geometry share.
namespace QORZEQCGToolbox {

// Of the agents that pick the TTRS to work on.
constexpr int DesignationMode = 16;

// Valid geometry has its shape.
bool IsValid(QORBaseUnknown* geometry);
// The constructed geometry whose own TTRS this is; empty for any other.
QORISpecObject_var GeometryOwning(QORITTRS* ttrs);
// The geometry of the thread on that wall, which is made where there is none; empty on a plain wall.
QORIXOVGeometry_var UseThreadOn(QORITTRS* wall, QORIXOVSet* set);
// Both do nothing for null.
void DeleteCG(QORBaseUnknown* geometry);
// Brings it up to date, or deletes it when nobody uses it.
void UpdateOrRelease(QORITTRS* ttrs);

}  // namespace QORZEQCGToolbox
