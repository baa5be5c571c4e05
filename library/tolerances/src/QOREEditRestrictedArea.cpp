#include "QORZEQCmdRestrictedArea.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a restricted area opens its dialog.
class QOREEditRestrictedArea : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORIZEQRestrictedArea_var area = this;
    return area ? new QORZEQCmdRestrictedArea(area.Get()) : nullptr;
  }
};

QOR_EXTENSION(QOREEditRestrictedArea, "QORZEQRestrictedArea", QORIEdit)
