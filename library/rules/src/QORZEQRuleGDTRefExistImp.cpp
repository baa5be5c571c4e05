#include "QORZEQRuleGDTAdapter.h"

// The boxes of a tolerance's first line differ from each other, and each of their labels names a datum of its set.
class QORZEQRuleGDTRefExistImp : public QORZEQRuleGDTAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQGeometricTolerance>(candidate)) return NotApplicable;
    const QORIDrwGDT_var frame = DrawingOf(candidate);
    const int boxCount = GetReferenceCount(frame, 1);
    if (boxCount == 0) return NotApplicable;
    if (!AreDistinct(*frame, boxCount)) return Fails;

    const std::vector<QORUnicodeString> labels = GetLineDatumLabels(candidate, 1);
    const auto namesDatum = [&](const QORUnicodeString& label) { return HasDatumInSetOf(candidate, label); };
    return PassesIf(!labels.empty() && std::ranges::all_of(labels, namesDatum));
  }

  static bool AreDistinct(QORIDrwGDT& frame, int boxCount) {
    std::set<QORUnicodeString> seen;
    for (int box = 1; box <= boxCount; ++box) {
      QORUnicodeString text;
      frame.GetReference(1, box, &text);
      if (!seen.insert(std::move(text)).second) return false;
    }
    return true;
  }
};
QOR_RULE(QORZEQRuleGDTRefExistImp, "ZEQRuleGDTRefExist")
