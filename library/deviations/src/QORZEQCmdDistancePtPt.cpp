#include "QORZEQCmdDistancePtPt.h"

#include "QORZEQDlgDistancePtPt.h"
#include "component/Registration.h"

QORZEQCmdDistancePtPt::QORZEQCmdDistancePtPt(QORIZEQDistancePtPt* edited)
    : QORZEQDeviationRefFrameCmd("QORZEQCmdDistancePtPt", edited) {}

HRESULT QORZEQCmdDistancePtPt::BuildGraph() {
  const HRESULT result = QORZEQDeviationRefFrameCmd::BuildGraph();
  if (IsEdition) return result;
  ProductAgent->SetFilter(QORNew<QORZEQDeviationProductFilter>().Get());
  StateRefFrm->RemoveDialogAgent(OpenBodyAgent);
  RemoveState(std::exchange(StateOpenbody, nullptr));
  StatePoint->AddDialogAgent(PointAgent);
  QORDialogState* end = AddDialogState("StatePointEnd");
  AddTransition(StatePoint, end, IsOutputSetCondition(PointAgent), PointAction());
  Dialog.EndsCommandIn({end});
  return result;
}

QORIZEQ_var QORZEQCmdDistancePtPt::CreateAnnotation(QORITasAnnotFactory* factory) {
  return Ask(factory, &QORITasAnnotFactory::CreateDistancePtPt);
}

QORZEQDeviationListDlg* QORZEQCmdDistancePtPt::CreateDialog(DialogMode mode) {
  return new QORZEQDlgDistancePtPt(Annotation, mode);
}

QOR_COMMAND(QORZEQCmdDistancePtPt, QORZEQDeviationRefFrameCmd)
