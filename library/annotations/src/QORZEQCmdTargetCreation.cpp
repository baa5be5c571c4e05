#include "QORZEQCmdTargetCreation.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "drafting/SymbolDialogs.h"

QORIZEQ* QORZEQCmdTargetCreation::CreateZEQ(QORIZEQFactory* factory) {
  return Ask(factory, &QORIZEQFactory::CreateNonSemanticDatumTarget).Detach();
}

QORIDftAnnotation* QORZEQCmdTargetCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                                           QORMathPoint2D& placement) {
  QORIDrwDatumTarget_var symbol;
  factory->CreateDatumTarget(anchor, placement, {}, FirstLabel, symbol.Out());
  return QORIDftAnnotation_var(symbol).Detach();
}

HRESULT QORZEQCmdTargetCreation::CreatePanel() {
  if (!Is<QORIDrwDatumTarget>(Annotation)) return E_FAIL;
  ShowHandles();
  using enum QORDrwDatumTargetDlg::PanelType;
  const bool creates = OpensCreationDialog();
  auto* dialog = new QORDrwDatumTargetDlg(QORMainWindow(), creates ? "DatumTargetCreation" : ModificationDialog,
                                          creates ? Creation : Modification);
  dialog->SetText(Annotation);
  return ShowPanel(dialog);
}

QOR_COMMAND(QORZEQCmdTargetCreation, QORZEQCmdCreationBaseForPropagationSel)
