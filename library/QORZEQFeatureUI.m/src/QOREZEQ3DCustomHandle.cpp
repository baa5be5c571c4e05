#include "QOREZEQ3DCustomHandle.h"

HRESULT QOREZEQ3DCustomHandle::Build(QORBaseUnknown* annotation) {
  if (current_) {
    pending_ = annotation;
    return S_OK;
  }
  current_ = CreateAgent(annotation);
  return OkIf(current_);
}

void QOREZEQ3DCustomHandle::Reset() {
  ReleaseAgent(std::exchange(current_, nullptr));
  if (QORBaseUnknown* waiting = std::exchange(pending_, nullptr)) Build(waiting);
}
