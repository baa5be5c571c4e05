#include "QOREZEQ3DCustomHandle.h"

HRESULT QOREZEQ3DCustomHandle::Build(QORBaseUnknown* annotation) {
  QORCommand* agent = CreateAgent(annotation);
  if (agent) ReleaseAgent(std::exchange(current_ ? pending_ : current_, agent));
  return OkIf(agent);
}

void QOREZEQ3DCustomHandle::Reset() { ReleaseAgent(std::exchange(current_, std::exchange(pending_, nullptr))); }
