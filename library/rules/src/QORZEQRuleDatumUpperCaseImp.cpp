#include "QORZEQRuleDatumAdapter.h"

// A datum's label consists of capitals.
class QORZEQRuleDatumUpperCaseImp : public QORZEQRuleDatumAdapter {
  bool Accepts(const std::wstring& label) const override {
    return std::ranges::all_of(label, [](QORUnicodeChar each) { return each.IsAlphabetic() && each.IsUppercase(); });
  }
};
QOR_RULE(QORZEQRuleDatumUpperCaseImp, "ZEQRuleDatumUpperCase")
