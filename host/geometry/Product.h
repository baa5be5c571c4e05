#pragma once

#include "component/Handle.h"
#include "component/Strings.h"

// A product: a reference, or an instance of one with a place.
QOR_HANDLE(QORIProduct)
class QORIProduct : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIProduct, QORBaseUnknown)
  // Loaded for viewing only, or with exact geometry.
  static constexpr const char* VisuMode = "VisuMode";
  static constexpr const char* BRepMode = "BRepMode";

  virtual QORUnicodeString GetWorkMode() = 0;
  virtual HRESULT ChangeWorkMode(const QORUnicodeString& mode) = 0;
};
