#include "annotation/AnnotationStore.h"
#include "command/Command.h"
#include "command/Editor.h"
#include "component/Registration.h"

// The selected views no longer clip the model.
class QORZEQRemoveClipPlaneCmd : public QORCommand {
public:
  int Activate(QORCommand*, QORNotification*) override {
    if (!GetEditor()) return 1;
    for (const QORPathElement_var& path : GetEditor()->GetCSO()->Paths())
      if (host::Feature* view = host::Feature::Of(path->GetLeaf(), host::zeq::ViewType))
        view->Set(host::zeq::Clip, false);
    return 0;
  }
};

QOR_COMMAND(QORZEQRemoveClipPlaneCmd, QORCommand)
