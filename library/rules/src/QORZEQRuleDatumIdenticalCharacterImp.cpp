#include "QORZEQRuleDatumAdapter.h"

// Under ISO a datum's label repeats one letter. Under any other standard every annotation passes.
class QORZEQRuleDatumIdenticalCharacterImp : public QORZEQRuleDatumAdapter {
  bool IsOfOtherStandard() override { return !IsStandard("ISO"); }

  void EvaluateAll() override {
    isISO_ = !IsOfOtherStandard();
    QORZEQRuleDatumAdapter::EvaluateAll();
  }

  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    return isISO_ ? QORZEQRuleDatumAdapter::EvaluateOne(candidate) : Passes;
  }

  bool Accepts(const std::wstring& label) const override { return label.find_first_not_of(label[0]) == label.npos; }

  bool isISO_ = false;
};
QOR_RULE(QORZEQRuleDatumIdenticalCharacterImp, "ZEQRuleDatumIdenticalCharacter")
