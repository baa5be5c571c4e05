#include "QORZEQRuleAdapter.h"
#include "annotation/Datum.h"

// No other datum has a datum's label. The host decides, through an extension of this rule's late type.
class QORZEQRuleDatumLabelUnicityImp : public QORZEQRuleAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    const QORIZEQDatumLabelUniqueness_var service = this;
    const QORIZEQ_var annotation = candidate;
    if (!service || !annotation) return NotApplicable;

    using enum QORIZEQDatumLabelUniqueness::Status;
    int status = NoDatum;
    service->CheckUniqueness(annotation, &status);
    return status == Unique ? Passes : status == Shared ? Fails : NotApplicable;
  }
};
QOR_RULE(QORZEQRuleDatumLabelUnicityImp, "ZEQRuleDatumLabelUnicity")
