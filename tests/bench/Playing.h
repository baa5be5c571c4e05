#pragma once

#include "player/core/Verbs.h"

// Plays a line of a scenario.
inline void Play(const std::string& line) { player::Act(player::SplitAct(line)).Play(); }
