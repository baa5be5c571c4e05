/*
 * Assembles the dialog of a deviation from up to three pages chosen by flags, and passes calls on
 * to them. `Build` has to run first, because the pages are null until then. In a creation, OK
 * stays disabled until `SetPositioningSystem` has had a frame accepted by the definition page.
 * `Apply` then lets the pages write their own part of the annotation.
 */
#include "QORZEQDeviationDlgAnnotTasBase.h"

#include "QORZEQDeviationTabPageAnalysis.h"
#include "QORZEQDeviationTabPageDefinition.h"
#include "QORZEQDeviationTabPageStatLaw.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "services/CreationSequence.h"

QORZEQDeviationDlgAnnotTasBase::QORZEQDeviationDlgAnnotTasBase(int pages, int commandMode, const char* resourceName,
                                                               QORIZEQ* annotation)
    : QORFrmDialog(QORMainWindow(), resourceName, QORDlgWndOKCancel),
      pages_(pages),
      commandMode_(commandMode),
      annotation_(annotation) {
  if (QORUnicodeString title; SUCCEEDED(GetResourceValueFromKey(resourceName, title))) SetTitle(title);
}

void QORZEQDeviationDlgAnnotTasBase::Build() {
  using DefinitionPage = QORZEQDeviationTabPageDefinition;
  using LawPage = QORZEQDeviationTabPageStatLaw;
  // Without an annotation no page is created, and `Apply` then fails.
  if (!annotation_) return;
  // The flags are tested in this order, so `OnePoint | TwoPoints` (24) gives one point. With none
  // of the three set, one point is assumed.
  const auto kind = pages_ & OnePoint       ? DefinitionPage::OnePoint
                    : pages_ & TwoPoints    ? DefinitionPage::StartAndEnd
                    : pages_ & ListOfPoints ? DefinitionPage::ListOfPoints
                                            : DefinitionPage::OnePoint;
  const auto lawMode = kind == DefinitionPage::StartAndEnd ? LawPage::Sample : LawPage::LawChooser;

  auto* tabs = new QORDlgTabContainer(this, "TabContainer");
  Attach4Sides(tabs);
  if (pages_ & Definition) definition_ = new DefinitionPage(tabs, "TabPageDefinition", annotation_, commandMode_, kind);
  if (pages_ & StatLaw) law_ = new LawPage(tabs, "TabPageStatLaw", annotation_, commandMode_, lawMode);
  if (pages_ & Analysis) analysis_ = new QORZEQDeviationTabPageAnalysis(tabs, "TabPageAnalysis", annotation_);
  // An edition can be confirmed at once, even if nothing is changed.
  SetOKSensitivity(QORDlgEnabledIf(commandMode_ == QORZEQModeEdition));
}

HRESULT QORZEQDeviationDlgAnnotTasBase::SetPositioningSystem(QORBaseUnknown* frame) {
  if (!definition_ || FAILED(definition_->ShowPositioningSystem(frame))) return E_FAIL;
  SetOKSensitivity(QORDlgEnable);
  return S_OK;
}

void QORZEQDeviationDlgAnnotTasBase::ShowPointName() {
  if (definition_) definition_->ShowPointName();
}

HRESULT QORZEQDeviationDlgAnnotTasBase::Apply() {
  // A page that wasn't asked for counts as applied.
  const auto applies = [](auto* page) { return !page || SUCCEEDED(page->Apply()); };
  // The pages are applied in turn up to the first failure. If the law page fails, the definition
  // is already written and the analysis isn't, so the caller has to undo a failed application.
  return OkIf((definition_ || law_ || analysis_) && applies(definition_) && applies(law_) && applies(analysis_));
}

QOR_CLASS(QORZEQDeviationDlgAnnotTasBase, QORDlgDialog)
