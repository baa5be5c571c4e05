#pragma once

// The user's options. They lie in the repository "QORZEQEditor", under the keys named here. An option that was never
// written fails its read, and the value that the caller preset stays.

#include "component/Components.h"

QOR_HANDLE(QORIZEQEditorUIXOVSettingAtt)
class QORIZEQEditorUIXOVSettingAtt : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQEditorUIXOVSettingAtt, QORBaseUnknown)
  static constexpr const char* Controller = "QORZEQEditorUIXOVSettingCtrl";
  // The key of each is its name without "Get".
  virtual HRESULT GetNonSemanticAllowed(unsigned char* value) = 0;
  virtual HRESULT GetSemanticUpgrade(unsigned char* value) = 0;
  virtual HRESULT GetAddGeneralTolerance(unsigned char* value) = 0;
  virtual HRESULT GetLinearGeneralTolClass(unsigned char* value) = 0;
  virtual HRESULT GetAngularGeneralTolClass(unsigned char* value) = 0;
  virtual HRESULT GetAnnInfoOption(int* value) = 0;
  virtual HRESULT GetRotationStep(double* value) = 0;
  virtual HRESULT GetCaptureOption(unsigned char* value) = 0;
  virtual HRESULT GetCaptureOrdering(unsigned char* value) = 0;
  virtual HRESULT GetPublishedSketchesOnly(unsigned char* value) = 0;
  // The next two never fail. "SnappingMode": 0 none (at first), 1 grid, 2 value, 3 both. "NoaAuthoring": 1 at first.
  virtual HRESULT GetSnappingMode(int* value) = 0;
  virtual HRESULT GetNoaAuthoring(unsigned char* value) = 0;
  // "RotSnapAuto".
  virtual HRESULT GetRotationSnap(unsigned char* value) = 0;
  // "HandleOption1" to "HandleOption8".
  virtual HRESULT GetHandleOption(int position, unsigned char* value) = 0;
  virtual HRESULT GetBooleanOption(const char* key, unsigned char* value) = 0;
  virtual HRESULT GetDoubleOption(const char* key, double* value) = 0;
  virtual HRESULT GetIntegerOption(const char* key, int* value) = 0;
};

QOR_HANDLE(QORIZEQEditorUIXOVInfraSettingAtt)
class QORIZEQEditorUIXOVInfraSettingAtt : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQEditorUIXOVInfraSettingAtt, QORBaseUnknown)
  static constexpr const char* Controller = "QORZEQEditorUIXOVInfraSettingCtrl";
  // The key of each is its name without "Get".
  virtual HRESULT GetGridSnap(unsigned char* value) = 0;
  virtual HRESULT GetGridSpacing(double* value) = 0;
  virtual HRESULT GetGridGraduations(int* value) = 0;
  virtual HRESULT GetViewLink(unsigned char* value) = 0;
  virtual HRESULT GetSymbolOption(unsigned char* value) = 0;
  virtual HRESULT GetSymbolSize(double* value) = 0;
};

QOR_HANDLE(QORIZEQGlobalSettingAtt)
class QORIZEQGlobalSettingAtt : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQGlobalSettingAtt, QORBaseUnknown)
  static constexpr const char* Controller = "QORZEQGlobalSettingCtrl";
  // "DimensionValueType": the one last chosen in the limits dialog.
  virtual HRESULT SetDimensionValueType(int type) = 0;
};

// An option, or the preset when it or its controller is missing:
// `QOROption(&QORIZEQEditorUIXOVSettingAtt::GetRotationStep, 15.0)`.
template <class Settings, class T>
T QOROption(HRESULT (Settings::*getter)(T*), std::type_identity_t<T> preset) {
  if (const auto settings = QORComponent<Settings>(Settings::Controller)) (settings.Get()->*getter)(&preset);
  return preset;
}

// The same for an option that is known by its key.
bool QORBooleanOption(const char* key, bool preset);
