#include "QORZEQDeviationCmd.h"
#include "annotation/Deviations.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a deviation opens its dialog.
class QOREZEQEditDeviation : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQDeviation_var annotation = this;
    return annotation ? new QORZEQDeviationCmd(QORIZEQ_var(annotation).Get()) : nullptr;
  }
};

QOR_EXTENSION(QOREZEQEditDeviation, "QORZEQDeviation", QORIEdit)
