/*
 * Works in a single state: the agent gathers views from the current selection or from picks, its
 * filter admits those whose normal can be inverted, and InvertNormals handles the whole list
 * before the command ends.
 */
#include "QORZEQViewToolbox.h"
#include "command/StateCommand.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "services/UIResources.h"
#include "services/ViewServices.h"

// Inverts the normal of every selected view that allows it.
class QORZEQCmdInvertNormal : public QORStateCommand {
public:
  QORZEQCmdInvertNormal() : QORStateCommand("InvertNormal") {}
  HRESULT BuildGraph() override;

private:
  bool HasInvertibleView(QORPathElementAgent* agent) {
    return QORZEQViewToolbox::IsNormalInvertible(QORIZEQView_var(agent->GetElementValue()));
  }
  void InvertNormals();

  QOROwned<QORPathElementAgent> viewAgent_;
};

HRESULT QORZEQCmdInvertNormal::BuildGraph() {
  viewAgent_ = new QORPathElementAgent("ZEQViewAgent", QORIZEQView::InterfaceName, QORAgentList);
  viewAgent_->SetFilter(Filter(&QORZEQCmdInvertNormal::HasInvertibleView));
  AddCSOClient(viewAgent_);
  QORDialogState* state = GetInitialState("SelectionState");
  // The null target state ends the command after the inversion.
  On(viewAgent_, state, nullptr, &QORZEQCmdInvertNormal::InvertNormals);
  return S_OK;
}

void QORZEQCmdInvertNormal::InvertNormals() {
  const auto services = QORService<QORIZEQViewServices>();
  if (!QORAssert(services)) return;
  // A part's view may be selected in several instances; inverting it twice would undo the first.
  QORList<QORIZEQView_var> views;
  // The leaf is the view without its instance path, so two instances of one view give equal
  // entries that can be merged.
  for (const QORPathElement_var& path : viewAgent_->GetListOfValues()->Paths()) views.Append(path->GetLeaf());
  views.RemoveDuplicates();

  for (const QORIZEQView_var& view : views) {
    services->InvertNormal(view);
    // Done for each view, because the selected views may stand in different sets.
    QORZEQUIResourcesServices::UpdateManagement(view, Ask(view, &QORIZEQView::GetSet));
  }
}

QOR_COMMAND(QORZEQCmdInvertNormal, QORStateCommand)
