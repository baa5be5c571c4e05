#include "QORZEQCmdRoughnessCreation.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQEditorUIServices.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"
#include "drafting/SymbolDialogs.h"
#include "services/LeaderServices.h"
#include "services/Toolbar.h"

namespace {

constexpr int RoughnessAnchorKind = 6;

}  // namespace

QORZEQCmdRoughnessCreation::QORZEQCmdRoughnessCreation(QORZEQCmdModeUtilisation mode, QORCommandMode commandMode,
                                                       bool atPlacement)
    : QORZEQPanelCmd("QORZEQCmdRoughnessCreation", "RoughnessSymbol", mode, commandMode), atPlacement_(atPlacement) {}

QORZEQCmdRoughnessCreation::QORZEQCmdRoughnessCreation(const QORString* option)
    : QORZEQCmdRoughnessCreation(QORZEQModeCreation, QORCommandModeExclusive, option != nullptr) {}

QORZEQCmdRoughnessCreation::QORZEQCmdRoughnessCreation(QORITTRS* support, QORBaseUnknown* attachment,
                                                       unsigned char atPlacement, QORCommandMode commandMode)
    : QORZEQCmdRoughnessCreation(QORZEQModeAdvisor, commandMode, atPlacement) {
  Support = support;
  AttachmentElement = attachment;
}

QORZEQCmdRoughnessCreation::QORZEQCmdRoughnessCreation(QORIZEQRoughness* roughness)
    : QORZEQCmdRoughnessCreation(QORZEQModeEdition, QORCommandModeExclusive, false) {
  QORZEQEditorUIServices::Reference()->MigrateRoughness(QORIZEQ_var(roughness));
  Annotation = roughness;
}

QORIZEQ* QORZEQCmdRoughnessCreation::CreateZEQ(QORIZEQFactory* factory) {
  return Ask(factory, &QORIZEQFactory::CreateRoughness).Detach();
}

QORIDftAnnotation* QORZEQCmdRoughnessCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                                              QORMathPoint2D& placement) {
  QORIDftRough_var symbol;
  factory->CreateRoughness(atPlacement_ ? placement : anchor, nullptr, symbol.Out());
  const QORIDrwAnnotationComponent_var component = symbol;
  if (component && Is<QORIDrwDimDimension>(AttachmentElement)) component->AttachTo(AttachmentElement);
  return QORIDftAnnotation_var(symbol).Detach();
}

HRESULT QORZEQCmdRoughnessCreation::OverloadToolbar() { return SetAnchorKind(RoughnessAnchorKind); }

HRESULT QORZEQCmdRoughnessCreation::CreatePanel() {
  const QORIDftRough_var symbol = Annotation;
  if (!symbol) return E_FAIL;
  links_ = Annotation;
  links_->Open(nullptr);
  ShowHandles();

  auto* dialog = new QORDftRoughDialog(QORMainWindow(), "DraftingSession");
  QORUnicodeString style, font;
  if (const QORIDrwPropTBManager_var toolbar = GetEditor()) toolbar->GetCurrentStyleTexts(&style, &font);
  dialog->SetCurrentStyle(style, font);
  dialog->SetRoughness(symbol);
  dialog->Open(IsEdition() ? QORDftRoughDialog::Edition : QORDftRoughDialog::Creation);
  AddAnalyseNotificationCB(dialog, "QORDrwTextInputNotification", &QORZEQCmdRoughnessCreation::OnTextInput);
  return ShowPanel(dialog);
}

void QORZEQCmdRoughnessCreation::OnTextInput(QORCommand*, QORNotification*, void*) { QORZEQRedraw(Annotation); }

void QORZEQCmdRoughnessCreation::CompleteAnnotation() {
  QORZEQPanelCmd::CompleteAnnotation();
  if (links_) links_->Close();
}

int QORZEQCmdRoughnessCreation::Cancel(QORCommand* from, QORNotification* notification) {
  if (LinkService && !IsEdition() && !AttachmentElement && IsConfirmed(notification))
    LinkService->LinkElement(Annotation, {.sort = QORIZEQLinkServices::Orientation});
  return QORZEQPanelCmd::Cancel(from, notification);
}

QOR_COMMAND(QORZEQCmdRoughnessCreation, QORZEQCmdCreationBaseForPropagationSel)
