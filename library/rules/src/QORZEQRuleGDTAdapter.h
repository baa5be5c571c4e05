#pragma once

#include <span>

#include "QORZEQRuleAdapter.h"
#include "annotation/Kinds.h"
#include "annotation/Tolerance.h"
#include "drafting/ToleranceFrame.h"

// The base of the rules on geometric tolerances: it reads their drawn frames. Lines count from 1.
class QORZEQRuleGDTAdapter : public QORZEQRuleAdapter {
public:
  enum CompositeState { DifferentSymbols = 0, Composite = 1, SameSymbolOnly = 2 };
  // Of a tolerance's own modifiers, the host may give further verdicts on the lines below the first.
  enum ModifierState : int { NoModifier = -1, Refused = 0, Accepted = 1 };

  // Each gives nothing when the frame, or that line of it, can't be read.
  static std::optional<int> GetLineCount(QORBaseUnknown* tolerance);
  // The kinds of tolerance that the line's symbol stands for; none for a line without a known symbol.
  static std::optional<std::span<const IID>> GetLineKinds(QORBaseUnknown* tolerance, int line);
  // Of the first two lines.
  static std::optional<CompositeState> GetCompositeState(QORBaseUnknown* tolerance);

  // None, when the line can't be read.
  static std::vector<QORUnicodeString> GetLineDatumLabels(QORBaseUnknown* tolerance, int line);
  // The zone sign first, then the values.
  static std::vector<QORUnicodeString> GetLineValues(QORBaseUnknown* tolerance, int line);

  static ModifierState GetToleranceModifierState(QORBaseUnknown* tolerance, int line);
  static ModifierState GetReferenceModifierState(QORBaseUnknown* tolerance, int line);

protected:
  static int GetReferenceCount(QORIDrwGDT* frame, int line);
};
