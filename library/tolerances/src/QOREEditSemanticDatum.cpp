#include "QORZEQCmdDatumSimpleCreation.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a datum opens its dialog.
class QOREEditSemanticDatum : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQDatum_var datum = this;
    return datum ? new QORZEQCmdDatumSimpleCreation(datum.Get()) : nullptr;
  }
};

QOR_EXTENSION(QOREEditSemanticDatum, "QORZEQDatum", QORIEdit)
