#include "QORZEQCmdWeldCreation.h"

#include "QORZEQEditorUIToolbox.h"
#include "command/Editor.h"
#include "command/Undo.h"
#include "component/Registration.h"
#include "drafting/SymbolDialogs.h"

namespace {

constexpr int WeldTypeWithoutOwner = 1;

}  // namespace

QORZEQCmdWeldCreation::~QORZEQCmdWeldCreation() {
  if (transaction_) QORUndoCommand(this).AddTransaction(transaction_);
}

// Not in the constructor: the command before is still to end then, and an open transaction would spare it its undo.
HRESULT QORZEQCmdWeldCreation::BuildGraph() {
  if (IsEdition() && GetEditor()) transaction_ = GetEditor()->GetNoEngine()->NewTransaction();
  return QORZEQPanelCmd::BuildGraph();
}

QORIZEQ* QORZEQCmdWeldCreation::CreateZEQ(QORIZEQFactory* factory) {
  return Ask(factory, &QORIZEQFactory::CreateWeld).Detach();
}

QORIDftAnnotation* QORZEQCmdWeldCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D&,
                                                         QORMathPoint2D& placement) {
  QORIDftWelding_var symbol;
  if (const QORIDftAnnotationFactory_var symbols = factory) symbols->CreateWelding(placement, symbol.Out());
  const QORIDftElementWithLeader_var leaders = symbol;
  if (!leaders) return nullptr;
  if (QORIDrwLeader_var leader; AnchorPoint && SUCCEEDED(leaders->GetLeader(1, leader.Out())))
    leader->SetPoint(1, *AnchorPoint);
  else if (AttachmentElement)
    leaders->SwitchLeaders(1);
  return QORIDftAnnotation_var(symbol).Detach();
}

HRESULT QORZEQCmdWeldCreation::CreatePanel() {
  const QORIDftWelding_var symbol = Annotation;
  if (!symbol) return E_FAIL;
  int type = WeldTypeWithoutOwner;
  if (QORIZEQAnnotationOwner_var owner;
      SUCCEEDED(QORZEQEditorUIToolbox().GetOwnerOfAnnotation(Annotation, owner.Out())))
    owner->GetWeldType(&type);
  auto* dialog = new QORWeldingDlgWindow("DraftingSession");
  dialog->Build(symbol, IsEdition(), type);
  return ShowPanel(dialog);
}

QOR_COMMAND(QORZEQCmdWeldCreation, QORZEQCmdCreationSequence)
