#include "QORZEQDeviationCorrelatedCmd.h"
#include "annotation/Deviations.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a correlated deviation opens its dialog.
class QOREZEQDevCorrEdit : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQDeviationCorrelated_var annotation = this;
    return annotation ? new QORZEQDeviationCorrelatedCmd(annotation.Get()) : nullptr;
  }
};

QOR_EXTENSION(QOREZEQDevCorrEdit, "QORZEQDeviationCorrelated", QORIEdit)
