#include "QORZEQRuleAdapter.h"
#include "annotation/Datum.h"

// The letters of a target's label are the label of a datum in its set.
class QORZEQRuleTargetReferenceImp : public QORZEQRuleAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQDatumTargetKind>(candidate)) return NotApplicable;
    const std::optional<TargetLabel> label = SplitTargetLabel(candidate);
    return PassesIf(label && HasDatumInSetOf(candidate, label->letters));
  }
};
QOR_RULE(QORZEQRuleTargetReferenceImp, "ZEQRuleTargetReference")
