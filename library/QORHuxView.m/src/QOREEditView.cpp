/*
 * Answers the host's edit request with a new activation command; the path element is not used.
 */
#include "QORZEQCmdActivateView.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double-click activates a view.
class QOREEditView : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override { return new QORZEQCmdActivateView; }
};

QOR_EXTENSION(QOREEditView, "QORZEQView", QORIEdit)
