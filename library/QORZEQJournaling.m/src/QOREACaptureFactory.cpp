/*
 * Creates a capture through the capture factory of the same object and readies it before the
 * script receives it: creation option, display, then registration with the display service. Of the
 * general script properties only the name is answered, with the name of the interface.
 */
#include "annotation/Capture.h"
#include "component/Registration.h"
#include "scripting/Automation.h"
#include "services/CaptureDisplay.h"
#include "services/Options.h"

// Lets scripts make captures in a set.
class QOREACaptureFactory : public QORIACaptureFactory {
public:
  HRESULT get_Application(IUnknown**) override { return E_FAIL; }
  HRESULT get_Parent(IUnknown**) override { return E_FAIL; }
  HRESULT get_Name(QORScriptString* name) override { return GiveValue(name, QORIACaptureFactory::InterfaceName); }
  HRESULT put_Name(const QORScriptString&) override { return E_FAIL; }
  HRESULT GetItem(const QORScriptString&, IUnknown**) override { return E_FAIL; }
  HRESULT CreateCapture(QORIACapture** created) override;
};

HRESULT QOREACaptureFactory::CreateCapture(QORIACapture** created) {
  // Without a place for the result the factory isn't asked at all, so no capture is left behind
  // unclaimed.
  const QORIXOVCapture_var capture = created ? Ask(this, &QORIZEQCaptureFactory::CreateCapture) : nullptr;
  if (!capture) return E_FAIL;
  if (QOROption(&QORIZEQEditorUIXOVSettingAtt::GetCaptureOption, 0)) capture->SetCreationOption(1);
  QORShowNew(capture);
  // Registration is optional: without the service the capture is still handed out.
  if (const auto captures = QORService<QORIZEQCaptureDisplay>()) captures->RegisterCapture(capture);
  return Give(created, capture);
}

QOR_EXTENSION(QOREACaptureFactory, "QORZEQSet", QORIACaptureFactory)
