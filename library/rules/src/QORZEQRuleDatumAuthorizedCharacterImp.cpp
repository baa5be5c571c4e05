#include "QORZEQRuleDatumAdapter.h"

// A datum has a label, without letters that are easily misread.
class QORZEQRuleDatumAuthorizedCharacterImp : public QORZEQRuleDatumAdapter {
  void EvaluateAll() override {
    forbidden_ = IsStandard("ISO") ? L"IiOoQqXx" : L"IiOoQq";
    QORZEQRuleDatumAdapter::EvaluateAll();
  }

  bool Accepts(const std::wstring& label) const override {
    return !label.empty() && label.find_first_of(forbidden_) == label.npos;
  }

  std::wstring forbidden_;
};
QOR_RULE(QORZEQRuleDatumAuthorizedCharacterImp, "ZEQRuleDatumAuthorizedCharacter")
