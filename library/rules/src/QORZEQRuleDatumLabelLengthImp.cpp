#include "QORZEQRuleDatumAdapter.h"

// Under ASME a datum's label has two characters at most. Under any other standard every annotation passes.
class QORZEQRuleDatumLabelLengthImp : public QORZEQRuleDatumAdapter {
  bool IsOfOtherStandard() override { return !IsStandard("ASME"); }

  void EvaluateAll() override {
    isASME_ = !IsOfOtherStandard();
    QORZEQRuleDatumAdapter::EvaluateAll();
  }

  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    return isASME_ ? QORZEQRuleDatumAdapter::EvaluateOne(candidate) : Passes;
  }

  bool Accepts(const std::wstring& label) const override { return label.size() <= 2; }

  bool isASME_ = false;
};
QOR_RULE(QORZEQRuleDatumLabelLengthImp, "ZEQRuleDatumLabelLength")
