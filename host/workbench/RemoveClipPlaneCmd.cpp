/*
 * Switches off the clip flag of the selected views. Views without it are dropped first, so a
 * selection in which nothing is clipped is declined like an empty one.
 */
#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "workbench/Selected.h"

// The selected views no longer clip the model.
class QORZEQRemoveClipPlaneCmd : public host::OneShotCommand {
  void Run() override {
    host::Features views = host::SelectedFeatures(*this, host::zeq::ViewType);
    std::erase_if(views, [](const host::Feature* view) { return !view->Get(host::zeq::Clip); });
    if (views.empty()) return QORDecline(*this, "SelectFirst");
    for (host::Feature* view : views) view->Set(host::zeq::Clip, false);
  }
};
QOR_COMMAND(QORZEQRemoveClipPlaneCmd, QORCommand)
