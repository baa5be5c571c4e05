#include "QORZEQCmdNoaInstantiation.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQNoaAssociativity.h"
#include "QORZEQNoaWnd.h"
#include "component/Registration.h"
#include "services/LeaderServices.h"

namespace {

constexpr int AsInstance = 0;

}  // namespace

QORZEQCmdNoaInstantiation::QORZEQCmdNoaInstantiation(QORIZEQNoa* reference)
    : QORZEQPanelCmd("QORZEQCmdNoaInstantiation", "Text", QORZEQModeCreation, QORCommandModeExclusive, 1),
      reference_(reference) {
  if (!reference) RequestDelayedDestruction();
}

QORIZEQ* QORZEQCmdNoaInstantiation::CreateZEQ(QORIZEQFactory* factory) {
  QORIZEQ_var instance;
  if (!factory || !LeaderService || FAILED(factory->CreateNoa(instance.Out(), AsInstance))) return nullptr;
  return SUCCEEDED(LeaderService->CopyNoa(reference_, QORIZEQNoa_var(instance))) ? instance.Detach() : nullptr;
}

// The duplicate loses the leaders and links that lead into the reference's document; the base links it anew.
QORIDftAnnotation* QORZEQCmdNoaInstantiation::CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                                             QORMathPoint2D& placement) {
  const QORIDftAnnotDuplicator_var duplicator = factory;
  QORIDftAnnotation_var drawing;
  if (!duplicator || FAILED(duplicator->Duplicate(Ask(reference_, &QORIZEQDrawable::GetRepresentation), drawing.Out())))
    return nullptr;
  if (const LifeCycleObject_var link = Ask(drawing, &QORIDrwAnnotation::GetOrientationLink)) link->remove();
  drawing->RemovePositionLink();

  const QORIDrwEltWithLeader_var leaders = drawing;
  const bool hasLeader = QORZEQLeaderCountOf(drawing) > 0;
  leaders->RemoveLeader(0);
  drawing->SetPosition(QORZEQNoaAssociativity::IsOn(reference_) ? anchor : placement);
  if (hasLeader && !AttachmentElement) LeaderService->CreateLeader(drawing, anchor, -1);
  return drawing.Detach();
}

// The note follows its geometry, also beside another annotation, and looks like its reference whatever the toolbar
// says.
HRESULT QORZEQCmdNoaInstantiation::OverloadToolbar() {
  QORZEQNoaAssociativity::LinkToGeometry(Annotation);
  const QORIDrwTextProperties_var look = Annotation;
  return look && SUCCEEDED(look->CopyFrom(QORIDrwTextProperties_var(reference_))) ? look->Refresh() : E_FAIL;
}

HRESULT QORZEQCmdNoaInstantiation::CreatePanel() {
  if (!Is<QORIDrwText>(Annotation)) return E_FAIL;
  auto* dialog = new QORZEQNoaWnd;
  dialog->Build(Annotation);
  return ShowPanel(dialog);
}

QOR_COMMAND(QORZEQCmdNoaInstantiation, QORZEQCmdCreationSequence)
