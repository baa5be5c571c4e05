/*
 * Carries out the steps that come before an annotation can be made: toolbar state, viewpoint, view
 * search, and the way from a selection to a product and its TTRS. GetProductOfSelection has to run
 * first, since its product and path are inputs of CreateTTRSFromSelection.
 */
#include "QORZEQFactoryAdvancedBase.h"

#include "annotation/View.h"
#include "command/Editor.h"
#include "services/TTRSAgent.h"
#include "services/Toolbar.h"
#include "visual/Viewer.h"

namespace {

constexpr int ConversionByProgram = 0;

}  // namespace

HRESULT QORZEQFactoryAdvancedBase::ActivateToolbarUpdate(const QORUnicodeString& kind) {
  QORZEQPropTBToolbox::ActivateCmdUpdateTB(QORFrmEditor::GetCurrentEditor(), {kind});
  return S_OK;
}

HRESULT QORZEQFactoryAdvancedBase::CancelToolbarUpdate() {
  QORZEQPropTBToolbox::CancelCmdUpdateTB(QORFrmEditor::GetCurrentEditor());
  return S_OK;
}

void QORZEQFactoryAdvancedBase::GetViewpointDirections(QORMathVector& sight, QORMathVector& up) {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  // The caller's values then stand, so both vectors must be filled before the call. SearchView
  // relies on this for its defaults.
  if (!viewer) return;
  sight = viewer->GetMain3DViewpoint()->GetSightDirection();
  up = viewer->GetMain3DViewpoint()->GetUpDirection();
}

QORIZEQView_var QORZEQFactoryAdvancedBase::SearchView(QORIZEQ* annotation, const std::optional<QORPickData>& pick,
                                                      QORMathVector up, QORPlace* place) {
  const auto search = QORService<QORIZEQViewSearch>();
  if (!search || FAILED(search->SetAnnotation(annotation))) return nullptr;
  QORMathVector sight = QORMathI;
  GetViewpointDirections(sight, up);
  if (pick) search->SetPickData(*pick);
  search->SetViewpoint(sight, up);

  QORIZEQView_var view;
  unsigned char created = 0;
  if (FAILED(search->Search()) || FAILED(search->GetView(view.Out(), &created))) return nullptr;
  if (created) QORShowNew(view);
  // The condition is (!place || placement succeeded). A caller who asked for a place gets no view
  // at all if the place cannot be given, even though the view was found.
  return !place || SUCCEEDED(search->GetPlacement(*place)) ? view : nullptr;
}

HRESULT QORZEQFactoryAdvancedBase::GetProductOfSelection(const QORSO* selection, QORIProduct** product,
                                                         QORPathElement** activePath) const {
  if (!selection || !product || !sets_ || !(*selection)[0]) return E_FAIL;
  if (const QORIProduct_var current = Ask(sets_, &QORIXOVSetAccess::GetCurrentProduct)) {
    const auto context = QORService<QORIXOVContextServices>();
    int kind = 0;
    if (!context || FAILED(context->GetContextKind(current, &kind))) return E_FAIL;
    // In these two kinds of context the current product holds the annotation itself. activePath is
    // then not written, so the caller's handle should start out empty.
    if (kind == QORIXOVContextServices::InProcess || kind == QORIXOVContextServices::InSetOfProcess)
      return Give(product, current);
  }
  // An element selected without a path gets one that consists of itself alone.
  const QORPathElement* first = selection->PathAt(0);
  return sets_->GetElementContext(first ? *first : QORPathElement((*selection)[0]), product, activePath);
}

HRESULT QORZEQFactoryAdvancedBase::CreateTTRSFromSelection(const QORSO* selection, QORIProduct* product,
                                                           const QORPathElement* activePath, QORITTRS** ttrs,
                                                           QORPickData& pick) const {
  if (!selection || !product || !ttrs || !context_ || !placement_) return E_FAIL;
  *ttrs = nullptr;
  QORZEQTTRSAgent* agent = nullptr;
  if (FAILED(QORZEQTTRSAgent::CreateTTRSAgent(ConversionByProgram, &agent, product)) || !agent) return E_FAIL;

  QORMathTransformation intoShown;
  // The path, if there is one, decides the transformation; otherwise the current context does. Its
  // inverse below brings the pick data back into product coordinates.
  activePath ? QORD2iV7KContextToolbox::GetMechPartToContextTransfo(activePath, intoShown)
             : context_->GetContextTransformation(intoShown);
  QORITTRS_var found;
  // The outcome is collected instead of returned at once, because the agent has to be released
  // after a failure too.
  const bool done = SUCCEEDED(agent->GetTTRS(selection, found.Out())) &&
                    SUCCEEDED(placement_->GetPickData(*selection, intoShown.Inverse(), pick));
  agent->RequestDelayedDestruction();
  return done ? Give(ttrs, found) : E_FAIL;
}
