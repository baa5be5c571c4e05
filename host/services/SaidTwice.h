#pragma once

#include <span>

#include "annotation/Annotation.h"

// Tells the user when another annotation says the same as one of these new ones, or gives its size other limits.
void QORTellIfSaidTwice(std::span<const QORIZEQ_var> made);
