#include "QORZEQTolWoDRFCmd.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a tolerance without a reference frame opens its dialog.
class QOREEditTolWoDRF : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override { return new QORZEQTolWoDRFCmd(QORIZEQ_var(this)); }
};

QOR_EXTENSION(QOREEditTolWoDRF, "QORZEQToleranceWithoutDRF", QORIEdit)
