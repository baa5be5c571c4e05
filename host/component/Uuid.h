#pragma once

#include <string>

// A new random one, in its form of 36 characters.
std::string QORNewUuid();
