/*
 * Turns a growing list of picked edges into one constructed curve per dimension, and gives the
 * base engine that curve's TTRS in place of the picked one. Each accepted pick rebuilds the chain
 * from all edges so far, and an undo rebuilds it from those left. The last entry of curves_
 * belongs to the dimension being made, so that vector must never be empty.
 */
#include "QORZEQCurvDimSelectionEngine.h"

#include "annotation/Set.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "services/ContextServices.h"
#include "services/TTRSAgent.h"

QORPathElementAgent* QORZEQCurvDimSelectionEngine::CreateElementAgent() {
  QORPathElementAgent* const agent = QORZEQQuickDimSelectionEngine::CreateElementAgent();
  if (takesCables_) {
    QORListOfQORString types{"QORIFlexCurveBuild"};
    QORZEQTTRSAgent::ObtainOrderedTypeList(types);
    agent->AddElementTypeList(types);
  }
  return agent;
}

QORITTRS_var QORZEQCurvDimSelectionEngine::GetTTRS() {
  return FirstOf(Ask(curves_.back(), &QORIZEQTTRSComponent::GetTTRSList));
}

void QORZEQCurvDimSelectionEngine::HighlightEdges() {
  if (const auto context = QORService<QORIZEQContextServices>())
    for (QORITTRS* edge : SelectedElements()) context->HighlightTTRS(edge, GetEditor());
}

// Makes the curve of the edges picked so far. False, and the curve stays, when they are none.
bool QORZEQCurvDimSelectionEngine::BuildCurve() {
  const QORITTRS_var chain = BuildTTRS(SelectedElements());
  const auto factory = QORService<QORIXOVGeometryFactory>();
  // The newest pick is already in the list, so a count of 2 means that this edge was chosen
  // before.
  const bool isPickedTwice = std::ranges::count(SelectedElements(), SelectedElements().back()) > 1;
  if (!factory || isPickedTwice || FAILED(builder_->Examine(chain))) return false;

  QORIZEQTTRSComponent_var& curve = curves_.back();
  // The first pick creates the curve. Later ones keep the same feature and give it the longer
  // chain: with three edges, one creation and two changes.
  if (QORBaseUnknown_var made; !curve) {
    factory->CreateCurve(chain, QORSetInWork(), made.Out());
    return (curve = made);
  }
  // The new chain takes effect in the geometry by the update, so both must succeed.
  return SUCCEEDED(curve->SetConstructionTTRSList(QORCreateQORITTRSList({chain}))) &&
         QORXHContext::Run([&] { QORISpecUpdate_var(curve)->Update(); });
}

void QORZEQCurvDimSelectionEngine::BeforeUndoCleanSelection() {
  // The base goes first, as the test below counts the edges that its clean-up leaves.
  QORZEQQuickDimSelectionEngine::BeforeUndoCleanSelection();
  if (!SelectedElements().empty()) {
    BuildCurve();
    return;
  }
  // The curve's own TTRS goes with it, once the preview no longer stands on that.
  if (const QORITTRS_var own = GetTTRS()) ReleaseAtEnd(own);
  // The exchange leaves a null entry behind, so the next pick creates a new curve instead of
  // changing the deleted one.
  QORZEQDimensionUIServices::DeleteDimension(std::exchange(curves_.back(), nullptr));
}

QOR_CLASS(QORZEQCurvDimSelectionEngine, QORZEQQuickDimSelectionEngine)
