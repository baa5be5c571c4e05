#pragma once

#include <optional>

#include "component/Handle.h"

// The graphic look of an object. Only what is filled is written.
struct QORVisPropertiesValues {
  std::optional<int> color;  // 0xRRGGBB
  std::optional<int> lineType;
  std::optional<int> thickness;
  std::optional<int> symbol;
  std::optional<int> pickable;
};

// Answered by drawings.
QOR_HANDLE(QORIVisProperties)
class QORIVisProperties : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIVisProperties, QORBaseUnknown)
  enum Property { Color = 0, Symbol = 2, All = 7 };

  virtual HRESULT GetProperties(QORVisPropertiesValues& values, Property property) = 0;
  virtual HRESULT SetProperties(const QORVisPropertiesValues& values, Property property) = 0;
};

QOR_HANDLE(QORIGraphicProperties)
class QORIGraphicProperties : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIGraphicProperties, QORBaseUnknown)
  // 1: shown and pickable, so it may be moved.
  virtual HRESULT GetGraphicState(int& state) = 0;
};
