#include "QORZEQCmdDistancePtPt.h"
#include "annotation/Deviations.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a distance between two points opens its dialog.
class QOREZEQDistancePtPtEdit : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQDistancePtPt_var annotation = this;
    return annotation ? new QORZEQCmdDistancePtPt(annotation.Get()) : nullptr;
  }
};

QOR_EXTENSION(QOREZEQDistancePtPtEdit, "QORZEQDistancePtPt", QORIEdit)
