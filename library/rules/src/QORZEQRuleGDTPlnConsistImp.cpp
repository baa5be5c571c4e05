#include "QORZEQRuleGDTAdapter.h"

// A flatness tolerance lies on planar geometry. A tolerance whose first line can't be read fails too.
class QORZEQRuleGDTPlnConsistImp : public QORZEQRuleGDTAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQGeometricTolerance>(candidate)) return NotApplicable;
    const auto kinds = GetLineKinds(candidate, 1);
    if (!kinds) return Fails;
    if (kinds->empty() || kinds->front() != QORZEQKind::Flatness) return NotApplicable;
    return PassesIf(GetGeometryType(candidate) == QORClassPlanar);
  }
};
QOR_RULE(QORZEQRuleGDTPlnConsistImp, "ZEQRuleGDTPlnConsist")
