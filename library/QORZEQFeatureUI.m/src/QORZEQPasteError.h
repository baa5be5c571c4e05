#pragma once

#include "component/Errors.h"

// An annotation refuses to be pasted. The host shows its text and leaves it out.
class QORZEQPasteError : public QORError {
public:
  static constexpr const char* NoGeometry = "ZEQPasteERR_0001";
  static constexpr const char* NoGeometryForDimension = "ZEQPasteERR_0002";
  static constexpr const char* DimensionNotDrawn = "ZEQPasteERR_0003";
  static constexpr const char* NoSetForDimension = "ZEQPasteERR_0004";
  static constexpr const char* NotAllowed = "ZEQPasteERR_0005";
  static constexpr const char* NoDitto = "ZEQPasteERR_0006";

  explicit QORZEQPasteError(const char* identifier) : QORError(identifier, "QORZEQPasteError") {}
};
