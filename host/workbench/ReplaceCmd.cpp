/*
 * Leads the user through two states: the first takes the owner of the role, the second the
 * candidate, whose choice runs Replace. Both filters ask the behaviours of the current owner
 * through AllowedTypes, and role_ goes along with each of these calls. Replace relies on the
 * filters having let through an owner and a candidate that fit.
 */
#include <algorithm>

#include "command/StateCommand.h"
#include "component/Registration.h"
#include "model/AttrBehavior.h"
#include "model/ObjectBehaviours.h"

// Puts another object into a role of a feature, as far as the feature's behaviours allow. The header names the role.
class QORReplaceCmd : public QORStateCommand {
public:
  explicit QORReplaceCmd(const QORString* role) : QORStateCommand("QORReplaceCmd"), role_(role ? role->Utf8() : "") {}

  HRESULT BuildGraph() override {
    owner_ = new QORPathElementAgent("Owner", QORIReplace::InterfaceName);
    // An owner without the behaviour, or with no alternative for this role, leaves the list empty
    // and can't be picked.
    owner_->SetFilter(Filter([this](QORDialogAgent*) { return !AllowedTypes().empty(); }));
    AddCSOClient(owner_);
    candidate_ = new QORPathElementAgent("Candidate");
    candidate_->SetFilter(Filter([this](QORDialogAgent*) { return MayTakeRole(candidate_->GetElementValue()); }));

    QORDialogState* first = GetInitialState("SelectOwner");
    QORDialogState* second = AddDialogState("SelectCandidate");
    first->AddDialogAgent(owner_);
    AddTransition(first, second, IsOutputSetCondition(owner_), Noting());
    On(candidate_, second, nullptr, &QORReplaceCmd::Replace);
    return S_OK;
  }

private:
  QORIAttrBehavior::Alternatives AllowedTypes() {
    QORIAttrBehavior::Alternatives types;
    if (const QORIAttrBehavior_var behaviour = owner_->GetElementValue()) behaviour->GetAllowedTypes(&role_, types);
    return types;
  }

  // One alternative is enough, but all its interfaces must be offered. With the alternatives {A,
  // B} and {C}, a candidate that offers just A is refused and one that offers C passes. The owner
  // then has the last word: its call must succeed and also set valid.
  bool MayTakeRole(QORBaseUnknown* candidate) {
    const auto fits = [&](const std::vector<const IID*>& interfaces) {
      return std::ranges::all_of(interfaces, [&](const IID* each) { return candidate->Offers(*each); });
    };
    const QORIReplace_var owner = owner_->GetElementValue();
    int valid = 0;
    return owner && std::ranges::any_of(AllowedTypes(), fits) && SUCCEEDED(owner->IsValid(&role_, candidate, valid)) &&
           valid;
  }

  bool Replace() {
    // The owner is used without a check for null; MayTakeRole has refused candidates while there
    // was none.
    return SUCCEEDED(QORIReplace_var(owner_->GetElementValue())->Replace(&role_, candidate_->GetElementValue()));
  }

  const QORUnicodeString role_;
  QOROwned<QORPathElementAgent> owner_;
  QOROwned<QORPathElementAgent> candidate_;
};

QOR_COMMAND(QORReplaceCmd, QORStateCommand)
