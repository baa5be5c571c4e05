#pragma once

#include <functional>

#include "annotation/Annotation.h"
#include "component/Services.h"

// What an annotation needs when it comes into a set by a paste, and when it leaves.
QOR_HANDLE(QORIZEQRegistration)
class QORIZEQRegistration : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQRegistration, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 24};

  // A raw copy that is in its set gets an identity of its own, finds its datums there, and lets go of
  // its "TemporaryLink". The set tells of it.
  virtual HRESULT Attach(QORIZEQ* annotation) = 0;
  // What stands on the annotation or points at it holds on its own geometry from now on.
  virtual HRESULT Detach(QORIZEQ* annotation) = 0;
  // Annotations go to other geometry: `move` takes them there, and may be tried first. What hangs on one of them, or
  // has one of them hang on it, comes apart from it unless both stand on the same geometry afterwards.
  virtual HRESULT Move(const std::vector<QORIZEQ_var>& leaving, const std::function<HRESULT()>& move) = 0;
};
