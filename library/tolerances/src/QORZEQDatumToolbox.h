#pragma once

// What the dialogs of datums, reference frames, restricted areas and default annotations have in common.

#include "annotation/Annotation.h"
#include "parameters/Parameter.h"

// A blocking warning, with title and message from the catalogue.
void QORZEQWarn(const char* box, const char* catalogue, const char* titleKey, const char* messageKey);
// The geometry of these TTRS replaces what is highlighted; without a list nothing is.
void QORZEQHighlightOnly(QORITTRSList* supports);
// The user may type 0 or more. The step is in millimetres, and one that was set before stays.
void QORZEQBoundSize(QORIVbeParm* size, double step);
// The TTRS go that nothing else stands on.
void QORZEQReleaseSupports(const std::vector<QORBaseUnknown_var>& supports);
