#pragma once

namespace host {

void AtSessionEnd(void (*release)());
// Destroys what InSession made, the youngest first.
void ReleaseSessionState();

// The session's one T, made at its first use. All state of the host lives here, so that each session starts afresh.
template <class T>
T& InSession() {
  static T* state = nullptr;
  if (!state) {
    state = new T;
    AtSessionEnd([] {
      delete state;
      state = nullptr;
    });
  }
  return *state;
}

}  // namespace host
