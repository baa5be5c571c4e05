/*
 * Keeps the innermost rule scope of the session, chained to the outer ones, and lists the active
 * rules of a rule base.
 */
#include "knowledge/Rules.h"

#include "component/Session.h"

namespace {

struct Innermost {
  const QORRuleScope* scope = nullptr;
};

}  // namespace

// The exchange makes this scope the current one and keeps the former in outer_ for the destructor
// to put back, so nested scopes must end in reverse order.
QORRuleScope::QORRuleScope(std::vector<QORBaseUnknown_var> annotations)
    : annotations(std::move(annotations)), outer_(std::exchange(host::InSession<Innermost>().scope, this)) {}

QORRuleScope::~QORRuleScope() { host::InSession<Innermost>().scope = outer_; }

const QORRuleScope* QORRuleScope::Current() { return host::InSession<Innermost>().scope; }

std::vector<QORICheck_var> ActiveRulesOf(QORBaseUnknown* ruleBase) {
  QORListValQORIGenericRuleBaseComponent_var components;
  if (const QORIRuleSet_var ruleSet = ruleBase) ruleSet->GetAllGenericRuleBaseComponents(components);
  std::vector<QORICheck_var> rules;
  for (const QORICheck_var rule : components)
    if (Is<QORICheckReport>(rule) && rule->GetActivate()) rules.push_back(rule);
  return rules;
}
