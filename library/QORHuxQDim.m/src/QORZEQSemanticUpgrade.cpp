/*
 * Makes a semantic dimension from a non-semantic one and puts it in its place when it can be given
 * a tolerance and is valid. Of creates the candidate, Valuate tries the size of its support and
 * then the general tolerance, and only a valid result replaces the original. The options are read
 * when the object is constructed, so one object treats a whole series of dimensions alike.
 */
#include "QORZEQSemanticUpgrade.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQDimensionUIServices.h"
#include "annotation/Dimensions.h"
#include "annotation/Set.h"
#include "component/Catalogues.h"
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

bool HasLimits(QORIZEQ* semantic) {
  double upper = 0, lower = 0;
  QORIZEQDimensionValue_var(semantic)->GetLimits(&upper, &lower);
  // Limits of 0 and 0 count as missing only when the value type is numerical; with another value
  // type the tolerance is expressed differently and must not be overwritten.
  return upper != 0 || lower != 0 || QORZEQAttributes(semantic).GetInteger("ValueType") != QORZEQNumericalLimits;
}

void OrientedUpgrade(QORIZEQ* semantic) {
  const int type = QORZEQAttributes(semantic).GetInteger("DimensionType");
  // Only the plain linear and angular types have an oriented counterpart here. Success isn't
  // reported, because Of checks the validity again.
  if (type != QORZEQLinearDimension && type != QORZEQAngularDimension) return;
  const auto oriented = type == QORZEQLinearDimension ? QORZEQOrientedLinearDimension : QORZEQOrientedAngularDimension;
  if (SUCCEEDED(QORIZEQAdvDim_var(semantic)->SetDimensionType(oriented))) ValuateAsSize(semantic);
}

}  // namespace

QORZEQSemanticUpgrade::QORZEQSemanticUpgrade()
    : nonSemanticAllowed_(QOROption(&Options::GetNonSemanticAllowed, 1)),
      addGeneralTolerance_(QOROption(&Options::GetAddGeneralTolerance, 0)),
      linearClass_(QOROption(&Options::GetLinearGeneralTolClass, 0)),
      angularClass_(QOROption(&Options::GetAngularGeneralTolClass, 0)) {}

bool QORZEQSemanticUpgrade::IsUpgradeNeeded() {
  return QORComponent<Options>(Options::Controller) &&
         (QOROption(&Options::GetSemanticUpgrade, 1) || !QOROption(&Options::GetNonSemanticAllowed, 1));
}

QORIZEQ_var QORZEQSemanticUpgrade::Of(QORIZEQ* dimension) const {
  // Each early return leaves before KeepIf, so a failed candidate isn't kept and the original
  // dimension remains.
  QORAttempt attempt;
  QORIZEQ_var semantic;
  if (FAILED(Services::CreateSemanticFromNonSemantic(dimension, semantic.Out())) || !Valuate(semantic) ||
      !Services::IsValid(semantic))
    return nullptr;
  // Comes after all the checks, since it deletes the original.
  QORZEQDimensionToolbox::Replace(dimension, semantic);
  QORIZEQDisplayUpdate_var(semantic)->Refresh(1);
  attempt.KeepIf(S_OK);
  return semantic;
}

// True when it has a tolerance, or is a size, which has limits of its own to be set.
bool QORZEQSemanticUpgrade::Valuate(QORIZEQ* semantic) const {
  if (ValuateAsSize(semantic)) {
    // A size counts as valuated even if no general tolerance can be added; limits already set are
    // left alone.
    if (addGeneralTolerance_ && !HasLimits(semantic)) AddGeneralTol(semantic);
    return true;
  }
  if (!addGeneralTolerance_ || !AddGeneralTol(semantic)) return false;
  // A tolerance alone may not make the dimension valid, so the oriented type is tried next.
  if (!Services::IsValid(semantic)) OrientedUpgrade(semantic);
  return true;
}

// A class that the list doesn't have is no tolerance.
bool QORZEQSemanticUpgrade::AddGeneralTol(QORIZEQ* semantic) const {
  const QORZEQAttributes attributes(semantic);
  const bool isAngular = QORZEQDimensionToolbox::IsAngular(attributes.GetInteger("DimensionType"));
  const QORIZEQSetServices_var set = Ask(semantic, &QORIZEQ::GetSet);
  if (FAILED(set->PrepareGeneralTolerance(semantic)) ||
      FAILED(QORIZEQGeneralTolerance_var(semantic)->SetClassIndex(isAngular ? angularClass_ : linearClass_)))
    return false;
  // Set only once the class has been accepted, so a refused one leaves the value type unchanged.
  attributes.SetInteger("ValueType", QORZEQGeneralTolerance);
  Services::DefineGenerativeParameters(semantic, nullptr);
  return true;
}

void QORZEQSemanticUpgrade::SendUpgradeErrorMsg(QORIZEQ* dimension) {
  const auto text = [](const char* key) { return QORMsgCatalog::BuildMessage("QORZEQMsgUpgrade", key); };
  // Only the middle part of the message depends on the standard that the dimension follows.
  const char* standard = QORZEQFollowsAsme(dimension) ? "QORZEQ.UpgradeFailedMsgASME" : "QORZEQ.UpgradeFailedMsgISO";
  QORDlgNotify::Show("NonSemanticDisabled", QORDlgNfyWarning,
                     text("QORZEQ.UpgradeFailedMsgStart") + text(standard) + text("QORZEQ.UpgradeFailedMsgEnd"),
                     text("QORZEQ.UpgradeFailedTitle"));
}
