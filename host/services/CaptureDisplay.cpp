#include "services/CaptureDisplay.h"

#include "component/Registration.h"
#include "model/Feature.h"

namespace host {

class CaptureDisplay : public QORIZEQCaptureDisplay {
public:
  HRESULT RegisterCapture(QORIXOVCapture* capture) override {
    Feature* feature = Feature::Of(capture);
    if (feature) feature->Announce(Change::Modified);
    return OkIf(feature);
  }
};
QOR_SERVICE(CaptureDisplay, QORIZEQCaptureDisplay)

}  // namespace host
