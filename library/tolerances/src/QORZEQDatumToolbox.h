#pragma once

// What the dialogs of datums, reference frames, restricted areas and default annotations have in common.

#include "annotation/Annotation.h"
#include "parameters/Parameter.h"

// The geometry of these TTRS replaces what is highlighted; without a list nothing is.
void QORZEQHighlightOnly(QORITTRSList* supports);
// The user may type 0 or more. The step is in millimetres, and one that was set before stays.
void QORZEQBoundSize(QORIVbeParm* size, double step);
