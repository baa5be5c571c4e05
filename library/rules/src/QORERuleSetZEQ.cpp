#include "QORZEQRuleAdapter.h"
#include "component/Catalogues.h"
#include "component/Settings.h"
#include "component/Text.h"

// The rules of the rule base: one for each late type that the resource "RuleList" names.
class QORERuleSetZEQ : public QORRuleSet {
public:
  void GetAllGenericRuleBaseComponents(QORListValQORIGenericRuleBaseComponent_var& list) override {
    list = LoadRuleList();
  }

private:
  static QORListValQORIGenericRuleBaseComponent_var LoadRuleList() {
    QORListValQORIGenericRuleBaseComponent_var rules;
    for (const std::string& lateType : host::Split(LoadCatalogue().GetCatValue("RuleList").Utf8(), ","))
      if (const QORICheck_var rule = QORNew<QORObject>(lateType.c_str())) rules.Append(rule);
    return rules;
  }

  // The name of a catalogue under test must not lead out of its folder.
  static QORMsgCatalog LoadCatalogue() {
    QORMsgCatalog catalogue;
    const char* name = QORGetEnv("ZEQ_TESTED_RULE");
    const char* folder = QORGetEnv("ZEQ_RULE_PATH");
    if (!QORGetEnv("VRK_HPZ_IN"))
      catalogue.LoadMsgCatalog(QORZEQRuleAdapter::Catalogue);
    else if (QORString path; SUCCEEDED(QORMakePath(folder, name, path)))
      catalogue.LoadMsgCatalog(name, folder);
    return catalogue;
  }
};
QOR_EXTENSION(QORERuleSetZEQ, "QORZEQRuleBase", QORIRuleSet)
