#include "QORZEQRuleGDTAdapter.h"

// On every line of a frame the modifiers of the tolerance and of its datums are accepted. The rule doesn't apply to a
// frame without modifiers, nor to one whose first two lines have different symbols.
class QORZEQRuleGDTTolElemModifiersImp : public QORZEQRuleGDTAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQGeometricTolerance>(candidate)) return NotApplicable;
    const int lineCount = GetLineCount(candidate).value_or(0);
    if (lineCount > 1 && GetCompositeState(candidate) == DifferentSymbols) return NotApplicable;

    Outcome outcome = NotApplicable;
    for (int line = 1; line <= lineCount; ++line) {
      for (const auto stateOf : {GetToleranceModifierState, GetReferenceModifierState}) {
        const ModifierState state = stateOf(candidate, line);
        if (state == NoModifier) continue;
        if (state != Accepted) return Fails;
        outcome = Passes;
      }
    }
    return outcome;
  }
};
QOR_RULE(QORZEQRuleGDTTolElemModifiersImp, "ZEQRuleGDTTolElemModifiers")
