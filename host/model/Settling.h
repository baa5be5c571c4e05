#pragma once

namespace host {

// For what has to wait until all features are up to date, and writes then. It runs once, however often it was asked
// for. False, and nothing waits, while no update runs.
bool AfterUpdate(void (*act)());

}  // namespace host
