#pragma once

#include "services/Services.h"
#include "ttrs/TTRS.h"

// Everything around a TTRS: its elements, its relations, who uses it.
QOR_HANDLE(QORIZEQTTRSServices)
class QORIZEQTTRSServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTTRSServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 1};

  // Direct sub-TTRS in order; fails for one without.
  virtual HRESULT GetSubTTRS(QORITTRS* ttrs, QORITTRSList** list) = 0;
};
