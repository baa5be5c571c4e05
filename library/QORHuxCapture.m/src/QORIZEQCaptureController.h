#pragma once

#include "annotation/Capture.h"

// Answered by editors. Setting null empties the place and fails; so does reading an empty place.
QOR_HANDLE(QORIZEQCaptureController)
class QORIZEQCaptureController : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCaptureController, QORBaseUnknown, "0194B384-0F09-11D6-863C-0010A4899D8F")
  // The capture that was entered last, also after the user has left it.
  virtual HRESULT GetCurrentCapture(QORIXOVCapture** capture) = 0;
  virtual HRESULT SetCurrentCapture(QORIXOVCapture* capture) = 0;
  // What was in work when it was entered.
  virtual HRESULT SetCaptureOwner(QORBaseUnknown* owner) = 0;
  virtual HRESULT GetCaptureOwner(QORBaseUnknown** owner) = 0;
};
