#pragma once

// How a dimension shows its value, and its extension lines.

#include <array>

#include "drafting/Dimension.h"

QOR_HANDLE(QORIDrwDimFormat)
class QORIDrwDimFormat : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimFormat, QORBaseUnknown)
  virtual HRESULT GetName(QORUnicodeString* name) = 0;
  virtual HRESULT SetName(const QORUnicodeString& name) = 0;
  // The step to which the value is rounded, in millimetres or degrees.
  virtual HRESULT GetPrecision(double* precision) = 0;
  virtual HRESULT SetPrecision(double precision) = 0;
  virtual HRESULT GetDisplayIndex(int* index) = 0;
  virtual HRESULT SetDisplayIndex(int index) = 0;
};

QOR_HANDLE(QORIDrwDimTexts)
class QORIDrwDimTexts : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimTexts, QORBaseUnknown)
  static constexpr const char* DiameterSymbol = "<DIAMETER>";
  // Before, after, above and below the value.
  using Associated = std::array<QORUnicodeString, 4>;

  // The symbols that belong to the dimension's type.
  virtual HRESULT GetTextPair(QORUnicodeString* before, QORUnicodeString* after) = 0;
  virtual HRESULT SetTextPair(const QORUnicodeString& before, const QORUnicodeString& after) = 0;
  virtual HRESULT GetAssociatedTexts(Associated* texts) = 0;
  virtual HRESULT SetAssociatedTexts(const Associated& texts) = 0;
  virtual HRESULT GetFrame(QORIDrwDimSettings** frame) = 0;
};

// An empty name and two zeros are no tolerance. The name decides the type.
QOR_HANDLE(QORIDrwDimTolerance)
class QORIDrwDimTolerance : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimTolerance, QORBaseUnknown)
  enum Type { None = 0, Numerical = 1, Alphanumeric = 2 };
  static constexpr const char* NumericalName = "TOL_NUM2";
  static constexpr const char* AlphanumericName = "TOL_ALP1";

  virtual HRESULT GetName(QORUnicodeString* name) = 0;
  virtual HRESULT SetName(const QORUnicodeString& name) = 0;
  // Millimetres or radians.
  virtual HRESULT GetValues(double* upper, double* lower) = 0;
  virtual HRESULT SetValues(double upper, double lower) = 0;
};

// Answered by a tolerance while it is alphanumeric.
QOR_HANDLE(QORIDrwDimToleranceAlphaNum)
class QORIDrwDimToleranceAlphaNum : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimToleranceAlphaNum, QORBaseUnknown)
  virtual HRESULT GetTexts(QORUnicodeString* first, QORUnicodeString* second) = 0;
  virtual HRESULT SetTexts(const QORUnicodeString& first, const QORUnicodeString& second) = 0;
};

// The main or the dual value.
class QORIDrwDimValueComponent : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimValueComponent, QORBaseUnknown)
  virtual HRESULT GetFormat(QORIDrwDimFormat** format) = 0;
  virtual HRESULT GetTexts(QORIDrwDimTexts** texts) = 0;
  virtual HRESULT GetTolerance(QORIDrwDimTolerance** tolerance) = 0;
};

class QORIDrwDimExtensionLines : public QORIDrwDimSettings {
  QOR_INTERFACE(QORIDrwDimExtensionLines, QORIDrwDimSettings)
};

// Answered by straight extension lines: those of all but angles and chamfers.
QOR_HANDLE(QORIDrwDimExtensionLineLinear)
class QORIDrwDimExtensionLineLinear : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimExtensionLineLinear, QORBaseUnknown)
  // Of lines with a funnel, whose shape is the sub-component. With 0 there is none.
  virtual HRESULT GetCount(int* count) = 0;
  virtual HRESULT SetCount(int count) = 0;
  // The slant; lines have one unless the dimension is cumulated.
  virtual HRESULT GetOptionalState(int* set) = 0;
  virtual HRESULT GetOptionalValue(double* value) = 0;
  virtual HRESULT SetOptionalValue(double value) = 0;
};

// The texts round the dimension's main value; empty for null.
inline QORIDrwDimTexts_var TextsOf(QORIDrwDimDimension* dimension) {
  return Ask(Ask(Ask(dimension, &QORIDrwDimDimension::GetValue), &QORIDrwDimValue::GetMainValue),
             &QORIDrwDimValueComponent::GetTexts);
}
