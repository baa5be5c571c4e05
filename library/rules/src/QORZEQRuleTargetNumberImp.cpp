#include "QORZEQRuleAdapter.h"
#include "annotation/Datum.h"

// A target's label ends in a number from 1 on, without a leading zero.
class QORZEQRuleTargetNumberImp : public QORZEQRuleAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQDatumTargetKind>(candidate)) return NotApplicable;
    const std::optional<TargetLabel> label = SplitTargetLabel(candidate);
    return PassesIf(label && label->GetNumber());
  }
};
QOR_RULE(QORZEQRuleTargetNumberImp, "ZEQRuleTargetNumber")
