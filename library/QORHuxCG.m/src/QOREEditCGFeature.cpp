#include "QORZEQCGToolbox.h"
#include "QORZEQCmdCGCreation.h"
#include "QORZEQLateTypes.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double-click on valid constructed geometry opens the dialog of the TTRS that it is built on.
class QOREEditCGFeature : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    const QORBaseUnknown_var geometry = ResolveCG();
    const QORITTRS_var ttrs = ConstructionTTRSOf(geometry);
    return ttrs && QORZEQCGToolbox::IsValid(geometry) ? new QORZEQCmdCGCreation(ttrs, geometry) : nullptr;
  }

private:
  // The planes and the axis of a thread are edited through the thread.
  QORBaseUnknown_var ResolveCG() {
    if (Is<QORIZEQCGThreadPlane>(this)) return Ask(this, &QORIZEQCGThreadPlane::GetThread);
    if (Is<QORIZEQCGThreadLine>(this)) return Ask(this, &QORIZEQCGThreadLine::GetThread);
    return QORIZEQTTRSComponent_var(this);
  }
};

QOR_EXTENSION(QOREEditCGFeature, QOR_EDITABLE_GEOMETRY, QORIEdit)
