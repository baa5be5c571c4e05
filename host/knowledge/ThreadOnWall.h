#pragma once

namespace host {

class Feature;

// The thread whose size or end the dimension tells can't be cut: its hole or shaft is too short for it, or too wide or
// too narrow.
bool IsOfImpossibleThread(const Feature& dimension, const Feature& drawing);

}  // namespace host
