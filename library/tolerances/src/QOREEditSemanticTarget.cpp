#include "QORZEQCmdSemanticTargetCreation.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a datum target opens its dialog.
class QOREEditSemanticTarget : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQDatumTarget_var target = this;
    return target ? new QORZEQCmdSemanticTargetCreation(target.Get()) : nullptr;
  }
};

QOR_EXTENSION(QOREEditSemanticTarget, "QORZEQTarget", QORIEdit)
