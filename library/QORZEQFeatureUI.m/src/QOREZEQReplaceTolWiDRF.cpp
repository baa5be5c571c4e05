#include "QORZEQAnnotationHelpers.h"
#include "annotation/Tolerance.h"
#include "component/Registration.h"
#include "model/ObjectBehaviours.h"

// Gives a tolerance another reference frame.
class QOREZEQReplaceTolWiDRF : public QORIReplace {
public:
  // A sound one of the tolerance's own set: the labels of another set would name other datums, or none.
  HRESULT IsValid(const QORUnicodeString* role, QORBaseUnknown_var candidate, int& valid) override {
    const QORIZEQValidity_var frame = FrameFor(role, candidate);
    int code = 0;
    if (!frame || FAILED(frame->GetValidity(nullptr, &code)) || code != QORZEQValid) return E_FAIL;
    return Ask(frame, &QORIZEQ::GetSet) == Ask(this, &QORIZEQ::GetSet) ? GiveValue(&valid, 1) : E_FAIL;
  }

  HRESULT Replace(const QORUnicodeString* role, QORBaseUnknown_var newObject) override {
    const QORIZEQReferenceFrame_var frame = FrameFor(role, newObject);
    const QORIZEQToleranceWithDRF_var tolerance = this;
    if (!frame || !tolerance) return E_FAIL;
    const HRESULT result = tolerance->SetReferenceFrame(frame);
    QORZEQRedraw(tolerance);
    return result;
  }

private:
  static QORIZEQReferenceFrame_var FrameFor(const QORUnicodeString* role, QORBaseUnknown* object) {
    return role && *role == "ReferenceFrame" ? object : nullptr;
  }
};

QOR_EXTENSION(QOREZEQReplaceTolWiDRF, "QORZEQToleranceWithDRF", QORIReplace)
