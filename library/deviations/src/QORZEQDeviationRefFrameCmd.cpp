/*
 * Adds the steps of a creation to the acquisition command: a product, then a reference frame, then
 * a point or a geometrical set. Each state holds the agents for the next pick, and a transition
 * runs its action once an agent has a value. The annotation is made as soon as its product is
 * known, before the frame is picked.
 */
#include "QORZEQDeviationRefFrameCmd.h"

#include "component/Registration.h"
#include "services/SetAccess.h"

HRESULT QORZEQDeviationRefFrameCmd::BuildGraph() {
  const HRESULT result = QORZEQDeviationAcquisitionCmd::BuildGraph();
  if (IsEdition) return result;
  frameAgent_ = new QORSelectPathAgent("AcquisitionRefFrame");
  frameAgent_->SetFilter(setFilter_.Get());

  QORDialogState* initial = GetInitialState("StateInitial");
  QORDialogState* withProduct = AddDialogState("StateProd");
  StateRefFrm = AddDialogState("StateRefFrm");
  StatePoint = AddDialogState("StatePoint");
  StateOpenbody = AddDialogState("StateOpenbody");
  // The dialog can end the command in each of these states, however far the picks have come.
  Dialog.EndsCommandIn({initial, withProduct, StateRefFrm, StatePoint, StateOpenbody});
  initial->AddDialogAgent(ProductAgent);
  withProduct->AddDialogAgent(frameAgent_);
  // Two agents wait in this state, and the kind of the pick decides which state follows.
  StateRefFrm->AddDialogAgent(PointAgent);
  StateRefFrm->AddDialogAgent(OpenBodyAgent);

  const auto takeFrame = [this] { OnRefFrameSelected(); };
  AddTransition(initial, withProduct, IsOutputSetCondition(ProductAgent), ProductAction());
  // The actions are for doing, undoing and redoing; a redo simply takes the frame from the agent
  // again.
  AddTransition(withProduct, StateRefFrm, IsOutputSetCondition(frameAgent_),
                Action(
                    takeFrame, [this] { UndoRefFrameSelection(); }, takeFrame));
  AddTransition(StateRefFrm, StatePoint, IsOutputSetCondition(PointAgent), PointAction());
  AddTransition(StateRefFrm, StateOpenbody, IsOutputSetCondition(OpenBodyAgent), OpenBodyAction());
  return result;
}

int QORZEQDeviationRefFrameCmd::Activate(QORCommand*, QORNotification*) {
  // The product in work is proposed at the first activation alone, so that coming back to the
  // command doesn't select it again.
  if (IsEdition || std::exchange(wasActivated_, true)) return 0;
  if (const QORIProduct_var product = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentProduct)) {
    // Value and valuation together make the agent look as if the user had picked the product,
    // which fulfils the condition of the first transition.
    ProductAgent->SetValue(QORNew<QORPathElement>(product.Get()));
    ProductAgent->SetValuation();
  }
  return 0;
}

void QORZEQDeviationRefFrameCmd::CreateAnnotationIn(QORIProduct* product) {
  QORIXOVSet_var set;
  if (const auto sets = QORService<QORIXOVSetAccess>())
    sets->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr);
  // The filter refuses every frame until it has this set, so it must get it before a frame can be
  // picked. If no set was found or made, it goes on refusing.
  setFilter_->SetSet(set);
  Annotation = CreateAnnotation(QORITasAnnotFactory_var(set));
  QORShowNew(Annotation);
}

QOR_CLASS(QORZEQDeviationRefFrameCmd, QORZEQDeviationAcquisitionCmd)
