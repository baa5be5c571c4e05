#include "services/Options.h"

#include "component/Registration.h"
#include "component/Settings.h"
#include "component/Text.h"

namespace {

QORSettingRepository* Repository() { return QORSettingRepository::GetRepository("QORZEQEditor"); }

template <class T>
HRESULT Read(const char* key, T* value) {
  return OkIf(Repository() && Repository()->ReadSetting(key, value) > 0);
}

HRESULT Read(const char* key, unsigned char* value) {
  int number = 0;
  if (FAILED(Read(key, &number)) || !std::in_range<unsigned char>(number)) return E_FAIL;
  return GiveValue(value, number);
}

template <class T>
HRESULT ReadOr(const char* key, T* value, int unwritten) {
  return SUCCEEDED(Read(key, value)) ? S_OK : GiveValue(value, unwritten);
}

}  // namespace

class QORZEQEditorUIXOVSettingCtrl : public QORIZEQEditorUIXOVSettingAtt {
public:
  HRESULT GetNonSemanticAllowed(unsigned char* value) override { return Read("NonSemanticAllowed", value); }
  HRESULT GetSemanticUpgrade(unsigned char* value) override { return Read("SemanticUpgrade", value); }
  HRESULT GetAddGeneralTolerance(unsigned char* value) override { return Read("AddGeneralTolerance", value); }
  HRESULT GetLinearGeneralTolClass(unsigned char* value) override { return Read("LinearGeneralTolClass", value); }
  HRESULT GetAngularGeneralTolClass(unsigned char* value) override { return Read("AngularGeneralTolClass", value); }
  HRESULT GetAnnInfoOption(int* value) override { return Read("AnnInfoOption", value); }
  HRESULT GetRotationStep(double* value) override { return Read("RotationStep", value); }
  HRESULT GetCaptureOption(unsigned char* value) override { return Read("CaptureOption", value); }
  HRESULT GetCaptureOrdering(unsigned char* value) override { return Read("CaptureOrdering", value); }
  HRESULT GetPublishedSketchesOnly(unsigned char* value) override { return Read("PublishedSketchesOnly", value); }
  HRESULT GetSnappingMode(int* value) override { return ReadOr("SnappingMode", value, 0); }
  HRESULT GetNoaAuthoring(unsigned char* value) override { return ReadOr("NoaAuthoring", value, 1); }
  HRESULT GetRotationSnap(unsigned char* value) override { return Read("RotSnapAuto", value); }
  HRESULT GetHandleOption(int position, unsigned char* value) override {
    return Read(host::Concat("HandleOption", position).c_str(), value);
  }
  HRESULT GetBooleanOption(const char* key, unsigned char* value) override { return Read(key, value); }
  HRESULT GetDoubleOption(const char* key, double* value) override { return Read(key, value); }
  HRESULT GetIntegerOption(const char* key, int* value) override { return Read(key, value); }
};
QOR_COMPONENT(QORZEQEditorUIXOVSettingCtrl, QORIZEQEditorUIXOVSettingAtt)

class QORZEQEditorUIXOVInfraSettingCtrl : public QORIZEQEditorUIXOVInfraSettingAtt {
public:
  HRESULT GetGridSnap(unsigned char* value) override { return Read("GridSnap", value); }
  HRESULT GetGridSpacing(double* value) override { return Read("GridSpacing", value); }
  HRESULT GetGridGraduations(int* value) override { return Read("GridGraduations", value); }
  HRESULT GetViewLink(unsigned char* value) override { return Read("ViewLink", value); }
  HRESULT GetSymbolOption(unsigned char* value) override { return Read("SymbolOption", value); }
  HRESULT GetSymbolSize(double* value) override { return Read("SymbolSize", value); }
};
QOR_COMPONENT(QORZEQEditorUIXOVInfraSettingCtrl, QORIZEQEditorUIXOVInfraSettingAtt)

class QORZEQGlobalSettingCtrl : public QORIZEQGlobalSettingAtt {
public:
  HRESULT SetDimensionValueType(int type) override {
    return OkIf(Repository() && Repository()->WriteSetting("DimensionValueType", &type) > 0);
  }
};
QOR_COMPONENT(QORZEQGlobalSettingCtrl, QORIZEQGlobalSettingAtt)

bool QORBooleanOption(const char* key, bool preset) {
  unsigned char value = preset;
  if (const auto settings = QORComponent<QORIZEQEditorUIXOVSettingAtt>(QORIZEQEditorUIXOVSettingAtt::Controller))
    settings->GetBooleanOption(key, &value);
  return value;
}
