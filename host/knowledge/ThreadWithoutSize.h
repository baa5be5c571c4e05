#pragma once

#include <span>

#include "annotation/Annotation.h"

// Tells the user when one of these new sizes is that of a threaded wall, and nothing says which thread that has:
// whoever makes the part leaves it plain.
void QORTellOfThreadsWithoutSize(std::span<const QORIZEQ_var> made);
