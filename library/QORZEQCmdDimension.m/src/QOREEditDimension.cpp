#include "QORZEQDimCmd.h"
#include "annotation/Dimensions.h"
#include "command/Behaviours.h"

// A double click on a semantic dimension opens its limits of size. The display of another annotation has none.
class QOREEditDimension : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQAdvDim_var dimension = this;
    if (!dimension || Is<QORIZEQDimVisu>(this)) return nullptr;
    return new QORZEQDimCmd(dimension.Get(), QORCommandModeExclusive, false);
  }
};

QOR_EXTENSION(QOREEditDimension, "QORZEQDimension", QORIEdit)
