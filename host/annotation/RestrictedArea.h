#pragma once

#include "annotation/Annotation.h"

// Ties two areas together. Its TTRS list holds the restricting one, then the restricted one. It has no drawing.
QOR_HANDLE(QORIZEQRestrictedArea)
class QORIZEQRestrictedArea : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQRestrictedArea, QORBaseUnknown, "44433030-5D8F-11D6-BE95-0002B341DD3A")
  // Brings the two areas up to date; fails when it doesn't have both.
  virtual HRESULT Update() = 0;
};

enum class QORZEQAreaRelation { NothingInCommon, Covers, Restricts };
