#pragma once

#include <array>

#include "annotation/Datum.h"

// The primary, secondary and tertiary box of a reference frame.
using QORZEQBoxes = std::array<QORUnicodeString, 3>;

// Of a datum or a target; empty for anything else.
QORUnicodeString QORZEQLabelOf(QORBaseUnknown* annotation);
// All empty for what is no reference frame.
QORZEQBoxes QORZEQBoxesOf(QORBaseUnknown* frame);
// "A|B-C", up to the first empty box.
QORUnicodeString QORZEQTextOfBoxes(QORBaseUnknown* frame);
// The tolerances that refer to the frame follow.
HRESULT QORZEQSetBoxes(QORBaseUnknown* frame, const QORZEQBoxes& boxes);
