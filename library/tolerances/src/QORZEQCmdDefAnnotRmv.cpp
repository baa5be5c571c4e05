/*
 * Takes the default behaviour from each annotation in the editor's selection that has it, and
 * empties the selection when at least one was changed.
 */
#include "QORZEQDefaultAnnotations.h"
#include "command/Command.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/UIResources.h"

// The selected default annotations become ordinary ones again. All is done in the constructor.
class QORZEQCmdDefAnnotRmv : public QORCommand {
public:
  QORZEQCmdDefAnnotRmv() {
    if (!GetEditor()) return;
    QORCSO& selection = *GetEditor()->GetCSO();
    bool hasRemoved = false;
    // The operator |= doesn't short-circuit, so the call is made for every path even after a first
    // success.
    for (const QORPathElement_var& path : selection.Paths()) hasRemoved |= RemoveDefaultBehavior(path->Find<QORIZEQ>());
    if (hasRemoved) selection.Empty();
  }

private:
  static bool RemoveDefaultBehavior(QORIZEQ* annotation) {
    const QORIZEQDefaultAnnotation_var byDefault = annotation;
    // Annotations in a schema are left as they are.
    if (!byDefault || QORZEQIsInSchema(annotation) || FAILED(byDefault->RemoveDefaultBehavior())) return false;
    QORZEQUIResourcesServices::UpdateManagement(annotation, nullptr);
    return true;
  }
};

QOR_COMMAND(QORZEQCmdDefAnnotRmv, QORCommand)
