/*
 * Holds two handles with separate setters, so capture and owner belong together only if the caller
 * sets both. A getter that fails leaves its out argument untouched, so callers must look at the
 * result before they use it.
 */
#include "QORIZEQCaptureController.h"
#include "component/Registration.h"

// Remembers for one editor which capture was entered last, and from where.
class QOREZEQCaptureController : public QORIZEQCaptureController {
public:
  HRESULT GetCurrentCapture(QORIXOVCapture** capture) override { return capture_ ? Give(capture, capture_) : E_FAIL; }
  HRESULT SetCurrentCapture(QORIXOVCapture* capture) override {
    capture_ = capture;
    return OkIf(capture);
  }
  HRESULT GetCaptureOwner(QORBaseUnknown** owner) override { return owner_ ? Give(owner, owner_) : E_FAIL; }
  HRESULT SetCaptureOwner(QORBaseUnknown* owner) override {
    owner_ = owner;
    return OkIf(owner);
  }

private:
  QORIXOVCapture_var capture_;
  QORBaseUnknown_var owner_;
};

QOR_EXTENSION(QOREZEQCaptureController, "QORFrmEditor", QORIZEQCaptureController)
