/*
 * Supplies the query for QORZEQExtendSelectionCmd that leads from an annotation to its view.
 */
#include "QORZEQExtendSelectionCmd.h"
#include "annotation/View.h"
#include "component/Registration.h"

// Selects the views of the selected annotations.
class QORZEQCmdSelectViews : public QORZEQExtendSelectionCmd {
public:
  QORZEQCmdSelectViews() : QORZEQExtendSelectionCmd("AgentZEQ", QORIZEQDrawable::InterfaceName) {}

private:
  std::vector<QORBaseUnknown_var> GetRelated(QORBaseUnknown* annotation) override {
    // A drawable that is not a QORIZEQ yields no view and adds nothing.
    const QORIZEQView_var view = Is<QORIZEQ>(annotation) ? Ask(annotation, &QORIZEQDrawable::GetView) : nullptr;
    if (!view) return {};
    return {view};
  }
};

QOR_COMMAND(QORZEQCmdSelectViews, QORZEQExtendSelectionCmd)
