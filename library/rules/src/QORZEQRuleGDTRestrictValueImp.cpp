#include "QORZEQRuleGDTAdapter.h"

// The values of a tolerance's first line are numbers and not negative. Only circularity may have degrees, and its
// values lie strictly between 0 and 360.
class QORZEQRuleGDTRestrictValueImp : public QORZEQRuleGDTAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQGeometricTolerance>(candidate)) return NotApplicable;
    const std::vector<QORUnicodeString> values = GetLineValues(candidate, 1);
    if (values.empty()) return NotApplicable;

    const auto kinds = GetLineKinds(candidate, 1);
    const bool isCircularity = kinds && !kinds->empty() && kinds->front() == QORZEQKind::Circularity;
    return PassesIf(std::all_of(values.begin() + 1, values.end(), std::bind_front(IsAllowed, isCircularity)));
  }

  static bool IsAllowed(bool isCircularity, const QORUnicodeString& text) {
    constexpr double FullTurn = 360;
    const std::optional<Number> number = ParseNumber(text);
    if (!number || number->isNegative) return false;
    return isCircularity ? number->value > 0 && number->value < FullTurn : !number->isInDegrees;
  }
};
QOR_RULE(QORZEQRuleGDTRestrictValueImp, "ZEQRuleGDTRestrictValue")
