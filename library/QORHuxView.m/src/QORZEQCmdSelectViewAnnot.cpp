/*
 * Supplies the query for QORZEQExtendSelectionCmd: each selected view yields the items of its
 * annotation list, which the base adds to the selection.
 */
#include "QORZEQExtendSelectionCmd.h"
#include "annotation/View.h"
#include "component/Registration.h"

// Selects the annotations of the selected views.
class QORZEQCmdSelectViewAnnot : public QORZEQExtendSelectionCmd {
public:
  QORZEQCmdSelectViewAnnot() : QORZEQExtendSelectionCmd("AgentView", QORIZEQView::InterfaceName) {}

private:
  std::vector<QORBaseUnknown_var> GetRelated(QORBaseUnknown* view) override {
    return ItemsOf(Ask(view, &QORIZEQView::GetAnnotationList));
  }
};

QOR_COMMAND(QORZEQCmdSelectViewAnnot, QORZEQExtendSelectionCmd)
