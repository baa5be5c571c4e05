#include "knowledge/Rules.h"

std::vector<QORICheck_var> ActiveRulesOf(QORBaseUnknown* ruleBase) {
  QORListValQORIGenericRuleBaseComponent_var components;
  if (const QORIRuleSet_var ruleSet = ruleBase) ruleSet->GetAllGenericRuleBaseComponents(components);
  std::vector<QORICheck_var> rules;
  for (const QORICheck_var rule : components)
    if (Is<QORICheckReport>(rule) && rule->GetActivate()) rules.push_back(rule);
  return rules;
}
