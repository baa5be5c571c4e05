#pragma once

#include "annotation/Capture.h"
#include "component/Services.h"

QOR_HANDLE(QORIZEQCaptureDisplay)
class QORIZEQCaptureDisplay : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCaptureDisplay, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 34};

  // A new capture is complete: those who follow the events of its set read it again.
  virtual HRESULT RegisterCapture(QORIXOVCapture* capture) = 0;
  // Shows what it holds and nothing else; from its viewpoint and with its view active, when it keeps them.
  virtual HRESULT DisplayCapture(QORIXOVCapture* capture) = 0;
  // The user has left the capture: shows again what its display has hidden.
  virtual HRESULT LeaveCapture(QORIXOVCapture* capture) = 0;
  // The capture was never given anything to show, nor a viewpoint: displaying it changes nothing.
  virtual bool IsEmpty(QORIXOVCapture* capture) = 0;
  // Captures that show the former annotation also show the one that takes its place.
  virtual HRESULT ShowSuccessor(QORIZEQ* former, QORIZEQ* successor) = 0;
};
