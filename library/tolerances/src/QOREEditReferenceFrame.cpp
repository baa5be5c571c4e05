#include "QORZEQCmdRefenceFrameCreation.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a reference frame opens its dialog.
class QOREEditReferenceFrame : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQReferenceFrame_var frame = this;
    return frame ? new QORZEQCmdRefenceFrameCreation(frame) : nullptr;
  }
};

QOR_EXTENSION(QOREEditReferenceFrame, "QORZEQReferenceFrame", QORIEdit)
