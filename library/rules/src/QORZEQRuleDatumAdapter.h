#pragma once

#include "QORZEQRuleAdapter.h"
#include "annotation/Datum.h"

// The base of the rules that judge a datum by its label alone. A label that can't be read fails.
class QORZEQRuleDatumAdapter : public QORZEQRuleAdapter {
protected:
  virtual bool Accepts(const std::wstring& label) const = 0;

  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQDatumKind>(candidate)) return NotApplicable;
    const std::optional<QORUnicodeString> label = GetDatumLabel(candidate);
    return PassesIf(label && Accepts(label->Wide()));
  }
};
