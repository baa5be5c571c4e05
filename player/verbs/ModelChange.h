#pragma once

#include <functional>
#include <string>

namespace player {

// A change that the user makes with another workbench: one undo step, after which all that depends on it is updated.
// One that raises QORError is taken back and refused.
void ChangeModel(const std::string& title, const std::function<void()>& change);

}  // namespace player
