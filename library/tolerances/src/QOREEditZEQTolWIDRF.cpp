#include "QORZEQCmdTolWIDRFCreation.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a tolerance with a reference frame opens its dialog.
class QOREEditZEQTolWIDRF : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override { return new QORZEQCmdTolWIDRFCreation(QORIZEQ_var(this)); }
};

QOR_EXTENSION(QOREEditZEQTolWIDRF, "QORZEQToleranceWithDRF", QORIEdit)
