#pragma once

#include "annotation/Annotation.h"
#include "component/Services.h"

QOR_HANDLE(QORIZEQTextOnAnnotation)
class QORIZEQTextOnAnnotation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTextOnAnnotation, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 13};

  // A text on the same geometry, which stands below the annotation and follows it. Fails for one without a drawing.
  virtual HRESULT CreateAnnotationFromText(QORIZEQ* annotation, const QORUnicodeString& text, QORIZEQ** created) = 0;
};
