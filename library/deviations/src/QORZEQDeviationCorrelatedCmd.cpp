/*
 * Adapts the reference frame command to correlated deviations by supplying their annotation and
 * dialog. For a new one it also extends the graph with the picking of single points.
 */
#include "QORZEQDeviationCorrelatedCmd.h"

#include "QORZEQDeviationCorrelatedDlg.h"
#include "component/Registration.h"

QORZEQDeviationCorrelatedCmd::QORZEQDeviationCorrelatedCmd(QORIZEQDeviationCorrelated* edited)
    : QORZEQDeviationRefFrameCmd("QORZEQDeviationCorrelatedCmd", edited) {}

HRESULT QORZEQDeviationCorrelatedCmd::BuildGraph() {
  const HRESULT result = QORZEQDeviationRefFrameCmd::BuildGraph();
  // An edition gets no agent for single points here.
  if (IsEdition) return result;
  StatePoint->AddDialogAgent(PointAgent);
  // The transition leads back to its own state, so that one point after another can be picked.
  AddTransition(StatePoint, StatePoint, IsOutputSetCondition(PointAgent), PointAction());
  return result;
}

QORIZEQ_var QORZEQDeviationCorrelatedCmd::CreateAnnotation(QORITasAnnotFactory* factory) {
  return Ask(factory, &QORITasAnnotFactory::CreateDeviationCorrelated);
}

QORZEQDeviationListDlg* QORZEQDeviationCorrelatedCmd::CreateDialog(DialogMode mode) {
  return new QORZEQDeviationCorrelatedDlg(Annotation, mode);
}

QOR_COMMAND(QORZEQDeviationCorrelatedCmd, QORZEQDeviationRefFrameCmd)
