#include "QORZEQDimCmd.h"
#include "QORZEQLateTypes.h"
#include "QORZEQMessageBoxes.h"
#include "annotation/Dimensions.h"
#include "command/Behaviours.h"

// A double click on a dimension opens its limits of size. An exact one, one that only shows a size and the display of
// another annotation have none.
class QOREEditDimension : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    if (Is<QORIZEQGeneralTolerance>(this) && !Is<QORIZEQDimVisu>(this))
      return new QORZEQDimCmd(QORIZEQAdvDim_var(this).Get(), QORCommandModeExclusive, false);
    QORZEQInform("InfoNoLimits", "QORZEQCommand", "QORZEQ.NoLimits");
    return nullptr;
  }
};

QOR_EXTENSION(QOREEditDimension, QOR_DIMENSIONS, QORIEdit)
