#include "QORZEQCmdDatumCreation.h"

#include "QORZEQEditorUIServices.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "drafting/SymbolDialogs.h"

HRESULT QORZEQCmdDatumCreation::GetProjectModFromSel(QORPathElement* path, int& mode, int flag) {
  return QORZEQEditorUIServices::GetProjectModFromSel(path, mode, flag);
}

QORIZEQ* QORZEQCmdDatumCreation::CreateZEQ(QORIZEQFactory* factory) {
  return Ask(factory, &QORIZEQFactory::CreateNonSemanticDatum).Detach();
}

QORIDftAnnotation* QORZEQCmdDatumCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                                          QORMathPoint2D& placement) {
  QORUnicodeString label = FirstLabel;
  if (const QORIZEQSetServices_var set = Set) set->ProposeDatumLabel(Annotation, &label);
  QORIDrwDatumFeature_var symbol;
  factory->CreateDatumFeature(anchor, placement, label, symbol.Out());
  return QORIDftAnnotation_var(symbol).Detach();
}

HRESULT QORZEQCmdDatumCreation::CreatePanel() {
  if (!Is<QORIDrwDatumFeature>(Annotation)) return E_FAIL;
  ShowHandles();
  using enum QORTextDialogWindow::PanelType;
  const bool creates = OpensCreationDialog();
  auto* dialog = new QORTextDialogWindow(QORMainWindow(), creates ? "DatumFeatureCreation" : ModificationDialog,
                                         creates ? Creation : Modification);
  dialog->SetText(Annotation);
  // Typing replaces the proposal.
  if (QORDlgEditor* label = dialog->GetEditor(); creates) label->SetSelection(0, label->GetText().GetLengthInChar());
  return ShowPanel(dialog);
}

int QORZEQCmdDatumCreation::Cancel(QORCommand* from, QORNotification* notification) {
  if (!IsEdition() && IsConfirmed(notification)) journaling_.JournalDatum(Annotation, SetCreated);
  return QORZEQCmdDatumSymbolBase::Cancel(from, notification);
}

QOR_COMMAND(QORZEQCmdDatumCreation, QORZEQCmdCreationBaseForPropagationSel)
