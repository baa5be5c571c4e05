#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "workbench/Selected.h"

// The selected views no longer clip the model.
class QORZEQRemoveClipPlaneCmd : public host::OneShotCommand {
  void Run() override {
    for (host::Feature* view : host::SelectedFeatures(*this, host::zeq::ViewType)) view->Set(host::zeq::Clip, false);
  }
};
QOR_COMMAND(QORZEQRemoveClipPlaneCmd, QORCommand)
