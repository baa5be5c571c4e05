#include "QORZEQSemanticUpgrade.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQDimensionUIServices.h"
#include "annotation/Dimensions.h"
#include "annotation/Set.h"
#include "dialog/Windows.h"
#include "model/Attempt.h"
#include "services/DimensionServices.h"
#include "services/Options.h"

namespace {

using Options = QORIZEQEditorUIXOVSettingAtt;
using Services = QORZEQDimensionUIServices;

// Whether its support has a size. It then takes the tolerance of the parameters that drive it.
bool ValuateAsSize(QORIZEQ* semantic) {
  const auto expert = QORService<QORIZEQExpertValuateFromAnnot>();
  bool valuated = false, toleranced = false;
  if (expert && SUCCEEDED(expert->SetAnnotation(semantic))) expert->Valuate(&valuated, &toleranced);
  if (valuated) Services::DefineGenerativeParameters(semantic, nullptr);
  return valuated;
}

void OrientedUpgrade(QORIZEQ* semantic) {
  const int type = QORZEQAttributes(semantic).GetInteger("DimensionType");
  if (type != QORZEQLinearDimension && type != QORZEQAngularDimension) return;
  const auto oriented = type == QORZEQLinearDimension ? QORZEQOrientedLinearDimension : QORZEQOrientedAngularDimension;
  if (SUCCEEDED(QORIZEQAdvDim_var(semantic)->SetDimensionType(oriented))) ValuateAsSize(semantic);
}

}  // namespace

QORZEQSemanticUpgrade::QORZEQSemanticUpgrade() : nonSemanticAllowed_(QOROption(&Options::GetNonSemanticAllowed, 1)) {}

bool QORZEQSemanticUpgrade::IsUpgradeNeeded() {
  return QORComponent<Options>(Options::Controller) &&
         (QOROption(&Options::GetSemanticUpgrade, 1) || !QOROption(&Options::GetNonSemanticAllowed, 1));
}

QORIZEQ_var QORZEQSemanticUpgrade::Of(QORIZEQ* dimension) const {
  QORAttempt attempt;
  QORIZEQ_var semantic;
  if (FAILED(Services::CreateSemanticFromNonSemantic(dimension, semantic.Out())) || !Valuate(semantic) ||
      !Services::IsSoundByItself(semantic))
    return nullptr;
  QORZEQDimensionToolbox::Replace(dimension, semantic);
  QORIZEQDisplayUpdate_var(semantic)->Refresh(1);
  attempt.KeepIf(S_OK);
  return semantic;
}

// True when it has a tolerance, or is a size, which has limits of its own to be set.
bool QORZEQSemanticUpgrade::Valuate(QORIZEQ* semantic) {
  if (ValuateAsSize(semantic)) {
    QORZEQDimensionToolbox::AddGeneralTolerance(semantic);
    return true;
  }
  if (!QORZEQDimensionToolbox::AddGeneralTolerance(semantic)) return false;
  Services::DefineGenerativeParameters(semantic, nullptr);
  if (!Services::IsSoundByItself(semantic)) OrientedUpgrade(semantic);
  return true;
}

void QORZEQSemanticUpgrade::SendUpgradeErrorMsg(QORIZEQ* dimension) {
  const auto text = [](const char* key) { return QORMsgCatalog::BuildMessage("QORZEQMsgUpgrade", key); };
  const char* standard = QORZEQFollowsAsme(dimension) ? "QORZEQ.UpgradeFailedMsgASME" : "QORZEQ.UpgradeFailedMsgISO";
  QORDlgNotify::Show("NonSemanticDisabled", QORDlgNfyWarning,
                     text("QORZEQ.UpgradeFailedMsgStart") + text(standard) + text("QORZEQ.UpgradeFailedMsgEnd"),
                     text("QORZEQ.UpgradeFailedTitle"));
}
