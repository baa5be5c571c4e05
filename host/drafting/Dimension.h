#pragma once

// The drawing of a dimension. It answers the interfaces of every drawing too: its position is that of its value, and
// the dimension line runs through it.

#include "component/Lists.h"
#include "drafting/DimensionDefinition.h"

QOR_HANDLE(QORIDrwDimValueComponent)
QOR_HANDLE(QORIDrwDimExtensionLines)

// Numbered presentation data, from 1: kept and copied, without effect on what is measured.
QOR_HANDLE(QORIDrwDimSettings)
class QORIDrwDimSettings : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimSettings, QORBaseUnknown)
  // All four fail for a number that the component doesn't have.
  virtual HRESULT GetInteger(int n, int* value) = 0;
  virtual HRESULT SetInteger(int n, int value) = 0;
  virtual HRESULT GetDouble(int n, double* value) = 0;
  virtual HRESULT SetDouble(int n, double value) = 0;
  virtual HRESULT GetSubComponent(QORIDrwDimSettings** part) = 0;
};

QOR_HANDLE(QORIDrwDimValue)
class QORIDrwDimValue : public QORIDrwDimSettings {
  QOR_INTERFACE(QORIDrwDimValue, QORIDrwDimSettings)
  // Millimetres or radians. While an element is lost it is the last value measured.
  virtual HRESULT GetMeasuredValue(double* value) = 0;
  virtual HRESULT GetMainValue(QORIDrwDimValueComponent** part) = 0;
  // The value in a second unit; absent until created.
  virtual HRESULT GetDualValue(QORIDrwDimValueComponent** part) = 0;
  virtual HRESULT CreateDualValue(QORIDrwDimValueComponent** part) = 0;
  virtual HRESULT GetOffset(QORMathVector2D* offset) = 0;
  virtual HRESULT SetOffset(const QORMathVector2D& offset) = 0;
};

QOR_HANDLE(QORIDrwDimMeasuring)
class QORIDrwDimMeasuring : public QORIDrwDimSettings {
  QOR_INTERFACE(QORIDrwDimMeasuring, QORIDrwDimSettings)
  // A null direction is not read, or stays as it is.
  virtual HRESULT GetMeasuringMode(QORDrwDimMeasuringMode* mode, QORMathVector2D* direction) = 0;
  virtual HRESULT SetMeasuringMode(QORDrwDimMeasuringMode mode, const QORMathVector2D* direction) = 0;
};

QOR_HANDLE(QORIDrwDimLine)
class QORIDrwDimLine : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimLine, QORBaseUnknown)
  // One end, the middle, the other end. Leaders to a dimension end at the middle.
  virtual HRESULT GetPoints(QORMathPoint2D points[3]) = 0;
};

QOR_HANDLE(QORIDrwDimElements)
class QORIDrwDimElements : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimElements, QORBaseUnknown)
  // Up to three connectors or sketch elements.
  virtual HRESULT GetElements(QORListValQORBaseUnknown_var* elements) = 0;
};

// Answering it is the test for a dimension.
QOR_HANDLE(QORIDrwDimDimension)
class QORIDrwDimDimension : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimDimension, QORBaseUnknown)
  virtual HRESULT GetDimType(QORDrwDimType* type) = 0;
  virtual bool IsDiameterDim() = 0;
  virtual bool IsRadiusDim() = 0;

  virtual HRESULT GetElementDefinition(QORIDrwDimElements** definition) = 0;
  virtual HRESULT GetValue(QORIDrwDimValue** value) = 0;
  virtual HRESULT GetMeasuringComponent(QORIDrwDimMeasuring** measuring) = 0;
  virtual HRESULT GetDimensionLine(QORIDrwDimLine** line) = 0;
  // A radius and a diameter have them only where they stand off what is round, seen from the side.
  virtual HRESULT GetExtensionLines(QORIDrwDimExtensionLines** lines) = 0;
  // The settings of the dimension as a whole.
  virtual HRESULT GetSettings(QORIDrwDimSettings** settings) = 0;

  // 0 is the angle between the elements, 1 its supplement; 2 and 3 lie opposite, and 4 more is half a turn more. -1
  // keeps the present one.
  virtual HRESULT GetAngleSector(int* sector) = 0;
  virtual HRESULT SetAngleSector(int sector) = 0;
  virtual HRESULT GetExistingState(int* state) = 0;
  // Choices 1 and 2 of the whole dimension.
  virtual HRESULT AcceptsChoice(int n, int* accepts) = 0;
  virtual HRESULT GetChoice(int n, int* choice) = 0;
  virtual HRESULT SetChoice(int n, int choice) = 0;
  // Unless it is 0, the dimension line keeps its distance from geometry that moves.
  virtual HRESULT GetConstantOffset(int* mode) = 0;
  virtual HRESULT SetConstantOffset(int mode) = 0;
};

QOR_HANDLE(QORIDftDimChamfer)
class QORIDftDimChamfer : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftDimChamfer, QORBaseUnknown)
  virtual HRESULT GetValueForm(QORDrwDimChfValueForm* form) = 0;
  virtual HRESULT SetValueForm(QORDrwDimChfValueForm form) = 0;
  virtual HRESULT GetRepType(QORDrwDimChfRepType* type) = 0;
  virtual HRESULT SetRepType(QORDrwDimChfRepType type) = 0;
};

// Success means that the dimension is one of a cumulated chain.
QOR_HANDLE(QORIDftDimCumulate)
class QORIDftDimCumulate : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftDimCumulate, QORBaseUnknown)
  virtual HRESULT GetState() = 0;
};
