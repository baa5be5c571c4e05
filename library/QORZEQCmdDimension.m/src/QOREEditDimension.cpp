#include "QORZEQDimCmd.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQLateTypes.h"
#include "annotation/Dimensions.h"
#include "command/Behaviours.h"

// A double click on a dimension opens its limits of size. An exact one and the display of another annotation have
// none.
class QOREEditDimension : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const bool canHaveLimits = Is<QORIZEQGeneralTolerance>(this) || Is<QORIZEQNonSemanticDimension>(this);
    if (canHaveLimits && !Is<QORIZEQDimVisu>(this))
      return new QORZEQDimCmd(QORIZEQ_var(this).Get(), QORCommandModeExclusive, false);
    QORZEQDimensionToolbox::TellOfNoLimits();
    return nullptr;
  }
};

QOR_EXTENSION(QOREEditDimension, QOR_DIMENSIONS, QORIEdit)
